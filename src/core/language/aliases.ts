import { byFamily } from "./families";

/** The part of the catalog that a person's word stands for. */
export interface Target {
  readonly families: readonly string[];
  /** The one option that is meant. Empty where the word names none. */
  readonly tail: string;
}

export function target(families: string, tail = ""): Target {
  return { families: families.split(" "), tail };
}

/** What other sellers and designers call the catalog's families. */
export const ALIASES = byFamily([
  ["LSB BLS LSC LZS BSS SS", target("LS")],
  ["BBLC BCB CBB BLB BLC BC", target("BBC")],
  ["DSB CSB DCSB", target("SBA")],
  ["FS FBS BFS AFSB ASB FHSB", target("FSB")],
  ["SBC SCB", target("SB SBA")],
  ["BD DBC", target("DB")],
  ["VSB VS VB VSC", target("V")],
  ["VDB VD", target("VSD")],
  ["MW WM", target("WMC")],
  ["MWD MD BMC BMW MWB BM", target("MDB")],
  ["OC OV OVC", target("OVD")],
  ["WR WRK", target("WRC")],
  ["ROT RO POT RT ROS", target("ROLLOUT")],
  ["LR", target("LRM")],
  ["CRN", target("CM")],
  ["SCR SCM", target("SM")],
  ["OSC", target("OCM")],
  ["DWEP DWP DEP", target("BEP")],
  ["REP RP RFP REFP", target("FRIDGEPANEL")],
  ["SKP", target("SKINPANEL")],
  ["TKB TKC", target("TK")],
  ["SHM", target("SHOE")],
  ["RW WC", target("W")],
  ["TF", target("WF")],
  ["F", target("BF WF")],
  ["WDCA DWC CDW DC CW", target("WDC")],
  ["WBLC WBL BWC WCB", target("WBC")],
  ["BSR SR SPR BPO BSP SPB", target("B", "POUT")],
  ["BWB BWBK WBK BTD BGC BTC TB", target("B", "GC")],
]);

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
