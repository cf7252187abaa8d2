import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import type { JSONObject } from "../values/json";
import {
  type AddressSuggestion,
  addressInput,
  addressSuggestions,
  isAddressSession,
  isPlaceID,
  type PickedPlace,
  placeAddress,
} from "./place";

const TIMEOUT = 10_000;

/** Asks the service for addresses that match a partly typed street. */
export async function suggestedAddresses(
  client: PlandrelClient,
  street: string,
  session: string,
  signal?: AbortSignal,
): Promise<readonly AddressSuggestion[]> {
  const input = addressInput(street);
  if (!input || !isAddressSession(session)) throw TessanError.message("Type 3 to 200 characters of the address.");
  const suggestions = addressSuggestions(await ask(client, { input, session }, signal));
  return suggestions ?? unreadable("address suggestions");
}

/**
 * Asks the service for the full address of a suggestion. This is the last request of a search, so the next search needs
 * a new `session` ID.
 */
export async function suggestedPlace(
  client: PlandrelClient,
  placeID: string,
  session: string,
  signal?: AbortSignal,
): Promise<PickedPlace> {
  if (!isPlaceID(placeID) || !isAddressSession(session)) {
    throw TessanError.message("That isn't a place from the suggestions.");
  }
  return placeAddress(await ask(client, { placeId: placeID, session }, signal)) ?? unreadable("an address");
}

function ask(client: PlandrelClient, body: JSONObject, signal?: AbortSignal): Promise<JSONObject> {
  const path = "/api/tessan/address";
  const request = { method: "POST", path, scope: "address", body, timeout: TIMEOUT, onlyAsks: true } as const;
  return client.send(request, signal);
}

function unreadable(what: string): never {
  throw new PlandrelError("unavailable", `The Plandrel returned ${what} Tessan could not read.`);
}
