import { onceForEach } from "../values/once";
import { type Target, targets } from "./aliases";
import { isWallFamily, PIECE_FAMILIES } from "./families";
import type { Shape } from "./skuShape";

export interface FamilyPhrase extends Target {
  readonly words: readonly string[];
}

/** Names for kinds of items, with the letters of their SKUs. The first name whose words all occur in a description wins. */
export const FAMILY_PHRASES: readonly FamilyPhrase[] = targets(`
  toe kick skirt: TKS, glass door diagonal: WDCG, blind corner wall: WBC, blind corner base: BBC,
  diagonal corner wall: WDC, fridge end panel: FRIDGEPANEL, dishwasher end panel: BEP, wall end panel: WEP,
  base end panel: BEP, wall end cabinet: WEC, pull out tray: ROLLOUT, pull out shelf: ROLLOUT,
  traditional light rail: TLR, knee drawer: FD, desk drawer: FD, microwave drawer: MDB, microwave base: MDB,
  vanity drawer: VSD, diagonal glass: WDCG, wall blind: WBC, base blind: BBC, blind corner: BBC WBC,
  diagonal wall: WDC, corner wall: WDC, diagonal sink: SBA, corner sink: SBA, farm sink: FSB, lazy susan: LS,
  fridge panel: FRIDGEPANEL, dishwasher panel: BEP, skin panel: SKINPANEL SP, island back: SKINPANEL,
  decorative door: DP, decorative panel: DP, side panel: SIDEPANEL, end panel: BEP WEP, end shelf: BES WEOS,
  floating shelf: BDFF BEFF, open shelf: WEOS, base end: BEA BEC BES, wall end: WEC WEOS WEP, roll out: ROLLOUT,
  pantry wall: PW, pantry top: PW, pantry base: PB, glass holder: GH, wine glass: GH, glass door: WG,
  glass wall: W WG, wall filler: WF, base filler: BF, toe kick: TK, light rail: LRM, outside corner: OCM,
  touch up: TOUCHUPKIT, t u: TOUCHUPKIT, scratch kit: TOUCHUPKIT, sample door: SAMPLEDOOR, vanity sink: V,
  bathroom sink: V SB, corner base: BBC LS SBA, drawer base: DB, sink base: SB, farm: FSB, susan: LS,
  spice: B+POUT, trash: B+GC, tray: ROLLOUT, pull out: B+POUT, filler: BF WF, skin: SKINPANEL SP, pantry: PB PW,
  oven: OVD, stemware: GH, wine: WRC, microwave: WMC, glass: WG WDCG, kick: TK, crown: CM, scribe: SM, shoe: SHOE,
  paint: PAINT, vanity: V, drawer: DB, sink: SB, diagonal: SBA WDC, corner: BBC LS SBA WBC WDC,
  panel: SP DP SKINPANEL SIDEPANEL FRIDGEPANEL BEP WEP, base: B, wall: W, floor cabinet: B, top cabinet: W,
  tall cabinet: PB OVD, fridge cabinet: W, hood cabinet: W, bridge cabinet: W, stacker: W`).map(([words, target]) => ({
  words: words.split(" "),
  ...target,
}));

export const KIND_WORDS: ReadonlySet<string> = new Set(FAMILY_PHRASES.flatMap(({ words }) => words));

export function phraseAmong(words: readonly string[]): FamilyPhrase | null {
  const present = new Set(words.filter(word => KIND_WORDS.has(word)));
  if (present.size === 0) return null;
  return FAMILY_PHRASES.find(each => each.words.every(word => present.has(word))) ?? null;
}

/** True if a description says only "wall" or "base", which tells little about an item. */
export function isVague({ words: [word, ...others], tail }: FamilyPhrase): boolean {
  return others.length === 0 && tail === "" && (word === "wall" || word === "base");
}

/** True if an item has the option that the description asks for. In cabinet SKUs, a single letter isn't an option. */
export function hasTailOf(phrase: FamilyPhrase, { family, tail }: Shape): boolean {
  return tail === phrase.tail || (phrase.tail === "" && tail.length === 1 && !PIECE_FAMILIES.has(family));
}

/** Words for an item's type, such as "wall" or "sink". The item's name in the catalog may lack them. */
export const familyWords = onceForEach(({ family, tail }: Shape): ReadonlySet<string> => {
  const own = FAMILY_PHRASES.filter(each => each.families.includes(family) && (each.tail === "" || tail.length > 1));
  return new Set([isWallFamily(family) ? "wall" : "base", ...own.flatMap(({ words }) => words)]);
});
