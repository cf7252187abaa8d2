import { isOneOf } from "../../values/equal";
import { type JSONObject, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { type SaleClaim, saleClaim } from "../claim/claimTarget";
import { fieldCurrency, fieldVersion, fieldWhole } from "../sale/squareFields";
import { ReviewAction } from "./reviewAction";

const KINDS = ["payment", "refund", "payout", "checkout"] as const;
const KIND = /^[\w-]{1,40}$/;
const ID = /^[\da-f-]{36}$/;

/** Something of Square's that the service can't bring into Books by itself, so that a person has to look at it. */
export interface ReviewItem {
  readonly id: string;
  /** That of its subject, or one that the service has learnt since. */
  readonly kind: string;
  /** The payment's, refund's, payout's or checkout's. */
  readonly subjectID: string;
  /** The service's word for why it is here. */
  readonly code: string;
  /** The same for people. */
  readonly message: string;
  /** Zero when it isn't known. */
  readonly createdAt: number;
  /** Null while it is open. */
  readonly resolvedAt: number | null;
  readonly resolution: string | null;
  /** It goes away by itself once what it waits for has happened. */
  readonly clearsItself: boolean;
  readonly subject: ReviewSubject | null;
  readonly actions: readonly ReviewAction[];
  readonly version: string | null;
}

interface SubjectFacts {
  readonly amount: number;
  readonly currency: string;
  /** The service's word. */
  readonly state: string;
}

type ReviewSubject = SubjectFacts &
  (
    | {
        readonly kind: "payment";
        readonly receipt: string | null;
        /** How many there are. */
        readonly tenders: number;
        readonly claim: SaleClaim | null;
      }
    | { readonly kind: "refund" }
    | { readonly kind: "payout"; readonly arrivalDate: string | null }
    | { readonly kind: "checkout"; readonly number: string; readonly customerName: string }
  );

/** What the person who is signed in may do with the queue. */
export interface ReviewRights {
  readonly resolve: boolean;
  readonly recover: boolean;
}

export const ReviewItem = {
  isOpen: ({ resolvedAt }: ReviewItem): boolean => resolvedAt === null,

  /** The service has found payments in Books that may be the same. They can stand for the record that has to be named. */
  hasMatches: ({ code }: ReviewItem): boolean => code === "possible_duplicate",

  /** Newer kinds can't be acted on by this version of the app. */
  isKnownKind: ({ kind }: ReviewItem): boolean => isOneOf(KINDS, kind),

  /** One that stopped part way, or is still being made. */
  runningClaim: ({ subject }: ReviewItem): SaleClaim | null =>
    subject?.kind === "payment" && subject.state === "claiming" ? subject.claim : null,

  allows: (item: ReviewItem, action: ReviewAction, rights: ReviewRights): boolean =>
    ReviewItem.isOpen(item) &&
    item.actions.includes(action) &&
    (ReviewAction.isRecovery(action) ? rights.recover : rights.resolve),
};

/** Null when it can't be told which one it is, or what it is about. */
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

/** A checkout is never the subject of an item of another kind, nor anything else that of a checkout's. */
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
