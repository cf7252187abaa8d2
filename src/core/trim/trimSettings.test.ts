import { expect, test } from "vitest";
import { cabinet } from "../../testing/records/cabinets";
import { addition, cabinetLines, lineTexts } from "../../testing/records/trim";
import { makeDraft } from "../quote/quoteDraft";
import { lineFromItem } from "../quote/quoteLine";
import { dec } from "../values/decimal";
import { settingTrim } from "./trimSettings";

const imported = (id: string, sku: string) => ({ ...lineFromItem(cabinet(sku)), sourceItemID: id, rate: dec("5") });
const DRAFT = makeDraft({
  lines: [imported("import-1", "TK8"), ...cabinetLines("B24", "4 × TK8", "3 × CM4"), imported("import-2", "CM4")],
});
const SETTINGS = ["2 × TK8", "0 × CM4", "5 × SHOE"].map(addition);

test("sets each item on its first line or a new one, and takes its other lines off", () => {
  const { draft, lineIDs } = settingTrim(DRAFT, SETTINGS, ({ sku }) => `books ${sku}`);
  expect(lineTexts(draft.lines)).toEqual(["2 × TK8", "1 × B24", "5 × SHOE"]);
  expect(draft.lines).toMatchObject([{ rate: dec("5"), booksItemID: null }, {}, { booksItemID: "books SHOE" }]);
  expect(lineIDs).toEqual(["import-1", "SHOE"]);
});

test("setting the same again changes nothing", () => {
  const once = settingTrim(DRAFT, SETTINGS, () => null);
  expect(settingTrim(once.draft, SETTINGS, () => null)).toEqual(once);
});
