import type { PaymentEditIntents } from "../../core/records/payments/paymentSheetView";
import { send as sendToPanel } from "../panel/send";

/** The panel's `send`, which doesn't list these intents yet. */
export const send = sendToPanel as unknown as <Name extends keyof PaymentEditIntents>(
  name: Name,
  ...args: Parameters<PaymentEditIntents[Name]>
) => void;
