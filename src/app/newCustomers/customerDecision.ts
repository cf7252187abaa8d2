import type { CRMMatch } from "../../core/newCustomers/crmConversion";
import { TessanError } from "../../core/values/errors";

/** Decisions that let the user continue after an attempt to create a new customer has stopped. */
export type CustomerDecision =
  /** Use the customer whom the CRM already has. */
  | { readonly kind: "match"; readonly match: CRMMatch }
  /** Choose the customer from the customer list. `name` is searched there, and may differ from the typed name. */
  | { readonly kind: "customers"; readonly name?: string }
  /** Keep the quote without a link to its deal. */
  | { readonly kind: "unlinked" }
  /** Tell whether Zoho has the record of the unconfirmed step. */
  | { readonly kind: "answer" }
  /** Continue with a record that the user has seen in Zoho, although the app doesn't find it. */
  | { readonly kind: "seen" };

/** Thrown if the user has to decide how a new customer's creation continues. The message tells what Zoho has. */
export class NeedsPerson extends TessanError {
  override name = "NeedsPerson";

  constructor(
    text: string,
    /** Null if pressing Create again is enough. */
    readonly way: CustomerDecision | null,
  ) {
    super("message", text);
  }
}
