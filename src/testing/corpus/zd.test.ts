/*
 * Prints how the drafting code hears the texts in the SAY environment variable, and asserts
 * nothing. Each text goes through asMeant, and what that gives feeds both linesAsked and
 * removalAsked, so the two readings can be compared in one logged block.
 */
import { test } from "vitest";
import { skuCore } from "../../core/catalog/sku";
import { isNamed } from "../../core/drafting/lines/lineRequests";
import { linesAsked, verbsOf } from "../../core/drafting/lines/lineVerbs";
import { removalAsked } from "../../core/drafting/lines/removals";
import { asMeant } from "../../core/drafting/words/meant";
import { ITEMS } from "./draftThings";

test("x", () => {
  // With SAY as "drop one|B24|B30||add two" there are two rows: the first has the cores B24 and
  // B30, the second has none and so no rivals.
  for (const row of (process.env.SAY ?? "").split("||")) {
    const [said = "", ...cores] = row.split("|").map(t => t.trim());
    const heard = [asMeant(said)];
    const rivals = ITEMS.filter(i => cores.includes(skuCore(i.sku)) && !i.sku.endsWith("x"));
    const out = [`“${said}” meant “${heard[0]}”`];
    for (const r of linesAsked(heard, ITEMS))
      out.push(
        `   [${r.joiner}] ${r.text} · ${JSON.stringify(r.mentions.map(m => [m.code, [...m.words].join(" "), m.sizes.join(" ")]))} repl ${JSON.stringify(r.replacing.mentions.map(m => [m.code, [...m.words].join(" "), m.sizes.join(" ")]))} ${Object.entries(
          verbsOf(r),
        )
          .filter(([, v]) => v)
          .map(([k]) => k)} named: ${rivals.filter(i => isNamed(i.sku, r, rivals)).map(i => skuCore(i.sku))}`,
      );
    for (const i of rivals)
      out.push(`   ${skuCore(i.sku)}: ${removalAsked(heard, i.sku, ITEMS, { counted: true, rivals })}`);
    console.log(out.join("\n"));
  }
});
