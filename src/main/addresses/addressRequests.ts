import type { AddressService } from "../../app/addresses/addressService";
import type { AddressRequests } from "../../core/addresses/addressesView";
import type { RequestTable } from "../../core/bridge/intents";

export function addressRequests(addresses: AddressService): RequestTable<AddressRequests> {
  return {
    addressSuggestions: async (street, session) => {
      if (typeof street !== "string" || typeof session !== "string") return [];
      const suggestions = await addresses.suggest(street, session);
      return addresses.isOff ? null : suggestions;
    },
    addressPlace: (placeID, session) =>
      typeof placeID === "string" && typeof session === "string" ? addresses.place(placeID, session) : null,
  };
}
