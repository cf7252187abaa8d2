import type { PlandrelError } from "../../plandrel/plandrelError";
import { SQUARE_DRAINING_FALLBACK } from "../../plandrel/sentences";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { joinPresent } from "../../values/text";
import { claimText } from "../claim/claimTarget";
import type { ReviewItem } from "../review/reviewItem";
import { SquareSale } from "../sale/squareSale";
import { isEchoOf, type OperationAnswer, type OperationEcho, operationAnswer, operationEcho } from "./operationAnswer";
import { type OperationOutcome, operationOutcome } from "./operationOutcome";
import type { OperationStatus } from "./operationStatus";
import type { Sent } from "./sendHeld";
import type { HoldState, SquareHold } from "./squareHold";
import type { SquareHolds } from "./squareHolds";

/** Outcome of a request about a Square sale, or of a check of the request's status. */
export interface HoldEnd {
  /**
   * New state of the stored request. `over`: it has ended and is deleted. `unsent`: it wasn't sent, so its previous
   * state is restored.
   */
  readonly next: HoldState | "over" | "unsent";
  /** Error message, or a warning that the outcome is unknown. Shown under the row. Null if there is none. */
  readonly notice: string | null;
  /** Success message. Null if the request hasn't succeeded. */
  readonly toast: string | null;
  /** Error code from the service. Empty if there is none. */
  readonly code: string;
  /** Whether the service can report the status of earlier requests. Null if the answer doesn't show that. */
  readonly keepsOperations: boolean | null;
  /** New versions of changed rows in the lists of Square sales, from the service's response. */
  readonly rows: readonly RowNews[];
}

/** New version of a row in the lists of Square sales. `row` is null if it no longer exists. */
export type RowNews =
  | { readonly list: "sales"; readonly id: string; readonly row: SquareSale | null }
  | { readonly list: "review"; readonly id: string; readonly row: ReviewItem | null };

/** Error code that the service returns if the user first has to confirm that the checkout has no sales order. */
export const SALES_ORDER_UNCONFIRMED = "sales_order_unconfirmed";

const CHANGED = "This changed since you last saw it, so nothing was done. Look at it again, then try again.";
const KEY_REUSED =
  "Tessan sent this under a request key it had used for something else, so nothing was done. Try again.";
const UNDO_STARTING = "The Plandrel just restarted; undo is available again in a few minutes.";
const REFUSED = "The Plandrel refused this, so nothing was done.";
const UNCONFIRMED =
  "The Plandrel answered, but Tessan couldn't confirm how this ended. Refresh to see where it stands.";

/** New state and message of a request, by the service's error code. */
const CODES: ReadonlyMap<string, readonly [next: HoldEnd["next"], notice: string | null]> = new Map([
  ["operation_in_progress", ["pending", null]],
  ["operation_interrupted", ["interrupted", null]],
  ["operation_outcome_unknown", ["uncertain", null]],
  ["operations_draining", ["draining", SQUARE_DRAINING_FALLBACK]],
  ["undo_starting", ["over", UNDO_STARTING]],
  ["operation_key_reused", ["over", KEY_REUSED]],
  ["expected_mismatch", ["over", CHANGED]],
]);
/** States in which the service has received the request but hasn't reported its outcome. */
const OPEN = ["pending", "interrupted", "uncertain"] as const;

export const HoldEnd = {
  /**
   * Outcome of a request that has just been sent. `isLive` is false if the user has signed out or switched the
   * organization.
   */
  ofSent(hold: SquareHold, sent: Sent, holds: SquareHolds, isLive: boolean): HoldEnd {
    const ended = ofSent(hold, sent, holds, isLive);
    return isLive ? ended : { ...ended, next: unseen(hold, ended.next) };
  },

  ofStatus(hold: SquareHold, status: OperationStatus, { operations, legacy }: SquareHolds): HoldEnd {
    const keepsOperations = true;
    switch (status.state) {
      case "succeeded":
        return status.answer
          ? { ...ofSuccess(hold, status.answer, true), keepsOperations }
          : end("unconfirmed", { notice: UNCONFIRMED, keepsOperations });
      case "failed": {
        const { code, message } = status;
        const notice = code === "expected_mismatch" ? CHANGED : message || REFUSED;
        return end("over", { notice, code, keepsOperations });
      }
      case "unknown":
        return end(wasReceived(hold) ? "uncertain" : "not_received", { keepsOperations });
      case "unsupported":
        return legacy && !operations ? end("unknown", { keepsOperations: false }) : end(unavailable(hold));
      case "unavailable":
        return end(unavailable(hold));
      default:
        return end(status.state, { keepsOperations });
    }
  },
};

