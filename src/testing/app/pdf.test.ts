/*
 * Checks that invoice PDFs are drawn and printed correctly, and that printing leaves no files
 * behind. `reader` starts an app and adds two probes to the helpers of `person`: one reads a pixel
 * of a drawn page, the other turns what the app prints into a PDF and measures its sheets. One
 * test takes its PDF from the service, the other from the demo.
 */
import { readdirSync } from "node:fs";
import { dirname } from "node:path";
import { PDFDocument } from "pdf-lib";
import { expect, onTestFinished, test } from "vitest";
import { cornerColour, invoicePdf } from "../records/pdfs";
import { startService } from "../service/service";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { type StartOptions, startApp } from "./app";
import { person } from "./person";

/** Starts an app to read PDFs in. `errors` collects console errors, such as violations of the pages' security policy. */
async function reader(options: StartOptions = {}) {
  const app = await startApp(options);
  const errors: string[] = [];
  app.screen.on("console", message => {
    if (message.type() === "error") errors.push(message.text());
  });
  const { keyboard, panel, ...rest } = person(app);
  return {
    ...{ app, errors, keyboard, panel, ...rest },
    /** Colour in the upper right corner of a drawn page, as RGB. */
    async corner(number: number) {
      // The name is matched as a part, so the "of" keeps page 1 from also matching page 10.
      const canvas = (await panel()).getByRole("img", { name: `Page ${number} of` });
      await canvas.scrollIntoViewIfNeeded();
      // Drawing from a canvas without width throws, so this waits until the page has a size.
      await expect.poll(() => canvas.evaluate((canvas: HTMLCanvasElement) => canvas.width)).toBeGreaterThan(0);
      return canvas.evaluate((canvas: HTMLCanvasElement) => {
        // The pixels are read from a copy, so it doesn't matter which kind of context the page's
        // own canvas uses. The pixel is 20 in from the right and 20 down, and `slice` drops its
        // alpha.
        const copy = new OffscreenCanvas(canvas.width, canvas.height).getContext("2d");
        copy?.drawImage(canvas, 0, 0);
        return [...(copy?.getImageData(canvas.width - 20, 20, 1, 1).data ?? [])].slice(0, 3);
      });
    },
    /** Prints the open PDF. Returns the title and each sheet's size in points. */
    async printed() {
      // The wait for the response starts before the key is pressed, so a fast answer can't be
      // missed.
      const [given] = await Promise.all([app.screen.waitForResponse("**/file/*"), keyboard.press("Control+p")]);
      const paper = await app.screen.context().newPage();
      await paper.setContent(await given.text());
      // Without `preferCSSPageSize`, Chromium would put every page on one default paper size, and
      // the sizes set by the document's styles would be lost.
      const sheets = (await PDFDocument.load(await paper.pdf({ preferCSSPageSize: true }))).getPages();
      const title = await paper.title();
      await paper.close();
      return [title, ...sheets.map(sheet => sheet.getSize()).map(({ width, height }) => `${width} × ${height}`)];
    },
  };
}

test("an invoice's PDF opens by keyboard, with its pictures, and each page is printed at its own size", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  const documents = service.zoho.of(Documents);
  documents.set("invoices", [zohoDocument("invoices", "42")]);
  documents.pdf = await invoicePdf(5);
  const at = await reader({ signedIn: service });

  await at.goTo("Control+Digit6", "invoices");
  await at.shows("Details checked");
  await at.keyboard.press("Control+Shift+p");
  await at.shows("As saved in Zoho Books");
  // Pages are named from 1 but colours are counted from 0, so page 2 has colour 1.
  expect(await at.corner(2)).toEqual(cornerColour(1));
  expect(await at.printed()).toEqual([
    "Invoice INV-42.pdf",
    ...Array(3).fill("612 × 792"),
    ...["792 × 612", "396 × 612"],
  ]);
  await at.keyboard.press("Escape");
  await at.inMode("invoices");
  expect(at.errors).toEqual([]);
});

test("the demo's PDF is shown and printed, and an app that quits under the dialog leaves nothing of it", async () => {
  const at = await reader();
  // Lists print files beside the app's data folder, not in it.
  const left = () => readdirSync(dirname(at.app.dataFolder)).filter(name => name.startsWith("tessan-print-"));
  await (await at.panel()).getByRole("button", { name: "Try the demo" }).click();
  await at.goTo("Control+Digit6", "invoices");
  await at.keyboard.press("Control+Shift+p");
  await at.shows("A made-up PDF of a fictional record");
  expect(await at.corner(1)).toEqual([255, 255, 255]);
  expect(await at.printed()).toEqual(["Invoice INV-003.pdf", "612 × 792"]);
  await expect.poll(left).toEqual([]);
  expect(at.errors).toEqual([]);

  // The handler neither answers nor continues the request, so printing stays pending with one
  // entry on disk. The restart must then remove that entry.
  await at.app.screen.route("**/file/*", () => {}); // Keeps the print dialog open.
  await at.keyboard.press("Control+p");
  await expect.poll(left).toHaveLength(1);
  await at.app.restart();
  expect(left()).toEqual([]);
});
