import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { splitWhitespace, trim } from "../values/text";

const [SHORTEST_INPUT, LONGEST_INPUT] = [3, 200];
const MOST_SUGGESTIONS = 5;
const LONGEST_LINE = 500;
const PLACE_ID = /^[\w-]{10,400}$/;
const SESSION = /^[\w-]{8,36}$/;

/** Suggested address for a partly typed street. */
export interface AddressSuggestion {
  readonly placeID: string;
  /** House number and street. */
  readonly main: string;
  /** City, state and country. */
  readonly secondary: string;
}

/** Ordered as on an envelope. `address` is the street, and `street2` the unit or suite. */
export const PLACE_LINES = ["address", "street2", "city", "state", "zip", "country"] as const;

/** Full address that the user picked from the suggestions for a street. Unknown parts are empty. */
export type PickedPlace = { readonly [Line in (typeof PLACE_LINES)[number]]: string };

/** Removes extra spaces from a typed street, to search for its address. Null if its length or characters are invalid. */
export function addressInput(street: string): string | null {
  const text = splitWhitespace(street).join(" ");
  const isPlain = !/[^\P{Cc}\t\n\r]/u.test(street);
  return isPlain && text.length >= SHORTEST_INPUT && text.length <= LONGEST_INPUT ? text : null;
}

export function isPlaceID(text: string): boolean {
  return PLACE_ID.test(text);
}

/**
 * True if the text is a valid session ID. The requests of one search share an ID, from the first letters to the picked
 * address.
 */
export function isAddressSession(text: string): boolean {
  return SESSION.test(text);
}

/** Reads the suggestions from the service's response. Null if the response is malformed. */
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

/** Reads a full address from the service's response. Null if the response is malformed or the address is empty. */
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
