import type { CRMMatch } from "../../core/newCustomers/crmConversion";
import { TessanError } from "../../core/values/errors";

/** What a person can decide where it doesn't go on by itself. */
export type WayOut =
  /** It is somebody whom the CRM has already. */
  | { readonly kind: "match"; readonly match: CRMMatch }
  /** It is somebody who is in Customers, maybe by another name than was typed. */
  | { readonly kind: "customers"; readonly name?: string }
  /** The quote stays without its deal. */
  | { readonly kind: "unlinked" }
  /** They have looked in Zoho, and say what has become of the step in doubt. */
  | { readonly kind: "answer" }
  /** They have seen there what the app doesn't find. */
  | { readonly kind: "seen" };

/** Zoho has answered, and a person has to know of it before it goes on. The sentence says what is there, and the way out. */
export class NeedsPerson extends TessanError {
  override name = "NeedsPerson";

  constructor(
    text: string,
    /** Null where the next press does go on. */
    readonly way: WayOut | null,
  ) {
    super("message", text);
  }
}
