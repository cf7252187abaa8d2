import { PLACE_LINES } from "../addresses/place";
import type { AddressFields } from "./addressFields";
import { type MergeInput, typedOver } from "./typedOver";
import { changedText } from "./typedText";

interface Addresses {
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
}

/** Merges the addresses that the user typed with changes saved by colleagues meanwhile. */
export function addressesOver({ typed, before, now }: MergeInput<Addresses>): Addresses {
  const part = (name: keyof Addresses) => addressOver({ typed: typed[name], before: before[name], now: now[name] });
  return { billing: part("billing"), shipping: part("shipping") };
}

/** Merges the user's and a colleague's changes of an address. Never mixes one person's street with another's city. */
function addressOver({ typed, before, now }: MergeInput<AddressFields>): AddressFields {
  const over = typedOver({ typed, before, now });
  const isElsewhere = (address: AddressFields) => PLACE_LINES.some(line => changedText(address[line], before[line]));
  if (!isElsewhere(typed) || !isElsewhere(now)) return over;
  return { ...over, ...Object.fromEntries(PLACE_LINES.map(line => [line, typed[line]])) };
}
