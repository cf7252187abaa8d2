import { skuCore } from "../catalog/sku";
import { joinPresent } from "../values/text";
import { FAMILY_PHRASES } from "./familyPhrases";
import { shapeOf } from "./skuShape";

export const FAMILY_NAMES: ReadonlyMap<string, string> = new Map(
  `B: base cabinet, SB: sink base, DB: drawer base, LS: lazy susan, FSB: farm sink base, SBA: diagonal sink base,
  BBC: blind corner base, W: wall cabinet, WDC: diagonal wall cabinet, WBC: blind wall cabinet, V VSD: vanity,
  WMC: microwave wall cabinet, OVD: oven cabinet, PB: pantry base, PW: pantry wall cabinet, BF: base filler,
  WF: wall filler, ROLLOUT: pull-out tray`
    .split(/,\s+/)
    .flatMap(row => {
      const [families = "", name = ""] = row.split(": ");
      return families.split(" ").map(family => [family, name] as const);
    }),
);

/**
 * Words to recognize an item's type in the user's text. They may repeat: "wall cabinet wall" for W3030. Empty if the
 * type is unknown.
 */
export function kindName(sku: string): string {
  const { family, tail } = shapeOf(skuCore(sku));
  const option = tail.length > 1 ? tail : ""; // A single letter means the side of the hinges or a finish.
  const phrases = FAMILY_PHRASES.filter(each => each.tail === option && each.families.includes(family));
  const called = phrases.find(({ families }) => families.length === 1) ?? phrases[0];
  const plain = option === "" ? (FAMILY_NAMES.get(family) ?? "") : "";
  return joinPresent([plain, called?.words.join(" ") ?? ""], " ");
}
