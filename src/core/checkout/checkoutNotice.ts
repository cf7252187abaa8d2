import { isSameStep, KnownCheckouts } from "./knownCheckouts";
import type { RegisterCheckout } from "./registerCheckout";

/**
 * What the person is told under a quote's checkout.
 * - `read`, `start`: the quote couldn't be read, or a Start failed or was refused.
 * - `takenOff`: somebody else has taken the quote off Square Register.
 * - `change`: Check payment or Cancel failed, on the checkout as it was then.
 */
export type CheckoutNotice = { readonly text: string } & (
  | { readonly kind: "read" | "start" | "takenOff" }
  | { readonly kind: "change"; readonly checkout: RegisterCheckout }
);

/** False once the service has answered what the notice is about. It is then to be dropped, lest it come back. */
export function noticeStands(notice: CheckoutNotice, known: KnownCheckouts, quoteID: string): boolean {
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
