import { Format } from "../values/format";
import type { RegisterCheckout } from "./registerCheckout";

/** What there is to say of a quote's latest checkout, also once that was cancelled and has no card any more. */
export function checkoutFacts(latest: RegisterCheckout | null): readonly string[] {
  if (!latest) return [];
  const { state, stateTitle, charge, currency, payment, problem } = latest;
  const paid = payment && `Paid, ${Format.price(payment.amount, currency)} on Square Register`;
  const step = payment ? stateTitle : `${stateTitle}: ${Format.price(charge, currency)}`;
  // The payment says already that the sale is being recorded.
  return [paid, state === "recording" ? null : step, problem].filter(fact => fact !== null);
}
