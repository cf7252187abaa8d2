/*
 * Files SKUs under categories by looking them up in a fixed table, not by interpreting their
 * letters. The table becomes a map once, when the module loads. `of` looks there for the SKU
 * itself, then for its white unassembled version, and otherwise answers "uncategorized". The
 * filter object puts "all" in front of the same categories and compares the chosen filter with a
 * category that the caller has already found.
 */
import { isOneOf } from "../values/equal";
import { trim } from "../values/text";

export type CatalogCategory = "base" | "wall" | "vanity" | "accessories" | "uncategorized";
export type CatalogCategoryFilter = "all" | CatalogCategory;

/**
 * The order of these keys is the order of `CatalogCategory.all`, and so of the filters after
 * "all". The type requires a title for every category.
 */
const TITLES: Readonly<Record<CatalogCategory, string>> = {
  base: "Base",
  wall: "Wall",
  vanity: "Vanity",
  accessories: "Accessories",
  uncategorized: "Uncategorized",
};

/** SKUs in each of the company's categories, separated by commas. Some SKUs contain a space, such as "WF3 30_WS". */
const ROWS = [
  ...rows(
    "wall",
    `W0930_WS, W1230_WS, W1530_WS, W1830_WS, W2130_WS, W0936_WS, W1236_WS, W1536_WS, W1836_WS, W2136_WS, W2430_WS,
    W2730_WS, W3030_WS, W3330_WS, W3630_WS, W2436_WS, W2736_WS, W3036_WS, W3336_WS, W3636_WS, W302424_WS, W362424_WS,
    W0942_WS, W1242_WS, W1542_WS, W1842_WS, W2142_WS, W2442_WS, W2742_WS, W3042_WS, W3342_WS, W3642_WS, W301224_WS,
    W301524_WS, W301824_WS, W302124_WS, W331224_WS, W331524_WS, W331824_WS, W332124_WS, W332424_WS, W361224_WS,
    W361524_WS, W361824_WS, W362124_WS, W3024_WS, W3624_WS, W2418_WS, W3012_WS, W3015_WS, W3018_WS, W3021_WS, W3612_WS,
    W3615_WS, W3618_WS, W3621_WS, WMC2730_WS, WMC2736_WS, WMC2742_WS, WRC3018_WS, GH30_WS, WDC243012_WS, WDC243612_WS,
    WDC244212_WS, WEOS30_WS, WEOS36_WS, WEOS42_WS, WEC1230_WS, WEC1236_WS, WEC1242_WS, WBC2730_WS, WBC2736_WS,
    WBC2742_WS`,
  ),
  ...rows(
    "base",
    `B09_WS, B12_WS, B15_WS, B18_WS, B21_WS, B24_WS, B27_WS, B30_WS, B33_WS, B36_WS, DB12_WS, DB15_WS, DB18_WS, DB21_WS,
    DB24_WS, DB27_WS, DB30_WS, DB36_WS, SB30_WS, SB33_WS, SB36_WS, FSB36_WS, SBA36_WS, SBA42_WS, BBC36-12_WS,
    BBC42-18_WS, LS33_WS, LS36_WS, MDB30_WS, B09POUT_WS, B12POUT_WS, B18GC_WS, BES09_WS, BEA12_WS, BEC24_WS,
    PW183024_WS, PW183624_WS, PW184224_WS, PW243024_WS, PW243624_WS, PW244224_WS, PB185424_WS, PB245424_WS, OVD3384_WS,
    OVD3390_WS, OVD3396_WS, FD30_WS, FD36_WS, ROLL-OUT18_WS, ROLL-OUT21_WS, ROLL-OUT24_WS, ROLL-OUT27_WS,
    ROLL-OUT30_WS, ROLL-OUT33_WS, ROLL-OUT36_WS`,
  ),
  ...rows(
    "vanity",
    `V2418_WS, V2421_WS, V3021_WS, V3621_WS, VSD1221_WS, VSD1521_WS, VSD1821_WS, VSD2121_WS, VSD3621L_WS, VSD3621R_WS,
    VSD4221L_WS, VSD4221R_WS, VSD4821_WS`,
  ),
  ...rows(
    "accessories",
    `WG1230_WS, WG1530_WS, WG1830_WS, WG1236_WS, WG1536_WS, WG1836_WS, WG1242_WS, WG1542_WS, WG1842_WS, WDCG2430_WS,
    WDCG2436_WS, WDCG2442_WS, DP1230_WS, DP1236_WS, DP1242_WS, FP24-3_WS, HDP-1.5_WS, BEP_WS, CM2_WS, CM4_WS,
    WEP1230_WS, WEP1236_WS, WEP1242_WS, SP2434.5_WS, SP2134.5_WS, DP2434.5_WS, DP2134.5_WS, WF3 30_WS, WF3 36_WS,
    WF3 42_WS, WF3 96_WS, WF6 96_WS, SKIN PANEL 3696_WS, SIDE PANEL 3696_WS, FRIDGE PANEL 3096_WS, SP2496_WS, BF3_WS,
    BF6_WS, TK8_WS, OCM8_WS, SHOE_WS, TLR8_WS, SM8_WS, LRM8_WS, SBM2_WS, SAMPLE DOOR_WS, BDFF30-B, BEFF36-B, BEFF42-B,
    BDFF30-O, BEFF36-O, BEFF42-O, BDFF30-W, BEFF36-W, BEFF42-W, IEB-3_WS, TKS_WS, TKS-R_WS, PAINT_WS, TOUCHUP KIT_WS`,
  ),
];

