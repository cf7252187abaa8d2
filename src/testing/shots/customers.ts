import { directoryShots, recordShots, toEnd } from "../pages/records/recordShots";
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { quoteCustomerShowing } from "../states/recordStates";

export const SHOTS: readonly Shot[] = [
  ...recordShots("customers", "construction"),
  ...directoryShots("customers"),
  { name: "customers-of-quote", state: quoteCustomerShowing, viewport: NORMAL },
  { name: "customers-of-quote-small", state: quoteCustomerShowing, viewport: SMALLEST, prepare: toEnd },
];
