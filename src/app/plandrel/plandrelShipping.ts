/*
 * Sends a destination to the company's service under the current sign-in and returns its estimate.
 * A sign-in that changes meanwhile is reported with its own sentence.
 */
import { plandrelShipping } from "../../core/quote/shipping/plandrelShipping";
import type { ShippingEstimate } from "../../core/quote/shipping/shippingEstimate";
import { TessanError } from "../../core/values/errors";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

const SIGNED_OUT = "Sign in to Quorvel in Settings → Plandrel to work out shipping by the mile.";
const REPLACED = "The Plandrel sign-in changed while shipping was worked out. Calculate again.";

/** Calculates the shipping charge by distance. The service knows the warehouse and the rate per mile. */
export class PlandrelShipping {
  constructor(private readonly payments: PlandrelPaymentModel) {}

  /**
   * `estimateShipping` doesn't read this.
   */
  get isAvailable(): boolean {
    return this.payments.isConnected && !this.payments.isDemo;
  }

  async estimateShipping(destination: string, signal: AbortSignal): Promise<ShippingEstimate> {
    const { payments } = this;
    const estimate = await payments.throughPlandrel(client => plandrelShipping(client, destination, signal), REPLACED);
    // Null can't be passed on as with price lists, because there is no other source to load from,
    // so it becomes an error.
    if (!estimate) throw TessanError.message(SIGNED_OUT);
    return estimate;
  }
}
