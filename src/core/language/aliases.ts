import { byFamily } from "./families";

/** What a word or abbreviation stands for: families of catalog items, such as "SB" for sink bases. */
export interface Target {
  readonly families: readonly string[];
  /** Option of the item, such as "GC" for a garbage can. Empty if the word names none. */
  readonly tail: string;
}

/** Parses rows such as "TB: B+GC", which says that "TB" means a base cabinet (B) with a garbage can (GC). */
export function targets(table: string): readonly (readonly [string, Target])[] {
  return table.split(/,\s+/).map(row => {
    const [keys = "", families = "", tail] = row.trim().split(/: |\+/);
    return [keys, target(families, tail)];
  });
}

export function target(families: string, tail = ""): Target {
  return { families: families.split(" "), tail };
}

/** Abbreviations that other sellers and designers use, with the matching families of the catalog. */
export const ALIASES = byFamily(
  targets(`
    LSB CLS BLS LSC LZS BSS SS: LS, BBLC BCB CBB BLB BBL BLC BC: BBC, DSB CSB SBD DCSB: SBA, FS FBS BFS AFSB ASB FHSB: FSB,
    SBC SCB: SB SBA, BD DBC: DB, VSB VS VB VSC: V, VDB VD: VSD, MWC MW WM: WMC, BMD MWD MD BMC BMW MWB BM: MDB,
    OC OV OVC: OVD, WR WRK: WRC, ROT RO POT RT ROS: ROLLOUT, LR: LRM, CRN: CM, SCR SCM: SM, OSC: OCM,
    DWEP DWP DEP: BEP, REP RP RFP FRP REFP: FRIDGEPANEL, SKP: SKINPANEL, TKB TKC: TK, SHM: SHOE, RW WC: W, TF: WF,
    F: BF WF, DCW WCD WDCA DWC CDW DC CW: WDC, WBLC WBL BWC WCB: WBC, BSR SR SPR BPO BSP SPB: B+POUT,
    BWB BWBK WBK BTD BGC BTC TB: B+GC`),
);

/** Abbreviations from `ALIASES`, and the family letters that they stand for: "LSB" and "LS". */
export const KIND_LETTERS: ReadonlySet<string> = new Set(
  [...ALIASES].flatMap(([letters, { families }]) => [letters, ...families]),
);

/** Abbreviations for options: spice pull-out, garbage can and glass door. */
export const TAIL_ALIASES = byFamily([
  ["SR SPR PO", "POUT"],
  ["WB WBK TC TR TRASH", "GC"],
  ["GD MD GLASS", "GD"],
]);
