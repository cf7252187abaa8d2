/*
 * Sends the app broken or excessive input by each way in that a stranger's data could take:
 * dropped and pasted files, a chosen file, a link and a theme. After each, it waits for the app's
 * message. A name typed at the start shows whether the quote survives, and the steps share one
 * app, so their order matters: the last one blocks the panel's page for good.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { shareCode } from "../../core/appearance/shareCode";
import { defaultTheme } from "../../core/appearance/theme";
import { seen } from "../computer/seen";
import { CROWDED_SVG, endlessPicture } from "../records/hostileFiles";
import { inDemo, inFront } from "./inDemo";

const UNOPENED = "Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it.";

/**
 * Builds the event inside the page, because `File` and `DataTransfer` must belong to it. The bytes
 * travel as base64 text, which `atob` turns into one character per byte.
 */
function give(panel: Page, how: "drop" | "paste", type: string, bytes: Buffer): Promise<void> {
  return panel.getByRole("region", { name: "Picture of a list" }).evaluate(
    (bar, [how, type, base64]) => {
      const data = new DataTransfer();
      const bytes = Uint8Array.from(atob(base64), letter => letter.charCodeAt(0));
      data.items.add(new File([bytes], "list", { type }));
      // Bubbling lets listeners on outer elements hear the event, and being cancelable lets them
      // prevent its default.
      const options = { bubbles: true, cancelable: true };
      const event =
        how === "drop"
          ? new DragEvent("drop", { ...options, dataTransfer: data })
          : new ClipboardEvent("paste", { ...options, clipboardData: data });
      bar.dispatchEvent(event);
    },
    [how, type, bytes.toString("base64")] as const,
  );
}

test("whatever strangers send, the panel says what is wrong with it, and goes on with the quote", async () => {
  const { app, panel } = await inDemo();
  app.press("Alt+Enter");
  app.press("Control+0");
  // Looks the panel up at each call, because the page in `panel` is replaced at the end of the
  // test.
  const named = async () => (await app.page("panel")).getByLabel("Name on quote picture").inputValue();
  await panel.getByLabel("Name on quote picture").fill("Maria Okafor");

  await panel.getByRole("button", { name: "Paste a list" }).click();
  // Neighbouring cases expect different sentences, even where dropping gives way to pasting, so
  // the message of the case just before can't satisfy a wait.
  for (const how of ["drop", "paste"] as const) {
    for (const [type, bytes, sentence] of [
      ["image/svg+xml", Buffer.from(CROWDED_SVG), UNOPENED],
      ["application/zip", Buffer.from("PK"), "That isn't a picture or a PDF."],
      ["image/png", endlessPicture(), UNOPENED],
      ["application/pdf", Buffer.from("%PDF-1.7\n"), "Tessan couldn't open that PDF."],
    ] as const) {
      await give(panel, how, type, bytes);
      await seen(panel, sentence).waitFor();
    }
  }
  app.press("Escape");

  const file = join(app.userFolder, "quote.png");
  writeFileSync(file, endlessPicture());
  await panel.getByRole("button", { name: "Import" }).click();
  await panel.getByRole("button", { name: "Choose picture…" }).click();
  await app.answer("showOpenDialog", { canceled: false, filePaths: [file] });
  await seen(panel, "This file isn't a complete quote picture.").waitFor();
  app.press("Escape");

  // The query is 27,000 characters long and decodes to 9,000 letters.
  await app.startAgain(`com.quorvel.tessan://open?mode=items&q=${"%41".repeat(9_000)}`);
  expect(await app.answer("showMessageBox", { response: 0 })).toMatchObject({ message: "Couldn't open the search" });

  app.chooseInTray("Appearance…");
  await inFront(app, "Quorvel Tessan Appearance");
  const appearance = await app.page("appearance");
  // One `*{` and 26 nested `& &{` need the 27 closing braces. Each level names its parent twice,
  // so the innermost selector would expand to 2^26, about 67 million, parts. The second rule draws
  // the crowded picture behind every element.
  const rules = `*{${"& &{".repeat(26)}${"}".repeat(27)} *{background:url('data:image/svg+xml,${encodeURIComponent(CROWDED_SVG)}')}`;
  await appearance.getByRole("button", { name: "Import…" }).click();
  await appearance.getByLabel("Share code or theme file").fill(shareCode({ ...defaultTheme(), customCSS: rules }));
  await appearance.getByRole("button", { name: "Import", exact: true }).click();
  await seen(appearance, "Imported “").waitFor();
  // The theme was imported, yet the panel is still the same page with its name.
  expect([await app.page("panel"), await named()]).toEqual([panel, "Maria Okafor"]);

  // Not awaited, because the loop never ends. The promise can only reject, once the page is gone.
  void panel.evaluate("for (;;);").catch(() => {}); // Blocks the page, as an unexpected fault in a theme could.
  app.chooseInTray("Search items…");
  // A replaced panel is another `Page` object, so this waits until the app has given up the
  // blocked one.
  await expect.poll(() => app.page("panel")).not.toBe(panel);
  await seen(await app.page("panel"), "was loaded again. The quote is as it was.").waitFor();
  await seen(await app.page("panel"), "may be why, so it isn't in use any more.").waitFor();
  expect(await named()).toBe("Maria Okafor");
});
