import { isOneOf } from "../../values/equal";
import { type JSONObject, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { type SaleClaim, saleClaim } from "../claim/claimTarget";
import { fieldCurrency, fieldVersion, fieldWhole } from "../sale/squareFields";
import { ReviewAction } from "./reviewAction";

const KINDS = ["payment", "refund", "payout", "checkout"] as const;
const KIND = /^[\w-]{1,40}$/;
const ID = /^[\da-f-]{36}$/;

/**
 * Square payment, refund, payout or checkout that the service couldn't record in Books automatically. A user has to
 * review it.
 */
export interface ReviewItem {
  readonly id: string;
  /** "payment", "refund", "payout", "checkout", or a kind that this version doesn't know. */
  readonly kind: string;
  /** ID of the payment, refund, payout or checkout. */
  readonly subjectID: string;
  /** Code of the reason why staff must check this transaction by hand, such as "possible_duplicate". */
  readonly code: string;
  /** Sentence that tells the user why this transaction must be checked by hand. */
  readonly message: string;
  /** Time in ms since 1970, or 0 if unknown. */
  readonly createdAt: number;
  /** Time when the transaction was dealt with, in ms since 1970. Null if it still has to be checked. */
  readonly resolvedAt: number | null;
  readonly resolution: string | null;
  /** True if the service itself takes the transaction off the list, as soon as the problem is solved. */
  readonly clearsItself: boolean;
  readonly subject: ReviewSubject | null;
  readonly actions: readonly ReviewAction[];
  readonly version: string | null;
}

interface SubjectFacts {
  readonly amount: number;
  readonly currency: string;
  /** State as named by the service, such as "claiming" or "paid". */
  readonly state: string;
}

type ReviewSubject = SubjectFacts &
  (
    | {
        readonly kind: "payment";
        readonly receipt: string | null;
        /** Number of payments. More than 1 for a split sale. */
        readonly tenders: number;
        readonly claim: SaleClaim | null;
      }
    | { readonly kind: "refund" }
    | { readonly kind: "payout"; readonly arrivalDate: string | null }
    | { readonly kind: "checkout"; readonly number: string; readonly customerName: string }
  );

/**
 * What the user may do about Square transactions that need a check. `recover` is for sales that were only partly
 * recorded.
 */
export interface ReviewRights {
  readonly resolve: boolean;
  readonly recover: boolean;
}

export const ReviewItem = {
  isOpen: ({ resolvedAt }: ReviewItem): boolean => resolvedAt === null,

  /** True if the service has found payments in Zoho Books that may be this sale. */
  hasMatches: ({ code }: ReviewItem): boolean => code === "possible_duplicate",

  /** True if this version of the app knows the transaction's kind, such as "refund". */
  isKnownKind: ({ kind }: ReviewItem): boolean => isOneOf(KINDS, kind),

  /** Unfinished request to record the Square sale as a payment. Null if there is none. */
  runningClaim: ({ subject }: ReviewItem): SaleClaim | null =>
    subject?.kind === "payment" && subject.state === "claiming" ? subject.claim : null,

  allows: (item: ReviewItem, action: ReviewAction, rights: ReviewRights): boolean =>
    ReviewItem.isOpen(item) &&
    item.actions.includes(action) &&
    (ReviewAction.isRecovery(action) ? rights.recover : rights.resolve),
};

/** Reads a Square transaction that staff must check by hand. Null if its kind or an ID is missing or invalid. */
export function reviewItem(value: unknown): ReviewItem | null {
  const row = objectValue(value);
  const [id, kind, subjectID] = [fieldText(row?.id), fieldText(row?.kind), fieldText(row?.subjectId)];
  if (!row || !ID.test(id) || !kind || !subjectID) return null;
  return {
    id,
    kind: KIND.test(kind) ? kind : "other",
    subjectID,
    code: fieldText(row.code),
    message: fieldText(row.message),
    createdAt: fieldWhole(row.createdAt) ?? 0,
    resolvedAt: fieldWhole(row.resolvedAt),
    resolution: fieldText(row.resolution) || null,
    clearsItself: row.selfClearing === true,
    subject: reviewSubject(kind, objectValue(row.subject)),
    actions: offeredActions(kind, row.actions),
    version: fieldVersion(row.version),
  };
}

function offeredActions(kind: string, actions: unknown): readonly ReviewAction[] {
  if (!isOneOf(KINDS, kind) || !Array.isArray(actions)) return [];
  return actions.filter(ReviewAction.is).filter(action => kind !== "checkout" || action === "resolve");
}

/** Reads the details of a payment, refund, payout or checkout that staff must check. Null if they are missing or invalid. */
function reviewSubject(itemKind: string, row: JSONObject | null): ReviewSubject | null {
  if (!row || !isOneOf(KINDS, itemKind) || (itemKind === "checkout") !== (row.kind === "checkout")) return null;
  const facts = {
    amount: fieldWhole(row.amount) ?? 0,
    currency: fieldCurrency(row.currency),
    state: fieldText(row.state),
  };
  switch (row.kind) {
    case "payment": {
      const [receipt, tenders] = [fieldText(row.receipt) || null, fieldWhole(row.tenders) ?? 1];
      return { kind: "payment", ...facts, receipt, tenders, claim: saleClaim(row.claim) };
    }
    case "refund":
      return { kind: "refund", ...facts };
    case "payout":
      return { kind: "payout", ...facts, arrivalDate: fieldText(row.arrivalDate) || null };
    case "checkout": {
      const [number, customerName] = [fieldText(row.number), fieldText(row.customerName)];
      return { kind: "checkout", ...facts, number, customerName };
    }
    default:
      return null;
  }
}
