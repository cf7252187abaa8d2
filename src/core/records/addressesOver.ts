import { PLACE_LINES } from "../addresses/place";
import type { AddressFields } from "./addressFields";
import { type Retyped, typedOver } from "./typedOver";
import { changedText } from "./typedText";

interface Addresses {
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
}

/** What somebody typed, over the addresses that a record has now. */
export function addressesOver({ typed, before, now }: Retyped<Addresses>): Addresses {
  const part = (name: keyof Addresses) => addressOver({ typed: typed[name], before: before[name], now: now[name] });
  return { billing: part("billing"), shipping: part("shipping") };
}

/** The street of one person with the town of another would lead nowhere, so it is the whole place that somebody typed. */
function addressOver({ typed, before, now }: Retyped<AddressFields>): AddressFields {
  const over = typedOver({ typed, before, now });
  const isElsewhere = (address: AddressFields) => PLACE_LINES.some(line => changedText(address[line], before[line]));
  if (!isElsewhere(typed) || !isElsewhere(now)) return over;
  return { ...over, ...Object.fromEntries(PLACE_LINES.map(line => [line, typed[line]])) };
}
