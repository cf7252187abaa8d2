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

/** The letters that other sellers and designers use for the catalog's families. */
export const ALIASES = byFamily([
  ["LSB LSC CLS BLS LZS", target("LS")],
  ["BBLC BLB BCB BBL BLC", target("BBC")],
  ["DSB CSB SBD DCSB", target("SBA")],
  ["FS AFSB ASB FHSB", target("FSB")],
  ["SBC", target("SB")],
  ["BD DBC", target("DB")],
  ["VSB VS VB VSC", target("V")],
  ["VDB VD", target("VSD")],
  ["MWC MW WM", target("WMC")],
  ["BMD MWD MD", target("MDB")],
  ["OC OV OVC", target("OVD")],
  ["WR WRK", target("WRC")],
  ["ROT RO POT", target("ROLLOUT")],
  ["LR", target("LRM")],
  ["CRN", target("CM")],
  ["SCR SCM", target("SM")],
  ["OSC", target("OCM")],
  ["DWEP DWP DEP", target("BEP")],
  ["REP RP RFP FRP REFP", target("FRIDGEPANEL")],
  ["SKP", target("SKINPANEL")],
  ["TKB TKC", target("TK")],
  ["SHM", target("SHOE")],
  ["RW WC", target("W")],
  ["TF", target("WF")],
  ["F", target("BF WF")],
  ["DCW WDCA WCD DC DWC", target("WDC")],
  ["WBLC BWC WBL", target("WBC")],
  ["BSR SR SPR BPO", target("B", "POUT")],
  ["BWB BWBK WBK BTD BGC BTC", target("B", "GC")],
]);

/** And for its options: the spice pull-out, the garbage can. */
export const TAIL_ALIASES = byFamily([
  ["SR SPR PO", "POUT"],
  ["WB WBK TC TR TRASH", "GC"],
]);
