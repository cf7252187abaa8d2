import { isSameStep, KnownCheckouts } from "./knownCheckouts";
import type { RegisterCheckout } from "./registerCheckout";

/**
 * Message in a quote's checkout section. `kind` is the action that failed, or "takenOff" if the checkout was cancelled
 * elsewhere.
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
