import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { demoModel } from "../../testing/models";
import type { ChosenFile } from "../desktop/desktop";
import { importRequests } from "./importRequests";

const PICTURE = readFileSync(new URL("../../core/quotePicture/version1.png", import.meta.url));
const NOT_OPENED = { error: "The picture could not be opened." };

function requests(openFile: () => Promise<ChosenFile | null> = async () => null, app = demoModel()) {
  return importRequests(app, { readClipboard: async () => "", openFile });
}

test.each([
  { what: "cancelled", open: async () => null, answer: null },
  {
    what: "a quote picture",
    open: async () => ({ name: "a.png", bytes: PICTURE }),
    answer: expect.objectContaining({ summary: expect.stringContaining("QT-000123") }),
  },
  {
    what: "too large",
    open: async () => ({ name: "a.png", bytes: null }),
    answer: { error: "This picture is too large to be a quote picture." },
  },
  { what: "held by another program", open: () => Promise.reject(new Error("EBUSY")), answer: NOT_OPENED },
])("choosing a file: $what", async ({ open, answer }) => {
  expect(await requests(open).chooseQuotePicture()).toEqual(answer);
});

test("whatever a page sends in the place of a picture or a text is answered with a sentence", () => {
  const { readQuotePicture, importQuotePicture, importQuoteText } = requests();
  expect(readQuotePicture([137, 80])).toEqual(NOT_OPENED);
  expect(importQuotePicture({ text: 1 }, null)).toBe("The picture's quote could not be read.");
  expect(importQuoteText({}, null)).toMatch(/^Unable to import quote\./);
});

test("a sheet that was asked for is on its way until the page reads the clipboard for it", async () => {
  const app = demoModel();
  const isOnItsWay = () => app.quoteActions.isSheetOnItsWay;
  app.quoteActions.requestQuoteImport();
  expect(isOnItsWay()).toBe(true);
  await requests(undefined, app).readClipboard();
  expect(isOnItsWay()).toBe(false);
});
