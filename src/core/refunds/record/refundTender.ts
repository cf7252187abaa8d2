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
/** Text for each payment status. `provider` is "Square" or "Shopify". */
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
/** Statuses of payments that Square or Shopify hasn't refunded. */
const UNSENT = ["FAILED", "REJECTED", "", "PLANNED", "MANUAL"];
/** Statuses in which the records of Square or Shopify don't match the refund. */
const IN_DOUBT = ["UNCONFIRMED", "AMOUNT_MISMATCH", "UNRECORDED"];
const LONGEST_DEVICE = 80;

/** `unknown` replaces any kind of payment that this version doesn't know. */
export type TenderKind = keyof typeof KIND_TITLES;
type TenderStatus = keyof typeof STATUS_TITLES;

/** A payment of the sale, and the part of it that is refunded. */
export interface RefundTender {
  readonly paymentID: string;
  readonly kind: TenderKind;
  readonly amount: Decimal;
  /** Status as named by the service, which may be unknown to this version. */
  readonly status: string;
  /** True if staff hand the money back in the store. */
  readonly handoff: boolean;
  /** True if the payment is too old to be refunded, so that staff reimburse the customer by hand. */
  readonly manual: boolean;
  /** True if staff have confirmed that the customer has the money. */
  readonly confirmed: boolean;
  /** True if the service tells all computers who is handing the cash back. */
  readonly isShared: boolean;
  readonly claim: HandBackClaim | null;
  /** True if the refund by Square or Shopify is still missing in Books. */
  readonly isOutOfBooks: boolean;
  /** Amount that the customer was repaid by other means, such as a check. Entered by staff when they closed the refund. */
  readonly repaid: Decimal | null;
  /** IDs of refunds in Square or Shopify that may have refunded this payment, though this isn't certain. */
  readonly candidates: readonly string[];
}

/** Reserves a payment's cash for one person and computer, so that nobody else hands it back to the customer too. */
export interface HandBackClaim {
  /** `unknown` replaces any state that this version doesn't know. */
  readonly state: "claimed" | "confirmed" | "unknown";
  /** ID of the attempt to hand the cash back. */
  readonly operationKey: string;
  readonly byName: string;
  readonly byEmail: string;
  readonly device: string;
  /** True if the signed-in user, and not a colleague, hands this cash back to the customer. */
  readonly mine: boolean;
  readonly claimedAt: string;
}

export const RefundTender = {
  kindTitle: (kind: TenderKind): string => KIND_TITLES[kind],

  /** Lowercase name of the kind of payment, for use inside a sentence. */
  kindText: (kind: TenderKind): string => KIND_TITLES[kind].toLowerCase(),

  /** True if staff hand the money back in the store and confirm it in the app. */
  isCash: ({ handoff, manual }: RefundTender): boolean => handoff && !manual,

  /** True if the customer may already have the money, for example through another refund in Square. */
  isInDoubt: ({ status, candidates }: RefundTender): boolean => IN_DOUBT.includes(status) || candidates.length > 0,

  /** True if the customer doesn't have the money yet, unless staff have repaid it by other means. */
  isOwed: ({ status, confirmed }: RefundTender): boolean => !confirmed && UNSENT.includes(status),

  isKind: (value: string): value is TenderKind => Object.hasOwn(KIND_TITLES, value) && value !== "unknown",

  statusTitle: ({ status }: RefundTender, provider: string): string =>
    isStatus(status) ? STATUS_TITLES[status](provider) : `Unknown state (${status})`,

  isUnderstood: ({ kind, status }: RefundTender): boolean => kind !== "unknown" && isStatus(status),

  hasKnownStatus: ({ status }: RefundTender): boolean => isStatus(status),
};

/** Name of a computer, cut to the length that the service stores. */
export function deviceName(name: unknown): string {
  return prefixFittingUTF16(fieldText(name), LONGEST_DEVICE);
}

/**
 * Parses a payment of a refund. Null if the data about handing cash back is invalid. `booksPending`: IDs of payments
 * whose refund Books lacks.
 */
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

/** Parses who hands the refunded cash back to the customer. Null if nobody does. */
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
