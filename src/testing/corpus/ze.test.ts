/*
 * Prints the amounts that amountsIn finds in each text of SAY, once asMeant has reworded it, with
 * the flags that are set. Texts are parted by "||", and nothing is asserted.
 */
import { test } from "vitest";
import { amountsIn } from "../../core/drafting/charges/amounts";
import { asMeant } from "../../core/drafting/words/meant";

test("x", () => {
  for (const said of (process.env.SAY ?? "").split("||").map(t => t.trim())) {
    const meant = asMeant(said);
    console.log(
      [
        `“${said}” meant “${meant}”`,
        ...amountsIn([meant]).map(
          a =>
            `   ${a.value} ${a.unit} ${a.measure} [${a.fields}]${a.no ? " NO" : ""}${a.alone ? " alone" : ""}${a.isFormer ? " former" : ""}${a.isAlternative ? " alt" : ""} “${a.words.join(" ")}”`,
        ),
      ].join("\n"),
    );
  }
});
