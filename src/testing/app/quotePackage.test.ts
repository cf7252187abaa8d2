/*
 * Sends two quotes of one customer as a package: a single Square payment link, then a single PDF.
 * The link is checked in the records of the service, the PDF by reading the saved file. The
 * amounts hang together: the shares of 850 for the first quote and 200 for the second make the
 * $1,050.00 that the quote mentions at the end.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { PDFDocument } from "pdf-lib";
import { expect, onTestFinished, test } from "vitest";
import { annsHome } from "../people/packaging";
import { SquareLinks } from "../service/money/squareLinks";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

test("a kitchen and a bath go to their customer with one link and one PDF, by keyboard alone", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = annsHome();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, goTo, shows, reach, pressButton } = person(app);
  const page = await panel();

  await goTo("Control+Digit3", "quotes");
  await keyboard.type("501");
  await shows("Details checked");
  await pressButton("Combine quotes…");
  await reach(page.getByRole("checkbox", { name: "QT-502" }));
  await keyboard.press("Space");
  await reach(page.getByRole("checkbox", { name: "Deposit RET-601" }));
  await keyboard.press("Space");
  await reach(page.getByLabel("Due now for quote QT-502"));
  await keyboard.type("$200");
  await pressButton("Create payment link");
  await shows("Copied. The Square link is also listed under each quote");
  const links = service.zoho.of(SquareLinks).all;
  // One inner list means one link for both quotes, and its order is that of the quotes.
  expect(links.map(({ shares }) => shares.map(({ amount }) => String(amount)))).toEqual([["850", "200"]]);

  await pressButton("Save package PDF…");
  // Saved into the app's own data folder, under a full path, so that the test can read the file.
  const file = join(app.dataFolder, "package.pdf");
  await app.screen.getByLabel("Save as").fill(file);
  await keyboard.press("Enter");
  await shows("Quote package saved");
  // The message before has said that the file is saved, so it can be read without polling.
  expect((await PDFDocument.load(readFileSync(file))).getPageCount()).toBe(3);
  await app.inFront("panel");
  await keyboard.press("Escape");
  await shows("Part of one $1,050.00 payment link for quotes QT-501 and QT-502, less deposit RET-601 ($150.00).");
});
