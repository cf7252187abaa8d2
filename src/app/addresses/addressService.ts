import { suggestedAddresses, suggestedPlace } from "../../core/addresses/addressRequests";
import type { AddressSuggestion, PickedPlace } from "../../core/addresses/place";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";

const REPLACED = "The Plandrel sign-in changed.";

/** Street suggestions from the service. Errors aren't shown, because the user can type the address without suggestions. */
export class AddressService {
  /** True once the service has answered that it has no map provider. No more suggestions are requested. */
  isOff = false;
  private asked = new AbortController();

  constructor(private readonly payments: PlandrelPaymentModel) {}

  /** Cancels the previous request. Returns an empty list on errors. */
  async suggest(street: string, session: string): Promise<readonly AddressSuggestion[]> {
    this.asked.abort();
    this.asked = new AbortController();
    const { signal } = this.asked;
    if (this.isOff) return [];
    const ask = (client: PlandrelClient) => suggestedAddresses(client, street, session, signal);
    return this.payments.throughPlandrel(ask, REPLACED).then(
      suggestions => suggestions ?? [],
      error => {
        this.isOff ||= error instanceof PlandrelError && error.code === "not_configured";
        return [];
      },
    );
  }

  /** Returns null if the address of the place can't be read. */
  place(placeID: string, session: string): Promise<PickedPlace | null> {
    const ask = (client: PlandrelClient) => suggestedPlace(client, placeID, session);
    return this.payments.throughPlandrel(ask, REPLACED).catch(() => null);
  }
}
