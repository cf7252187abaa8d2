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
const OTHER_LETTERS = [
  ["LSB LSC LZS BSS SS", target("LS")],
  ["BBLC BLB BLC BC", target("BBC")],
  ["DSB CSB DCSB", target("SBA")],
  ["FS AFSB ASB FHSB", target("FSB")],
  ["SBC", target("SB")],
  ["BD DBC", target("DB")],
  ["VSB VS VB VSC", target("V")],
  ["VDB VD", target("VSD")],
  ["MW WM", target("WMC")],
  ["MWD MD BMC BMW BM", target("MDB")],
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
  ["WDCA DC CW", target("WDC")],
  ["WBLC WBL", target("WBC")],
  ["BSR SR SPR BPO BSP SPB", target("B", "POUT")],
  ["BWB BWBK WBK BTD BGC BTC TB", target("B", "GC")],
] as const;

/** Letters that stand for a cabinet's words, and for no word themselves: they come in any order. "FBS" is "FSB". */
const INITIALS = /^(?=.*[BW])[^AEIOUY]{3,4}$/;

export const ALIASES: ReadonlyMap<string, Target> = new Map([
  ...OTHER_LETTERS.filter(([, meant]) => meant.tail === "").flatMap(([letters, meant]) =>
    [...letters.split(" "), ...meant.families]
      .filter(each => INITIALS.test(each))
      .flatMap(inAnyOrder)
      .map(each => [each, meant] as const),
  ),
  ...byFamily(OTHER_LETTERS),
]);

function inAnyOrder(letters: string): readonly string[] {
  if (letters.length < 2) return [letters];
  return [...letters].flatMap((first, place) =>
    inAnyOrder(letters.slice(0, place) + letters.slice(place + 1)).map(others => first + others),
  );
}

/** And for its options: the spice pull-out, the garbage can. */
export const TAIL_ALIASES = byFamily([
  ["SR SPR PO", "POUT"],
  ["WB WBK TC TR TRASH", "GC"],
]);
