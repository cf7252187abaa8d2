import { PlandrelError } from "../plandrel/plandrelError";
import { isTrue } from "../shop/shopRecord";
import { type JSONObject, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type RegisterCheckout, registerCheckout } from "./registerCheckout";

const STATES = ["none", "preparing", "ready", "failed"] as const;

/** What became of a Start, by the operation key that it was sent with. */
export interface CheckoutStart {
  readonly operationKey: string;
  /**
   * - `none`: the service never got it.
   * - `ready`: it has led to the checkout, be it a new one or the one that the quote had.
   * - `unknown`: a state that the service has learnt since.
   */
  readonly state: (typeof STATES)[number] | "unknown";
  readonly checkout: RegisterCheckout | null;
  readonly error: StartError | null;
}

interface StartError {
  readonly message: string;
  readonly code: string;
  /** The same key may be tried again. */
  readonly retryable: boolean;
}

/** Null from a service that doesn't keep operation keys. */
export function checkoutStart(value: unknown): CheckoutStart | null {
  if (value === null || value === undefined) return null;
  const row = objectValue(value);
  if (!row) {
    throw new PlandrelError("unavailable", "The Plandrel's answer about this Checkout couldn't be read. Try again.");
  }
  const [state, checkout] = [fieldText(row.state), objectValue(row.checkout)];
  return {
    operationKey: fieldText(row.operationKey),
    state: STATES.find(each => each === state) ?? "unknown",
    checkout: checkout && registerCheckout(checkout),
    error: startError(objectValue(row.error)),
  };
}

function startError(row: JSONObject | null): StartError | null {
  return row && { message: fieldText(row.message), code: fieldText(row.code), retryable: isTrue(row.retryable) };
}
