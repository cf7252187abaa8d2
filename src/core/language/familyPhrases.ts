import { onceForEach } from "../values/once";
import { type Target, target } from "./aliases";
import { isWallFamily } from "./families";
import type { Shape } from "./skuShape";

export interface FamilyPhrase extends Target {
  readonly words: readonly string[];
}

/** The first whose words a description has, anywhere, is the one: so the longer and the more special come first. */
export const FAMILY_PHRASES = [
  phrase("toe kick skirt", "TKS"),
  phrase("glass door diagonal", "WDCG"),
  phrase("blind corner wall", "WBC"),
  phrase("blind corner base", "BBC"),
  phrase("diagonal corner wall", "WDC"),
  phrase("fridge end panel", "FRIDGEPANEL"),
  phrase("dishwasher end panel", "BEP"),
  phrase("wall end panel", "WEP"),
  phrase("base end panel", "BEP"),
  phrase("wall end cabinet", "WEC"),
  phrase("pull out tray", "ROLLOUT"),
  phrase("pull out shelf", "ROLLOUT"),
  phrase("traditional light rail", "TLR"),
  phrase("knee drawer", "FD"),
  phrase("desk drawer", "FD"),
  phrase("microwave drawer", "MDB"),
  phrase("microwave base", "MDB"),
  phrase("vanity drawer", "VSD"),
  phrase("diagonal glass", "WDCG"),
  phrase("wall blind", "WBC"),
  phrase("base blind", "BBC"),
  phrase("blind corner", "BBC WBC"),
  phrase("diagonal wall", "WDC"),
  phrase("corner wall", "WDC"),
  phrase("diagonal sink", "SBA"),
  phrase("corner sink", "SBA"),
  phrase("farm sink", "FSB"),
  phrase("lazy susan", "LS"),
  phrase("fridge panel", "FRIDGEPANEL"),
  phrase("dishwasher panel", "BEP"),
  phrase("skin panel", "SKINPANEL SP"),
  phrase("island back", "SKINPANEL"),
  phrase("decorative door", "DP"),
  phrase("decorative panel", "DP"),
  phrase("side panel", "SIDEPANEL"),
  phrase("end panel", "BEP WEP"),
  phrase("end shelf", "BES WEOS"),
  phrase("floating shelf", "BDFF BEFF"),
  phrase("open shelf", "WEOS"),
  phrase("base end", "BEA BEC BES"),
  phrase("wall end", "WEC WEOS WEP"),
  phrase("roll out", "ROLLOUT"),
  phrase("pantry wall", "PW"),
  phrase("pantry top", "PW"),
  phrase("pantry base", "PB"),
  phrase("glass holder", "GH"),
  phrase("wine glass", "GH"),
  phrase("glass door", "WG"),
  phrase("glass wall", "W WG"), // the cabinet, or only its door
  phrase("wall filler", "WF"),
  phrase("base filler", "BF"),
  phrase("toe kick", "TK"),
  phrase("light rail", "LRM"),
  phrase("outside corner", "OCM"),
  phrase("touch up", "TOUCHUPKIT"),
  phrase("t u", "TOUCHUPKIT"),
  phrase("scratch kit", "TOUCHUPKIT"),
  phrase("sample door", "SAMPLEDOOR"),
  phrase("vanity sink", "V"),
  phrase("bathroom sink", "V SB"),
  phrase("corner base", "BBC LS SBA"),
  phrase("drawer base", "DB"),
  phrase("sink base", "SB"),
  phrase("farm", "FSB"),
  phrase("susan", "LS"),
  phrase("spice", "B", "POUT"),
  phrase("trash", "B", "GC"),
  phrase("tray", "ROLLOUT"),
  phrase("pull out", "B", "POUT"),
  phrase("filler", "BF WF"),
  phrase("skin", "SKINPANEL SP"),
  phrase("pantry", "PB PW"),
  phrase("oven", "OVD"),
  phrase("stemware", "GH"),
  phrase("wine", "WRC"),
  phrase("microwave", "WMC"),
  phrase("glass", "WG WDCG"),
  phrase("kick", "TK"),
  phrase("crown", "CM"),
  phrase("scribe", "SM"),
  phrase("shoe", "SHOE"),
  phrase("paint", "PAINT"),
  phrase("vanity", "V"),
  phrase("drawer", "DB"),
  phrase("sink", "SB"),
  phrase("diagonal", "SBA WDC"),
  phrase("corner", "BBC LS SBA WBC WDC"),
  phrase("panel", "SP DP SKINPANEL SIDEPANEL FRIDGEPANEL BEP WEP"),
  phrase("base", "B"), // "left wall: a base 12" is no wall cabinet
  phrase("wall", "W"),
  phrase("floor cabinet", "B"),
  phrase("top cabinet", "W"),
  phrase("tall cabinet", "PB OVD"),
  phrase("fridge cabinet", "W"),
  phrase("hood cabinet", "W"),
  phrase("bridge cabinet", "W"),
  phrase("stacker", "W"),
];

export const KIND_WORDS: ReadonlySet<string> = new Set(FAMILY_PHRASES.flatMap(({ words }) => words));

export function phraseAmong(words: readonly string[]): FamilyPhrase | null {
  const present = new Set(words.filter(word => KIND_WORDS.has(word)));
  if (present.size === 0) return null;
  return FAMILY_PHRASES.find(each => each.words.every(word => present.has(word))) ?? null;
}

/** All words that may name an item, whatever the catalog calls it. */
export const familyWords = onceForEach(({ family, tail }: Shape): ReadonlySet<string> => {
  const own = FAMILY_PHRASES.filter(each => each.families.includes(family) && (each.tail === "" || tail.length > 1));
  return new Set([isWallFamily(family) ? "wall" : "base", ...own.flatMap(({ words }) => words)]);
});

function phrase(words: string, families: string, tail?: string): FamilyPhrase {
  return { words: words.split(" "), ...target(families, tail) };
}
