import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { splitWhitespace, trim } from "../values/text";

const [SHORTEST_INPUT, LONGEST_INPUT] = [3, 200];
const MOST_SUGGESTIONS = 5;
const LONGEST_LINE = 500;
const PLACE_ID = /^[\w-]{10,400}$/;
const SESSION = /^[\w-]{8,36}$/;

/** What a street that is being typed may become. */
export interface AddressSuggestion {
  readonly placeID: string;
  /** The street. */
  readonly main: string;
  /** The town and the like. */
  readonly secondary: string;
}

/** In the order of an envelope. `address` is the street, and `street2` a unit in it. */
export const PLACE_LINES = ["address", "street2", "city", "state", "zip", "country"] as const;

/** Where a suggestion is. What isn't known is empty. */
export type PickedPlace = { readonly [Line in (typeof PLACE_LINES)[number]]: string };

/** A street as it is sent. Null for one that has no suggestions yet. */
export function addressInput(street: string): string | null {
  const text = splitWhitespace(street).join(" ");
  const isPlain = !/[^\P{Cc}\t\n\r]/u.test(street);
  return isPlain && text.length >= SHORTEST_INPUT && text.length <= LONGEST_INPUT ? text : null;
}

export function isPlaceID(text: string): boolean {
  return PLACE_ID.test(text);
}

/** A field's word for one search, from its first letters to the place that is picked. */
export function isAddressSession(text: string): boolean {
  return SESSION.test(text);
}

/** Null for an answer that can't be read. */
export function addressSuggestions({ suggestions }: JSONObject): readonly AddressSuggestion[] | null {
  const rows = objectArray(suggestions);
  if (!rows) return null;
  const read = new Map<string, AddressSuggestion>();
  for (const row of rows) {
    const [placeID, main, secondary] = [JSONValue.string(row.placeId) ?? "", line(row.main), line(row.secondary)];
    if (isPlaceID(placeID) && main && secondary !== null && !read.has(placeID)) {
      read.set(placeID, { placeID, main, secondary });
    }
  }
  return [...read.values()].slice(0, MOST_SUGGESTIONS);
}

/** Null unless all of it can be read, and says something. */
export function placeAddress({ address }: JSONObject): PickedPlace | null {
  const json = objectValue(address);
  const lines = PLACE_LINES.map(key => [key, line(json?.[key])] as const);
  const isReadable = lines.every(([, text]) => text !== null) && lines.some(([, text]) => text !== "");
  return isReadable ? (Object.fromEntries(lines) as PickedPlace) : null;
}

function line(value: unknown): string | null {
  const text = JSONValue.string(value ?? "");
  return text === null || text.length > LONGEST_LINE || /\p{Cc}/u.test(text) ? null : trim(text);
}
