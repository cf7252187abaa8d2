import { expect, test } from "vitest";
import { leastWork } from "../../../testing/computer/processorTime";
import { COMPANY_ITEMS, cabinet, cabinets } from "../../../testing/records/cabinets";
import { manyItems } from "../../../testing/records/catalog";
import type { InventoryItem } from "../../catalog/inventoryItem";
import { DUPLICATE_SKU_NOTE } from "../../catalog/itemVersions";
import { atOnce } from "../../http/steps";
import { asciiFold } from "../../language/asciiFold";
import { listCatalogOf, preparingListCatalog } from "../catalog/listCatalog";
import { LINES_NOTE } from "./candidates";
import type { ListReading } from "./listReading";
import { notFound } from "./notFound";
import { readDescription } from "./readDescription";
import { readSKUs } from "./readSKUs";
import { dimsOf } from "./statedSizes";

function read(text: string, items = COMPANY_ITEMS, productLine: string | null = "WS"): readonly ListReading[] {
  const context = { catalog: listCatalogOf(items), productLine, likelyLine: null };
  const named = readSKUs(text, context);
  return named.length > 0 ? named : [readDescription(text, context, false) ?? notFound(text, context)];
}

/** Reading as text: "likely 3 × TK8: the note". Leaves out _WS, the company's main product line. */
function summary({ status, quantity, candidates, notes }: ListReading): string {
  const skus = candidates.map(group => group.item.sku.replace(/_WS$/, ""));
  return (
    [status, ...(quantity === null ? [] : [quantity, "×"]), ...skus].join(" ") +
    (notes.length > 0 ? `: ${notes.flat().join(" ")}` : "")
  );
}

const WALLS_30 = "W3036 W3030 W3042 W3012 W3015 W3018";
const DESCRIBED = "Matched by description.";
const SEVERAL = "Several sizes fit. Pick one.";
const NEAREST = "Pick the nearest size.";
const SHARED_WORDS = "Several catalog items have these words. Pick one.";

