import { Format } from "../values/format";
import type { RegisterCheckout } from "./registerCheckout";

/**
 * Short sentences about a quote's latest checkout, for screen readers. Includes a cancelled checkout, which isn't
 * visible on the screen.
 */
export function checkoutFacts(latest: RegisterCheckout | null): readonly string[] {
  if (!latest) return [];
  const { state, stateTitle, charge, currency, payment, problem } = latest;
  const paid = payment && `Paid, ${Format.price(payment.amount, currency)} on Square Register`;
  const step = payment ? stateTitle : `${stateTitle}: ${Format.price(charge, currency)}`;
  // The payment already implies that the sale is being recorded.
  return [paid, state === "recording" ? null : step, problem].filter(fact => fact !== null);
}