function ofSent(hold: SquareHold, sent: Sent, { operations }: SquareHolds, isLive: boolean): HoldEnd {
  switch (sent.kind) {
    case "answered":
      return ofAnswer(hold, sent.answer, sent.echo, isLive);
    case "refused":
      return ofRefusal(hold, sent.refusal, operations);
    case "lost":
      return end("unknown", { notice: sent.message });
    case "unsent":
      return end("unsent", { notice: sent.message });
  }
}

/**
 * New state of a request if the user can't see the response, such as after signing out. "over" becomes "unknown", so
 * that the app checks the outcome again later.
 */
function unseen({ before }: SquareHold, next: HoldEnd["next"]): HoldEnd["next"] {
  if (next === "over") return "unknown";
  return next === "unsent" && before === null ? "not_received" : next;
}

function ofAnswer(hold: SquareHold, answer: OperationAnswer, echo: OperationEcho | null, isLive: boolean): HoldEnd {
  if (!echo) {
    const outcome = operationOutcome(hold, answer);
    const isKnown = outcome.end !== "open";
    const rows = rowNews(hold, answer, isKnown);
    return end(isKnown ? "unconfirmed" : "unknown", { ...said(outcome), rows, keepsOperations: false });
  }
  if (isEchoOf(echo, hold) && echo.state === "succeeded") {
    return { ...ofSuccess(hold, answer, isLive), keepsOperations: true };
  }
  return end(isEchoOf(echo, hold) && echo.state === "pending" ? "pending" : "unknown", { keepsOperations: true });
}

function ofSuccess(hold: SquareHold, answer: OperationAnswer, isLive: boolean): HoldEnd {
  const outcome = operationOutcome(hold, answer);
  const isKnown = outcome.end !== "open";
  return end(isKnown && isLive ? "over" : "unconfirmed", { ...said(outcome), rows: rowNews(hold, answer, isKnown) });
}

function said({ text, end: ended }: OperationOutcome): Pick<HoldEnd, "notice" | "toast"> {
  return ended === "done" ? { toast: text, notice: null } : { toast: null, notice: text };
}

function ofRefusal(hold: SquareHold, { code, message, body }: PlandrelError, operations: boolean): HoldEnd {
  const echo = operationEcho(body?.operation);
  if (echo && !isEchoOf(echo, hold)) return end("unknown", { keepsOperations: true });
  const meaning = CODES.get(code);
  if (meaning) {
    const [next, notice] = meaning;
    const rows = currentRow(hold, body?.current);
    const told = notice && joinPresent([notice, ...rows.map(whoseText)], " ");
    return end(next, { notice: told, code, keepsOperations: true, rows });
  }
  if (echo?.state === "failed") return end("over", { notice: message, code, keepsOperations: true });
  // Contradictory or unknown state, such as "succeeded" in a refusal: check the status again.
  if (echo) return end(isOneOf(OPEN, echo.state) ? echo.state : "unknown", { keepsOperations: true });
  if (code === "sale_busy") return end("not_received", { notice: message, code, keepsOperations: true });
  return end(operations ? "unknown" : "unsent", { notice: message, code });
}

function end(next: HoldEnd["next"], more: Partial<HoldEnd> = {}): HoldEnd {
  return { next, notice: null, toast: null, code: "", keepsOperations: null, rows: [], ...more };
}

/**
 * True if the service has received the request. Sending it again is then unsafe, even if the service no longer has a
 * record of it.
 */
function wasReceived({ state }: SquareHold): boolean {
  return isOneOf(OPEN, state);
}

function unavailable(hold: SquareHold): HoldState {
  return isOneOf(OPEN, hold.state) ? hold.state : "unavailable";
}

function rowNews({ key, action, subject }: SquareHold, answer: OperationAnswer, isKnown: boolean): readonly RowNews[] {
  const { sale, item } = answer;
  const id = action === null ? key : subject;
  const news: RowNews[] = [];
  if (sale && id !== null && SquareSale.hasPayment(sale, id)) news.push({ list: "sales", id, row: sale });
  if (action !== null && (item || isKnown)) news.push({ list: "review", id: key, row: item });
  return news;
}

/**
 * Says who has already assigned the Square sale to an invoice or quote: "It was claimed by Bo Lee for invoice
 * INV-00012." Empty if nobody has.
 */
function whoseText({ list, row }: RowNews): string {
  const sale = list === "sales" ? row : row?.subject?.kind === "payment" ? row.subject : null;
  return sale?.claim ? `It ${sale.state === "claiming" ? "is being" : "was"} ${claimText(sale.claim)}.` : "";
}

/**
 * Reads the latest version of a row in the lists of Square sales from an error response. If `current` is null, the row
 * no longer exists.
 */
function currentRow(hold: SquareHold, current: unknown): readonly RowNews[] {
  if (current === null) return [{ list: hold.action === null ? "sales" : "review", id: hold.key, row: null }];
  const answer = operationAnswer(hold, objectValue(current) ?? {});
  return answer ? rowNews(hold, answer, false) : [];
}
