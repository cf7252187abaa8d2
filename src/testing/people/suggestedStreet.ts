import type { AppModel } from "../../app/appModel";
import type { AddressPart } from "../../core/addresses/addressesView";
import { uuid } from "../../core/values/text";
import { addressRequests } from "../../main/addresses/addressRequests";

/** Types a street, and returns a function that picks the first suggestion. */
export async function suggestedStreet(app: AppModel, typed: string) {
  const { addressSuggestions, pickStreet } = addressRequests(app);
  const session = uuid();
  const [first] = (await addressSuggestions(typed, session)) ?? [];
  return (part: AddressPart, quoteID: string | null = null) => pickStreet(quoteID, part, first, session);
}
