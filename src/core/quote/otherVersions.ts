import { skuCore, skuProductLine } from "../catalog/sku";
import { colorsIn } from "../language/colors";
import { Format } from "../values/format";
import { groupedBy, theOnly } from "../values/lists";
import { type Addition, lineLabel, type QuoteLine } from "./quoteLine";

const LIST = new Intl.ListFormat("en-GB");
const MOST_NAMED = 4;

/**
 * Hint that the quote already has the added cabinets in another version: "The quote also has 3 B30 and 1 SB36 in navy."
 * Empty if there are none.
 */
export function otherVersions(lines: readonly QuoteLine[], additions: readonly Addition[]): string {
  const added = groupedBy(
    additions.map(({ item }) => item.sku),
    skuCore,
  );
  const addedFor = ({ sku }: QuoteLine) => (sku === "" ? [] : (added.get(skuCore(sku)) ?? []));
  const others = lines.filter(line => addedFor(line).length > 0 && !addedFor(line).includes(line.sku));
  const colorOf = (line: QuoteLine) => {
    const isOther = addedFor(line).every(sku => skuProductLine(sku) !== skuProductLine(line.sku));
    return isOther ? theOnly(colorsIn(line.name)) : null;
  };
  const parts = [...groupedBy(others, colorOf)].map(([color, alike]) => {
    const counts = alike.map(
      line => `${Format.quantity(line.quantity)} ${color ? skuCore(line.sku) : lineLabel(line)}`,
    );
    const more = counts.length - MOST_NAMED;
    const named = more > 0 ? [...counts.slice(0, MOST_NAMED), `${more} more`] : counts;
    return LIST.format(named) + (color ? ` in ${color}` : "");
  });
  return parts.length > 0 ? `The quote also has ${LIST.format(parts)}.` : "";
}
