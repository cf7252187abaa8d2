import { PlandrelError } from "../plandrel/plandrelError";
import { isTrue } from "../shop/shopRecord";
import { type JSONObject, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type RegisterCheckout, registerCheckout } from "./registerCheckout";

const STATES = ["none", "preparing", "ready", "failed"] as const;

/** Outcome of a request to start a checkout. The service stores it under the request's operation key. */
export interface CheckoutStart {
  readonly operationKey: string;
  /**
   * State of the request. "none" if the service never received it, "unknown" if this version of the app doesn't know
   * the state.
   */
  readonly state: (typeof STATES)[number] | "unknown";
  readonly checkout: RegisterCheckout | null;
  readonly error: StartError | null;
}

interface StartError {
  readonly message: string;
  readonly code: string;
  /** True if the request can be repeated with the same operation key. */
  readonly retryable: boolean;
}

/** Reads the outcome of a request to start a checkout from a response. Null if the service doesn't store such outcomes. */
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
