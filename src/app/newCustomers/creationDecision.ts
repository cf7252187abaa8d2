import type { CRMMatch } from "../../core/newCustomers/crmConversion";
import { TessanError } from "../../core/values/errors";

/** User's decision about how to continue, after a new customer couldn't be created. */
export type CreationDecision =
  /** Use the customer whom the CRM already has. */
  | { readonly kind: "match"; readonly match: CRMMatch }
  /** Choose an existing customer instead. The customer list is searched for `name`, by default the name in the form. */
  | { readonly kind: "customers"; readonly name?: string }
  /** The user accepts that the quote in Zoho Books isn't linked to its CRM deal. */
  | { readonly kind: "unlinked" }
  /** The user looks for the unconfirmed record in Zoho, then tells the app whether it exists. */
  | { readonly kind: "answer" }
  /** Search again for a record that the user has seen in Zoho, but the app hasn't found. */
  | { readonly kind: "seen" };

/** Thrown if a new customer can't be created until the user has decided or corrected something. */
export class NeedsPerson extends TessanError {
  override name = "NeedsPerson";

  constructor(
    text: string,
    /**
     * Decision that the app offers as a button. Null if the user only has to press Create again, for example after
     * correcting the email.
     */
    readonly way: CreationDecision | null,
  ) {
    super("message", text);
  }
}