test.each<readonly [text: string, ...readings: string[]]>([
  ["b15", "exact B15"],
  ["b15-ws", "exact B15"],
  ["b15x", "exact B15"],
  ["wf3 30", "exact WF3 30"],
  ["one sample door please", "exact SAMPLE DOOR"],
  ["w 30 12 24", "exact W301224"],
  ["w 30 x 36", "likely W3036: Read “W 30 X 36” as W3036."],
  ["b15 b15", "exact B15"],
  ["b15 x2 qty2", "exact B15"],
  ["b15 zz15", "exact B15", "unmatched: “ZZ15” isn't in the catalog. Search for the item."],
  [
    "out36 b9 b18",
    "exact B18",
    "likely B09: Read “B9” as B09.",
    "unmatched ROLL-OUT36: “OUT36” isn't in the catalog. Pick the closest item, or search.",
  ],

  ["w30x36", "exact W3036"],
  ["w36x24x24", "exact W362424"],
  ["b30x34.5x24", "likely B30: Read “B30X34.5X24” as B30."],
  ["fbs36", "likely FSB36: Read “FBS36” as FSB36."],
  ["scb36", "choose SB36 SBA36: “SCB36” could be any of these."],
  ["sdb36", "unmatched: Not in the catalog. Search for the item."],
  ["b18-wb", "likely B18GC: Read “B18-WB” as B18GC."],
  ["ocm", "likely OCM8: Read “OCM” as OCM8."],
  [
    "rot for b24",
    `choose ROLL-OUT18 ROLL-OUT21 ROLL-OUT24 ROLL-OUT27 ROLL-OUT30 ROLL-OUT33: “ROT” could be any of these.`,
  ],
  ["w3318", `choose W331824: The catalog has this size only 24" deep: W331824.`],
  ["sw-lsb36", "likely LS36: Read “LSB36” as LS36."],
  ["w3036x2", "exact 2 × W3036"],
  ["tk8x12", "exact 12 × TK8"],
  ["b24x20", "choose B24: No base cabinet that size for “B24X20”. Pick the nearest size."],
  ["sw-b24", "likely B24: Read “SW-B24” as B24."],
  ["bbc36-12.gray", "likely BBC36-12: Read “BBC36-12.GRAY” as BBC36-12."],
  ["3db18", "likely DB18: Read “3DB18” as DB18."],
  ["b9sr", "likely B09POUT: Read “B9SR” as B09POUT."],
  ["b9xyz", "choose B09: Read “B9XYZ” as B09. “XYZ” isn't a catalog option."],
  ["lsb36", "likely LS36: Read “LSB36” as LS36."],
  ["lsb 36", "likely LS36: Read “LSB36” as LS36."],
  ["bwb", "likely B18GC: Read “BWB” as B18GC."],
  ["dwep24", "likely BEP: Read “DWEP24” as BEP."],
  ["f3", "likely BF3: Read “F3” as BF3."],
  ["w30", `choose ${WALLS_30}: “W30” could be any of these.`],
  ["w33", "choose W3336 W3330 W3342: “W33” could be any of these."],
  ["vsd3621", "choose VSD3621L VSD3621R: “VSD3621” could be any of these."],
  ["vsd3621 left", "likely VSD3621L: Read “VSD3621” as VSD3621L."],
  ["vsd42 rh", "likely VSD4221R: Read “VSD42” as VSD4221R."],
  ["cm8", "choose CM4 CM2: “CM8” could be any of these."],
  ["tk96", "likely TK8: Read “TK96” as TK8."],
  ["w3031", `choose ${WALLS_30}: No wall cabinet that size for “W3031”. ${NEAREST}`],
  ["b16", `choose B15 B18: No 16" base cabinet for “B16”. ${NEAREST}`],
  ["sr15", `choose B12POUT: No 15" base cabinet for “SR15”. ${NEAREST}`],

  ["lazy susan", `choose LS33 LS36: ${SEVERAL}`],
  ["base cabinet 15 inch", `likely B15: ${DESCRIBED}`],
  ["base cabinet 24", `likely B24: ${DESCRIBED}`],
  ["base 18 x 34.5 x 24", `likely B18: ${DESCRIBED}`],
  ["3-drawer base 18 assembled", `likely DB18: ${DESCRIBED}`],
  ["two door upper 36 tall 30 wide", `likely W3036: ${DESCRIBED}`],
  ['wall 30"x42"', `likely W3042: ${DESCRIBED}`],
  ["wall 30 x 12 x 24", `likely W301224: ${DESCRIBED}`],
  ["wall 24 x 18 like q7", `likely W2418: ${DESCRIBED}`],
  ["trash pull out", `likely B18GC: ${DESCRIBED}`],
  ["blind corner 36", `likely BBC36-12: ${DESCRIBED}`],
  ["upper blind corner 36", `likely WBC2736: ${DESCRIBED}`],
  ["filler for the base", `choose BF3 BF6: ${SEVERAL}`],
  ["traditional light rail", `likely TLR8: ${DESCRIBED}`],
  ["floating shelves 30", `choose BDFF30-B BDFF30-O BDFF30-W: ${SEVERAL}`],
  ["toe kick 8 ft", `likely TK8: ${DESCRIBED}`],
  ["toe kick 20 ft", `likely 3 × TK8: ${DESCRIBED} 20 ft is 3 pieces of 8 ft.`],
  ["crown molding 16'", `choose 2 × CM4 CM2: ${SEVERAL} 16 ft is 2 pieces of 8 ft.`],
  ["toe kick 12", `likely 12 × TK8: ${DESCRIBED}`],
  ["lazy susan 2", `choose 2 × LS33 LS36: ${SEVERAL}`],
  ["lazy susan 12", `choose LS33: No 12" lazy susan in the catalog. ${NEAREST}`],
  ["sink base 31", `choose SB30 SB33: No 31" sink base in the catalog. ${NEAREST}`],
  ["farm sink 24", `choose FSB36: No 24" farm sink base in the catalog. ${NEAREST}`],

  ["fluted pilasters 24 inches", "likely FP24-3: Matched by name."],
  ["skirt", "likely TKS: Matched by name."],
  ["glass 42", `choose WDCG2442 WG1242 WG1542 WG1842: Several sizes fit. Pick one.`],
  ["molding", `unmatched CM2 CM4 SBM2 SHOE SM8 LRM8: ${SHARED_WORDS}`],
  ["pilas", "unmatched FP24-3: Not in the catalog. Pick the closest item, or search."],
  ["vanity 6 ft", `choose V3621: No 72" vanity in the catalog. ${NEAREST}`],

  // Words around the item
  ["roll out tray for b24", `likely ROLL-OUT24: ${DESCRIBED}`],
  ["glass door for the wall cabinet 15 x 30", `likely WG1530: ${DESCRIBED}`],
  ["glass front wall cabinet 18 by 36", `choose W1836 WG1836: ${SEVERAL}`],
  ["base for sink, 36", `likely SB36: ${DESCRIBED}`],
  ['base for a 30" microwave drawer', `likely MDB30: ${DESCRIBED}`],
  ["panel for the side of the fridge", `likely FRIDGE PANEL 3096: ${DESCRIBED}`],
  ["base 18 with one drawer", `likely B18: ${DESCRIBED}`],
  ["base cabinet next to the sink 24", `likely B24: ${DESCRIBED}`],
  ["over the stove 30 wide 15 high", `likely W3015: ${DESCRIBED}`],
  ["base, one drawer over one door, 21", `likely B21: ${DESCRIBED}`],

  // Sizes
  ['base cabinet 30" water damaged, 12', `likely B30: ${DESCRIBED}`],
  ["base 24 or 27", `choose B24 B27: ${SEVERAL}`],
  ["corner base 36", `choose BBC36-12 LS36 SBA36: ${SEVERAL}`],
  ["high 36 wide 30 wall", `likely W3036: ${DESCRIBED}`],
  ["uppers 3036", `likely W3036: ${DESCRIBED}`],
  ["wall filler 3 x 42 x 3/4", `likely WF3 42: ${DESCRIBED}`],
  ["oven tower 33 x 96 x 24", `likely OVD3396: ${DESCRIBED}`],
  ["3' sink base", `likely SB36: ${DESCRIBED}`],

  // Short and misspelled
  ["frig pnl", `likely FRIDGE PANEL 3096: ${DESCRIBED}`],
  ["wll cb 30x36", `likely W3036: ${DESCRIBED}`],
  ["3dwr bse 18", `likely DB18: ${DESCRIBED}`],
  ["vanaty 30x21", `likely V3021: ${DESCRIBED}`],

  // A code with a description beside it
  ["b18 trash", "likely B18GC: The code is B18, and the words describe B18GC."],
  ["b36 sink base", "choose SB36 B36: The code is B36, but the words describe SB36. Pick one."],
  ["w30 cabinet, 36 high", "likely W3036: Matched by its code and the sizes beside it."],
  ["b24 or b27", "choose B24 B27: The list leaves open which one. Pick the item."],
])("“%s” is read against the company's catalog", (text, ...readings) =>
  expect(read(text).map(summary)).toEqual(readings),
);

