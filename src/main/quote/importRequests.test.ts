/*
 * Runs the import requests against a demo model, with a real quote picture from the repository.
 * The tests follow the picture from choosing or reading, through being held by `pasting`, to the
 * import that uses it up.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { demoModel } from "../../testing/people/models";
import type { ChosenFile } from "../desktop/desktop";
import { importRequests } from "./importRequests";

const PICTURE = readFileSync(new URL("../../core/quotePicture/version1.png", import.meta.url));
const NOT_OPENED = "The picture could not be opened.";

/**
 * Opens the import sheet first, since importing without a serial does nothing while that sheet is
 * closed. `held` gives null both for a sheet without a picture and for a closed sheet.
 */
function importing(openFile: () => Promise<ChosenFile | null> = async () => null) {
  const app = demoModel();
  app.pasting.show("import", "");
  return { ask: importRequests(app, openFile), held: () => app.pasting.state?.picture ?? null };
}

test.each([
  { what: "cancelled", open: async () => null, answer: null, held: null },
  {
    what: "a quote picture",
    open: async () => ({ name: "a.png", bytes: PICTURE }),
    answer: null,
    held: expect.stringContaining("QT-000123"),
  },
  {
    what: "too large",
    open: async () => ({ name: "a.png", bytes: null }),
    answer: "This picture is too large to be a quote picture.",
    held: null,
  },
  { what: "held by another program", open: () => Promise.reject(new Error("EBUSY")), answer: NOT_OPENED, held: null },
])("choosing a file: $what", async ({ open, answer, held }) => {
  const at = importing(open);
  expect([await at.ask.chooseQuotePicture(), at.held()]).toEqual([answer, held]);
});

test("a file that is refused leaves the picture before it, which is then imported", () => {
  const { ask, held } = importing();
  expect(ask.importQuotePicture(null)).toBe("The picture's quote could not be read.");
  expect(ask.readQuotePicture(new Uint8Array(PICTURE))).toBeNull();
  // Five zero bytes are no picture. Any sentence will do as the answer, but the picture read
  // before must still be held.
  expect(ask.readQuotePicture(new Uint8Array(5))).toMatch(/./);
  expect(held()).toContain("QT-000123");
  // The import succeeds with null and closes the sheet, so nothing is held any more.
  expect([ask.importQuotePicture(null), held()]).toEqual([null, null]);
});

test("whatever a page sends in the place of a picture or a text is answered with a sentence", () => {
  const { ask } = importing();
  // These numbers come in a plain array and not in a `Uint8Array`, so they are refused before
  // anything is read.
  expect(ask.readQuotePicture([137, 80])).toEqual(NOT_OPENED);
  expect(ask.importQuoteText({}, null)).toMatch(/^Unable to import quote\./);
});
