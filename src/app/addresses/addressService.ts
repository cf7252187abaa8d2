import { suggestedAddresses, suggestedPlace } from "../../core/addresses/addressRequests";
import type { AddressSuggestion, PickedPlace } from "../../core/addresses/place";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";

const REPLACED = "The Plandrel sign-in changed.";

/** Suggestions for streets. They only help while one types, so nobody is told when there are none. */
export class AddressService {
  /** The service has no map to ask, and won't be asked again. */
  isOff = false;
  private asked = new AbortController();

  constructor(private readonly payments: PlandrelPaymentModel) {}

  /** A new text takes the place of the one before, which nobody waits for any longer. */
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

  /** Null for a place that can't be found out. */
  place(placeID: string, session: string): Promise<PickedPlace | null> {
    const ask = (client: PlandrelClient) => suggestedPlace(client, placeID, session);
    return this.payments.throughPlandrel(ask, REPLACED).catch(() => null);
  }
}
