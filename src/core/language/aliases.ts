import { byFamily } from "./families";

/** The part of the catalog that a person's word stands for. */
export interface Target {
  readonly families: readonly string[];
  /** The one option that is meant. Empty where the word names none. */
  readonly tail: string;
}

/** "keys: families", or "keys: families+option", with commas between them. */
export function targets(table: string): readonly (readonly [string, Target])[] {
  return table.split(/,\s+/).map(row => {
    const [keys = "", families = "", tail] = row.trim().split(/: |\+/);
    return [keys, target(families, tail)];
  });
}

export function target(families: string, tail = ""): Target {
  return { families: families.split(" "), tail };
}

/** What other sellers and designers call the catalog's families. */
export const ALIASES = byFamily(
  targets(`
    LSB CLS BLS LSC LZS BSS SS: LS, BBLC BCB CBB BLB BBL BLC BC: BBC, DSB CSB SBD DCSB: SBA, FS FBS BFS AFSB ASB FHSB: FSB,
    SBC SCB: SB SBA, BD DBC: DB, VSB VS VB VSC: V, VDB VD: VSD, MWC MW WM: WMC, BMD MWD MD BMC BMW MWB BM: MDB,
    OC OV OVC: OVD, WR WRK: WRC, ROT RO POT RT ROS: ROLLOUT, LR: LRM, CRN: CM, SCR SCM: SM, OSC: OCM,
    DWEP DWP DEP: BEP, REP RP RFP FRP REFP: FRIDGEPANEL, SKP: SKINPANEL, TKB TKC: TK, SHM: SHOE, RW WC: W, TF: WF,
    F: BF WF, DCW WCD WDCA DWC CDW DC CW: WDC, WBLC WBL BWC WCB: WBC, BSR SR SPR BPO BSP SPB: B+POUT,
    BWB BWBK WBK BTD BGC BTC TB: B+GC`),
);

/** All letters that say what an item is. */
export const KIND_LETTERS: ReadonlySet<string> = new Set(
  [...ALIASES].flatMap(([letters, { families }]) => [letters, ...families]),
);

/** And for its options: the spice pull-out, the garbage can, the glass door. */
export const TAIL_ALIASES = byFamily([
  ["SR SPR PO", "POUT"],
  ["WB WBK TC TR TRASH", "GC"],
  ["GD MD GLASS", "GD"],
]);
