/*
 * Answers a window's two address requests: suggestions for a typed street, and the choice of one
 * of them. Arguments arrive unchecked, so they are tested before they reach the model, and a wrong
 * one gives an empty list or false instead of an error. A choice goes to the address picks that
 * `picksInSight` finds for the quote ID.
 */
import type { AddressPicks } from "../../app/addresses/addressPicks";
import type { AppModel } from "../../app/appModel";
import type { AddressPart, AddressRequests } from "../../core/addresses/addressesView";
import { type AddressSuggestion, isPlaceID } from "../../core/addresses/place";
import type { RequestTable } from "../../core/bridge/intents";
import { isOneOf } from "../../core/values/equal";
import { isObject } from "../../core/values/json";

const PARTS = ["billing", "shipping"] as const;
const LONGEST_STREET = 500;

export function addressRequests(app: AppModel): RequestTable<AddressRequests> {
  const { addresses } = app;
  return {
    addressSuggestions: async (street, session) => {
      if (typeof street !== "string" || typeof session !== "string") return [];
      const suggestions = await addresses.suggest(street, session);
      // Read after the wait, because this very request can find out that the service has no map.
      // Null says so; an empty list only means no suggestions for this text.
      return addresses.isOff ? null : suggestions;
    },
    pickStreet: async (quoteID, part, picked, session) => {
      if (!isOneOf(PARTS, part) || !isSuggestion(picked) || typeof session !== "string") return false;
      return (await picksInSight(app, quoteID, part)?.pick(part, picked, session)) ?? false;
    },
  };
}

function picksInSight({ editors, salesOrders }: AppModel, quoteID: unknown, part: AddressPart): AddressPicks | null {
  const { record, customer } = editors.current;
  // With a null ID the open editor counts, and the record's is tried before the customer's.
  if (quoteID === null) return [record, customer].find(({ isOpen }) => isOpen)?.addresses ?? null;
  if (typeof quoteID !== "string" || !salesOrders.isInSight(quoteID)) return null;
  return salesOrders.reviews.fixes(quoteID)?.addresses[part] ?? null;
}

function isSuggestion(value: unknown): value is Pick<AddressSuggestion, "placeID" | "main"> {
  if (!isObject(value)) return false;
  const { placeID, main } = value;
  return typeof placeID === "string" && isPlaceID(placeID) && typeof main === "string" && main.length <= LONGEST_STREET;
}
