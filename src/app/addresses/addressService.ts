import { suggestedAddresses, suggestedPlace } from "../../core/addresses/addressRequests";
import type { AddressSuggestion, PickedPlace } from "../../core/addresses/place";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";

const REPLACED = "The Plandrel sign-in changed.";

/**
 * Requests address suggestions from the company's service. Doesn't throw errors, because the user can also type the
 * whole address.
 */
export class AddressService {
  /** True if the service has no map provider. Suggestions are then no longer requested. */
  isOff = false;
  private asked = new AbortController();

  constructor(private readonly payments: PlandrelPaymentModel) {}

  /** Requests suggestions for a street, and cancels the previous request. Returns an empty list on errors. */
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

  /** Requests the full address of a picked suggestion. Returns null if it can't be read. */
  place(placeID: string, session: string): Promise<PickedPlace | null> {
    const ask = (client: PlandrelClient) => suggestedPlace(client, placeID, session);
    return this.payments.throughPlandrel(ask, REPLACED).catch(() => null);
  }
}
