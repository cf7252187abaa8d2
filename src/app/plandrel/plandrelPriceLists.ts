import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import type { BooksPriceList } from "../../core/quote/books/booksRecords";
import {
  type PricedLine,
  plandrelPriceListRates,
  plandrelPriceLists,
} from "../../core/quote/plandrel/plandrelPriceLists";
import type { Decimal } from "../../core/values/decimal";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

const REPLACED = "The Plandrel sign-in changed while the price list loaded. Choose the price list again.";

/**
 * Loads price lists from the company's service, which uses the same prices when it reviews a quote. If a method returns
 * null, load them from Books instead.
 */
export class PlandrelPriceLists {
  constructor(private readonly payments: PlandrelPaymentModel) {}

  all(organizationID: string, signal: AbortSignal): Promise<readonly BooksPriceList[] | null> {
    return this.ifOffered(client => plandrelPriceLists(client, organizationID, signal));
  }

  /** Prices of the `lines`, in the same order. Null for a line that isn't in the price list. */
  rates(
    organizationID: string,
    priceListID: string,
    lines: readonly PricedLine[],
    signal: AbortSignal,
  ): Promise<readonly (Decimal | null)[] | null> {
    return this.ifOffered(client => plandrelPriceListRates(client, organizationID, priceListID, lines, signal));
  }

  private async ifOffered<Answer>(ask: (client: PlandrelClient) => Promise<Answer>): Promise<Answer | null> {
    try {
      return await this.payments.throughPlandrel(ask, REPLACED);
    } catch (error) {
      if (error instanceof PlandrelError && error.kind === "unsupported") return null;
      throw error;
    }
  }
}
