import type { AppModel } from "../../app/appModel";
import type { AddressPart } from "../../core/addresses/addressesView";
import { uuid } from "../../core/values/text";
import { addressRequests } from "../../main/addresses/addressRequests";

/** Types a street, and gives what picks the first one that is suggested for it. */
export async function suggestedStreet(app: AppModel, typed: string) {
  const { addressSuggestions, pickStreet } = addressRequests(app);
  const session = uuid();
  const [first] = (await addressSuggestions(typed, session)) ?? [];
  return (part: AddressPart, quoteID: string | null = null) => pickStreet(quoteID, part, first, session);
}
