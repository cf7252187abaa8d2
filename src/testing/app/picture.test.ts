/*
 * Takes one quote out of the app as a picture, as PDFs and through the clipboard, then clears it
 * and restores it from the saved picture. The steps depend on each other: the import at the end
 * reads the `quote.png` that was saved first, and its total must include the quantity typed just
 * before the preview opened.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { decode } from "fast-png";
import { PDFDocument } from "pdf-lib";
import { expect, onTestFinished, test } from "vitest";
import { seen } from "../computer/seen";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

test("the demo's quote leaves as a picture and a PDF, with the quantity just typed, and comes back", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  const app = await startApp({ service: service.address, permissions: ["clipboard-read", "clipboard-write"] });
  const { keyboard, panel, goTo, shows } = person(app);
  const page = await panel();
  // Waits for the focus to be on the copy button before pressing the keys, and for the notice
  // before reading, because the file may not be complete until then.
  const save = async (keys: string, name: string, said: string) => {
    await page.locator("button:focus", { hasText: "Copy picture" }).waitFor();
    await keyboard.press(keys);
    await app.screen.getByLabel("Save as").fill(join(app.dataFolder, name));
    await keyboard.press("Enter");
    await shows(said);
    await app.inFront("panel");
    return readFileSync(join(app.dataFolder, name));
  };
  const pdfSizes = async (name: string) => {
    const pdf = await PDFDocument.load(await save("Control+Shift+S", name, "PDF saved"));
    return pdf.getPages().map(sheet => sheet.getSize());
  };

  await page.getByRole("button", { name: "Try the demo" }).click();
  await page.getByRole("button", { name: "Add to quote" }).click();
  await goTo("Control+Digit0", "items");
  await page.getByLabel("Name on quote picture").fill("Maria Okafor");
  await page.getByLabel("Quantity of B30_WS").fill("3");
  // Pressed right after the quantity is filled in, without leaving the field, so the picture must
  // pick up a 3 that was only just typed.
  await keyboard.press("Control+Alt+p");

  const png = await save("Control+s", "quote.png", "Quote picture saved");
  // PNG unit 1 means pixels per metre: 1240 / 5743 is 0.2159 m, or 8.5 inches, and 1605 pixels
  // make 11 inches. `checkCrc` also makes a damaged chunk fail.
  expect(decode(png, { checkCrc: true })).toMatchObject({
    width: 1240,
    height: 1605,
    resolution: { x: 5743, y: 5743, unit: 1 },
  });
  // In an iTXt chunk the keyword follows the type directly and ends with a zero byte, so this
  // finds the whole keyword.
  expect(png.includes("iTXtQuorvel Quote\0")).toBe(true);
  expect(await pdfSizes("letter.pdf")).toEqual([{ width: 612, height: 792 }]);

  await page.getByLabel("Paper size").selectOption("a4");
  // The notice of the first PDF must be gone, or the next save would take it for its own and read
  // the file too early.
  await seen(page, "PDF saved").waitFor({ state: "detached" });
  // A4 in points: 210 mm / 25.4 × 72 = 595.2756, and 297 mm gives 841.8898.
  expect(await pdfSizes("a4.pdf")).toEqual([{ width: 595.2756, height: 841.8898 }]);

  await keyboard.press("Control+c");
  await shows("Copied. Paste it into a message.");
  expect(await app.screen.evaluate(async () => (await navigator.clipboard.read())[0]?.types)).toEqual(["image/png"]);
  await keyboard.press("Escape");
  await page.locator("[aria-label='Quantity of B30_WS']:focus").waitFor();

  // Empties the quote, so that the total at the end can only come from the import.
  await keyboard.press("Control+Shift+Backspace");
  await shows("Quote cleared.");
  await page.getByRole("button", { name: "Import" }).click();
  await page.getByRole("button", { name: "Choose picture…" }).click();
  await app.screen.getByLabel("Pictures").setInputFiles(join(app.dataFolder, "quote.png"));
  await shows("Quote for Maria Okafor · 1 line · $602.44");
  await page.getByRole("button", { name: "Import and replace" }).click();
  await page.locator(".quote-total").getByText("602.44").waitFor();
});