const TWO_LINES: readonly InventoryItem[] = [
  ...cabinets("B15_AB", "B15_WS", "B15_WSx", "B18_AB", "B18_WS", "B21_WS", "FP24_AB", "FP24_WS"),
  cabinet("B21_WS", { id: "again" }),
];

test.each([
  ["b15", "AB", "exact B15_AB"],
  ["b15_wsx", "AB", "exact B15"],
  ["b15", null, `choose B15_AB B15: ${LINES_NOTE.join(" ")}`],
  ["b15", "ZZ", `choose B15_AB B15: ${LINES_NOTE.join(" ")}`],
  ["b21", "WS", `choose B21 B21: ${DUPLICATE_SKU_NOTE.join(" ")}`],
  ["b16", "AB", `choose B15_AB B18_AB: No 16" base cabinet for “B16”. ${NEAREST}`],
  ["base 18", "AB", `likely B18_AB: ${DESCRIBED}`],
  ["base 18", null, `choose B18_AB B18: ${LINES_NOTE.join(" ")}`],
  ["pilaster", "AB", "likely FP24_AB: Matched by name."],
])("“%s” is read in the product line %s", (text, line, reading) =>
  expect(read(text, TWO_LINES, line).map(summary)).toEqual([reading]),
);

test("a reading says whether its product line was named, and whether its size is missing", () => {
  const flagged = (flag: "lined" | "sizeMissing") =>
    ["b15", "b15_ws", "w30", "w3031", "sink base 31"].filter(text => read(text)[0]?.[flag]);
  expect(flagged("lined")).toEqual(["b15_ws"]);
  expect(flagged("sizeMissing")).toEqual(["w3031", "sink base 31"]);
});

test.each([
  ["toe kick 20 ft", `choose TK8: ${DESCRIBED} 20 ft is 3 pieces of 8 ft.`],
  ["lazy susan 2", `choose LS33: No 2" lazy susan in the catalog. ${NEAREST}`],
])("“%s” brings no count of its own where its part has one", (text, expected) => {
  const reading = readDescription(
    text,
    { catalog: listCatalogOf(COMPANY_ITEMS), productLine: "WS", likelyLine: null },
    true,
  );
  expect(reading && summary(reading)).toBe(expected);
});

test.each([
  [`30"w 36'' h 12-inch deep`, ["30 width", "36 height", "12 depth"]],
  ["w 15, 34.50 in tall", ["15 width", "34.5 height"]],
  ["09 white 15 inside", ["9 null", "15 null"]],
  ["8.1 feet 2'", ["97.2 length", "24 length"]],
  [`${"7".repeat(60)} ft 3`, ["3 null"]],
])("the sizes in “%s”", (text, sizes) =>
  expect(dimsOf(text).map(({ value, role }) => `${value} ${role}`)).toEqual(sizes),
);

const MANY = manyItems(10_000);
const numbered = (count: number, token: (place: string) => string) =>
  Array.from({ length: count }, (_, place) => token(place.toString(36))).join(" ");

test.each([
  { what: "zeros in a size", text: `w1.${"0".repeat(50_000)}1` },
  { what: "joined sizes", text: `w${"1x".repeat(25_000)}` },
  { what: "accents on one letter", text: `a${"\u0301\u0316".repeat(25_000)}` },
  { what: "codes among as many words", text: numbered(4000, place => `w30q${place} z${place}z`) },
  { what: "stray codes", text: `w3030 ${numbered(8000, place => `e1${place}`)}` },
  { what: "words to search for", text: `${"e ".repeat(25_000)}birch navy oak 1` },
])("thousands of $what don't hold up the app", ({ text }) => {
  atOnce(preparingListCatalog(MANY));
  expect(leastWork(() => read(asciiFold(text), MANY, null))).toBeLessThan(2_000);
});
