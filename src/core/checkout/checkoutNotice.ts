import { isSameStep, KnownCheckouts } from "./knownCheckouts";
import type { RegisterCheckout } from "./registerCheckout";

/**
 * Message in a quote's checkout section. `kind` is the action that failed: "read", "start", or "change" for checking
 * the payment or cancelling the checkout. "takenOff" is no failure: the checkout was cancelled, but not on this
 * computer.
 */
export type CheckoutNotice = { readonly text: string } & (
  | { readonly kind: "read" | "start" | "takenOff" }
  | { readonly kind: "change"; readonly checkout: RegisterCheckout }
);

/** False once a newer response has made the notice obsolete. Delete the notice then, or it could appear again later. */
export function isNoticeCurrent(notice: CheckoutNotice, known: KnownCheckouts, quoteID: string): boolean {
  switch (notice.kind) {
    case "read":
      return KnownCheckouts.isUncertain(known, quoteID);
    case "start":
    case "takenOff":
      return KnownCheckouts.sale(known, quoteID) === null;
    case "change":
      return isSameStep(notice.checkout, KnownCheckouts.latest(known, quoteID));
  }
}
