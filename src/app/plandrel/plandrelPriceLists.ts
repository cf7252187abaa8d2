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
 * Price lists from the service, so that prices match its review of the quote. Null if the service can't be asked:
 * callers then read Books directly.
 */
export class PlandrelPriceLists {
  constructor(private readonly payments: PlandrelPaymentModel) {}

  all(organizationID: string, signal: AbortSignal): Promise<readonly BooksPriceList[] | null> {
    return this.ifOffered(client => plandrelPriceLists(client, organizationID, signal));
  }

  /** Rates in the order of `lines`, with null for a line that the price list doesn't contain. */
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
