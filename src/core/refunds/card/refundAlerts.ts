/*
 * Collects the warnings that staff see about a refund's payments and about its missing records in
 * Books. A payment can bring several warnings at once, and they keep a fixed order: status,
 * unknown status, unconfirmed refunds, then missing records. Texts that name Square are written
 * for it and pass through one function that puts in the refund's own provider.
 */
import type { Refund } from "../record/refund";
import { providerName } from "../record/refundProvider";
import { RefundTender } from "../record/refundTender";

/** Warnings for payment statuses in which Square's records don't match the refund. */
const STATUS_ALERTS: ReadonlyMap<string, string> = new Map([
  [
    "UNCONFIRMED",
    "Square shows a refund on this payment that Tessan's request can't be proved to have made, so nothing more is sent for it. Don't refund it again in Square: it is settled in review.",
  ],
  [
    "AMOUNT_MISMATCH",
    "Square refunded another amount than was asked. Nothing is recorded in Books from it and nothing more is sent: don't refund it again. It is settled in review.",
  ],
  [
    "UNRECORDED",
    "Handed back, but Square refused to record it: don't hand it back again. It is recorded in Books; Square's record is settled in review.",
  ],
]);
const NOT_IN_BOOKS =
  "Zoho Books doesn't hold this Square refund yet, so its Square payout is held until someone records it.";

/**
 * Each condition adds one text or nothing, so a payment without trouble gives an empty list. A
 * status without an entry in the map isn't necessarily unknown: hasKnownStatus decides that
 * separately.
 */
export function tenderAlerts(refund: Refund, tender: RefundTender): readonly string[] {
  const { status, candidates, isOutOfBooks } = tender;
  const alert = STATUS_ALERTS.get(status);
  return [
    ...(alert ? [said(refund, alert)] : []),
    ...(RefundTender.hasKnownStatus(tender)
      ? []
      : [
          `Tessan doesn't know this payment's state (${status}): don't refund or hand back anything for it. Follow it in the Plandrel, or update Tessan.`,
        ]),
    ...(candidates.length > 0 ? [said(refund, candidatesAlert(candidates))] : []),
    ...(isOutOfBooks ? [said(refund, NOT_IN_BOOKS)] : []),
  ];
}

/** Warning about Square refunds that are missing in Zoho Books. Null if none are. */
export function booksAlert(refund: Refund): string | null {
  // The count picks the wording: one pending refund gets a singular sentence without a number,
  // while two give "doesn't hold 2 of this refund's Square refunds".
  const { length } = refund.booksPending;
  if (length === 0) return null;
  return said(
    refund,
    length === 1
      ? "Zoho Books doesn't hold one of this refund's Square refunds yet, so Square holds its payout. Someone in the override group records it in Books, or says how Books holds it, in the Plandrel."
      : `Zoho Books doesn't hold ${length} of this refund's Square refunds yet, so Square holds their payouts. Someone in the override group records them in Books, or says how Books holds them, in the Plandrel.`,
  );
}

/**
 * Lists the IDs so that staff can find the refunds. With "s1" and "s2" the text says "refunds" and
 * "them", and shows "(s1, s2)".
 */
function candidatesAlert(ids: readonly string[]): string {
  const [refunds, them] = ids.length === 1 ? ["a refund", "it"] : ["refunds", "them"];
  return `Square has ${refunds} on this payment that may be this refund's but can't be confirmed (${ids.join(", ")}): don't count ${them} as refunded or refund again. It is settled in review.`;
}

/** Replaces "Square" in the text by "Shopify" if the refund goes through Shopify. */
function said({ provider }: Refund, text: string): string {
  // Every "Square" in the text is replaced, so a new warning that goes through here must use that
  // word only for the provider.
  return text.replaceAll("Square", providerName(provider));
}
