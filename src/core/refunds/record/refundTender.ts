import { fieldAmount } from "../../paymentLinks/paymentLink";
import { isTrue } from "../../shop/shopRecord";
import type { Decimal } from "../../values/decimal";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { prefixFittingUTF16 } from "../../values/text";
import { fieldText } from "../../zoho/fields";
import { fieldTexts, fieldWord } from "./refundFields";

const KIND_TITLES = {
  card: "Card",
  gift_card: "Gift card",
  cash: "Cash",
  external: "Other tender",
  unknown: "Payment",
};
/** `provider` is Square's or Shopify's name. */
const STATUS_TITLES = {
  "": () => "Planned",
  PLANNED: () => "Planned",
  MANUAL: () => "Reimburse by hand",
  PENDING: provider => `Pending in ${provider}`,
  COMPLETED: () => "Refunded",
  FAILED: () => "Failed",
  REJECTED: () => "Failed",
  UNCONFIRMED: provider => `Not confirmed in ${provider}`,
  UNRECORDED: provider => `Not recorded in ${provider}`,
  AMOUNT_MISMATCH: provider => `${provider} refunded another amount`,
} satisfies { readonly [status: string]: (provider: string) => string };
/** With these the provider's records and the refund don't agree. */
const IN_DOUBT = ["UNCONFIRMED", "AMOUNT_MISMATCH", "UNRECORDED"];
const LONGEST_DEVICE = 80;

/** `unknown` is a kind that the service has learnt since. */
export type TenderKind = keyof typeof KIND_TITLES;
type TenderStatus = keyof typeof STATUS_TITLES;

/** One payment of the sale, and what of it goes back to the customer. */
export interface RefundTender {
  readonly paymentID: string;
  readonly kind: TenderKind;
  readonly amount: Decimal;
  /** The service's word for how far it is, which may be one that it has learnt since. */
  readonly status: string;
  /** Staff hand it back across the counter. */
  readonly handoff: boolean;
  /** The payment is too old to be refunded, so that somebody reimburses the customer. */
  readonly manual: boolean;
  /** The customer has it, by the word of staff. */
  readonly confirmed: boolean;
  /** The service tells all devices who is handing it back. */
  readonly isShared: boolean;
  readonly claim: HandBackClaim | null;
  /** The provider's refund has yet to be recorded in Books. */
  readonly isOutOfBooks: boolean;
  /** What was paid some other way, as staff said when they closed the refund in review. */
  readonly repaid: Decimal | null;
  /** Refunds of the provider's that may be this one. Nobody can tell. */
  readonly candidates: readonly string[];
}

/** One attempt at handing a payment's cash back. While it lasts, no other device may. */
export interface HandBackClaim {
  /** `unknown` is a state that the service has learnt since. */
  readonly state: "claimed" | "confirmed" | "unknown";
  /** Names the attempt. */
  readonly operationKey: string;
  readonly byName: string;
  readonly byEmail: string;
  readonly device: string;
  /** It is that of the person who is signed in. */
  readonly mine: boolean;
  readonly claimedAt: string;
}

export const RefundTender = {
  kindTitle: (kind: TenderKind): string => KIND_TITLES[kind],

  /** Inside a sentence. */
  kindText: (kind: TenderKind): string => KIND_TITLES[kind].toLowerCase(),

  /** Staff hand it back across the counter, and say so here. */
  isCash: ({ handoff, manual }: RefundTender): boolean => handoff && !manual,

  /** The customer may have got the money some other way, such as at the register. */
  isInDoubt: ({ status, candidates }: RefundTender): boolean => IN_DOUBT.includes(status) || candidates.length > 0,

  isKind: (value: string): value is TenderKind => Object.hasOwn(KIND_TITLES, value) && value !== "unknown",

  statusTitle: ({ status }: RefundTender, provider: string): string =>
    isStatus(status) ? STATUS_TITLES[status](provider) : `Unknown state (${status})`,

  isUnderstood: ({ kind, status }: RefundTender): boolean => kind !== "unknown" && isStatus(status),

  hasKnownStatus: ({ status }: RefundTender): boolean => isStatus(status),
};

/** The name of a device as the service keeps it. */
export function deviceName(name: unknown): string {
  return prefixFittingUTF16(fieldText(name), LONGEST_DEVICE);
}

/** `booksPending` are the payments whose refunds aren't in Books. Null when nobody can tell who hands the cash back. */
export function refundTender(row: JSONObject, booksPending: readonly string[]): RefundTender | null {
  const isShared = row.handback !== undefined;
  const claim = handBackClaim(row.handback);
  if (isShared && row.handback !== null && !claim) return null;
  const [paymentID, kind, repaid] = [fieldText(row.paymentId), fieldWord(row.kind), JSONValue.number(row.repaid)];
  return {
    paymentID,
    kind: RefundTender.isKind(kind) ? kind : "unknown",
    amount: fieldAmount(row.amount),
    status: fieldWord(row.status),
    handoff: isTrue(row.handoff),
    manual: isTrue(row.manual),
    confirmed: isTrue(row.confirmed) || claim?.state === "confirmed",
    isShared,
    claim,
    isOutOfBooks: row.books === "unrecorded" || booksPending.includes(paymentID),
    repaid: repaid?.isNegative() ? null : repaid,
    candidates: fieldTexts(row.candidates),
  };
}

/** Null for what is no claim. */
export function handBackClaim(value: unknown): HandBackClaim | null {
  const row = objectValue(value);
  if (!row) return null;
  const state = fieldText(row.state);
  return {
    state: state === "claimed" || state === "confirmed" ? state : "unknown",
    operationKey: fieldText(row.operationKey),
    byName: fieldText(row.byName),
    byEmail: fieldText(row.byEmail),
    device: deviceName(row.device),
    mine: isTrue(row.mine),
    claimedAt: fieldText(row.claimedAt),
  };
}

function isStatus(status: string): status is TenderStatus {
  return Object.hasOwn(STATUS_TITLES, status);
}
