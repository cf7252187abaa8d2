import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { joinPresent, prefixCharacters } from "../values/text";
import { fieldText } from "../zoho/fields";

const LONGEST_ID = 64;
const LONGEST_NAME = 150;
const ISO_DATE = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?(Z|[+-]\d\d:?\d\d)$/i;
const INCHES_PER_FOOT = Decimal.of(12);

const REASONS = {
  reference: "Named on this quote",
  estimate: "Made for this quote",
  customer: "Same customer",
};

/** Design that belongs to a quote or to its customer, and that the user may open. */
export interface LinkedDesign {
  readonly id: string;
  readonly name: string;
  readonly match: keyof typeof REASONS;
  readonly url: string;
  readonly updatedAt: number | null;
  /** Size in inches. Null if unknown. */
  readonly room: { readonly width: Decimal; readonly depth: Decimal } | null;
  readonly itemCount: number | null;
}

export const LinkedDesign = {
  /** Explains why the design is listed with the quote. */
  reason: ({ match }: LinkedDesign): string => REASONS[match],

  /** Room size and number of items in a design, such as "14.3′ × 10′ room · 12 items". */
  summary({ room, itemCount }: LinkedDesign): string {
    const size = room ? `${feet(room.width)} × ${feet(room.depth)} room` : "";
    return joinPresent([size, itemCount === null ? "" : Format.counted(itemCount, "item")], " · ");
  },
};

/**
 * Reads a design from the service's response. Null if the data is incomplete, or if the design's URL doesn't belong to
 * the service.
 */
export function linkedDesign(row: JSONObject, service: string): LinkedDesign | null {
  const id = JSONValue.string(row.id) ?? "";
  const name = prefixCharacters(fieldText(row.name), LONGEST_NAME);
  const [match, url] = [JSONValue.string(row.match) ?? "", JSONValue.string(row.url) ?? ""];
  if (!id || new TextEncoder().encode(id).length > LONGEST_ID || !name || !isMatch(match)) return null;
  if (!url.startsWith(`${PlandrelAPI.origin(service)}/`)) return null;
  const itemCount = JSONValue.number(row.itemCount);
  return {
    id,
    name,
    match,
    url,
    updatedAt: moment(JSONValue.string(row.updatedAt) ?? ""),
    room: roomSize(objectValue(row.room)),
    itemCount: itemCount && !itemCount.isNegative() ? itemCount.intValue() : null,
  };
}

function isMatch(text: string): text is LinkedDesign["match"] {
  return Object.hasOwn(REASONS, text);
}

function moment(text: string): number | null {
  const time = ISO_DATE.test(text) ? Date.parse(text) : Number.NaN;
  return Number.isNaN(time) ? null : time;
}

function roomSize(room: JSONObject | null): LinkedDesign["room"] {
  const [width, depth] = [JSONValue.number(room?.width), JSONValue.number(room?.depth)];
  return width?.gt(Decimal.zero) && depth?.gt(Decimal.zero) ? { width, depth } : null;
}

function feet(inches: Decimal): string {
  return `${Format.quantity(inches.dividedBy(INCHES_PER_FOOT).rounded(1, "plain"))}′`;
}