/**
 * Keys are compared exactly, including case and inner spaces. If a SKU were listed twice, its
 * later row would win.
 */
const SNAPSHOT: ReadonlyMap<string, CatalogCategory> = new Map(ROWS);
/**
 * Compared with the whole trimmed SKU, so one with an ending, such as "WOODGLUE_WS", isn't hidden.
 * The category of a SKU plays no part in this.
 */
const HIDDEN_FROM_BROWSING: ReadonlySet<string> = new Set(["WOODGLUE"]);

function rows(category: CatalogCategory, skus: string): readonly (readonly [sku: string, category: CatalogCategory])[] {
  // Splits at a comma with the whitespace after it, which includes line breaks in the table. The
  // space within "WF3 30_WS" stays. Two SKUs with only a comma between them would remain one
  // entry.
  return skus.split(/,\s+/).map(sku => [sku, category]);
}

export const CatalogCategory = {
  all: Object.keys(TITLES) as readonly CatalogCategory[],
  rows: ROWS,
  title: (category: CatalogCategory): string => TITLES[category],
  /**
   * Returns the category of a SKU. Other colors and assembled cabinets have the category of the unassembled white
   * cabinet, such as B30_WS.
   */
  of(sku: string): CatalogCategory {
    const known = trim(sku);
    // W3036_GSx isn't in the table, so its ending "_GSx" becomes "_WS", and W3036_WS is filed
    // under "wall". The exact lookup is what finds SKUs without an underscore, such as BDFF30-B;
    // the pattern leaves them unchanged, so BDFF30-Bx remains uncategorized.
    return SNAPSHOT.get(known) ?? SNAPSHOT.get(known.replace(/_[A-Z]+x?$/, "_WS")) ?? "uncategorized";
  },
  isHiddenFromBrowsing: (sku: string): boolean => HIDDEN_FROM_BROWSING.has(trim(sku)),
};

/**
 * Has to come after `CatalogCategory`, whose `all` is read as soon as this object is created.
 */
export const CatalogCategoryFilter = {
  all: ["all", ...CatalogCategory.all] as readonly CatalogCategoryFilter[],
  isFilter: (value: unknown): value is CatalogCategoryFilter => isOneOf(CatalogCategoryFilter.all, value),
  // "all" is not a category and has no entry in `TITLES`, so it is handled first.
  title: (filter: CatalogCategoryFilter): string => (filter === "all" ? "All categories" : TITLES[filter]),
  includes: (filter: CatalogCategoryFilter, category: CatalogCategory): boolean =>
    filter === "all" || filter === category,
};
