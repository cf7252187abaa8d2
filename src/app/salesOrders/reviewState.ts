import { FixForm } from "../../core/salesOrders/fixForm";
import { FIX_LABELS, fixTexts } from "../../core/salesOrders/fixTexts";
import { QuoteReview } from "../../core/salesOrders/quoteReview";
import {
  badge,
  isSettled,
  isSubmitted,
  issues,
  noted,
  passed,
  stages,
  whoOverrides,
} from "../../core/salesOrders/reviewRules";
import {
  issueDetail,
  issueHint,
  issueKind,
  reviewFooter,
  reviewSummary,
  SubmittedTexts,
  submitLabel,
} from "../../core/salesOrders/reviewTexts";
import {
  CONTACT_FIXES,
  fixesFor,
  type SalesOrderCheck,
  type SalesOrderFix,
} from "../../core/salesOrders/salesOrderCheck";
import type { FixState, IssueCard, ReviewNote, ReviewState } from "../../core/salesOrders/salesOrdersView";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import { calendarDate } from "../../core/values/calendarDate";
import { isOneOf } from "../../core/values/equal";
import { joinPresent } from "../../core/values/text";
import { clock } from "../http/runtime";
import type { QuoteFixes } from "./quoteFixes";
import type { QuoteReviews } from "./quoteReviews";

/**
 * Check results of a quote that is to become a sales order, as the panel shows them. Null until the service has checked
 * the quote.
 */
export function reviewState(reviews: QuoteReviews, quoteID: string): ReviewState | null {
  const [review, fixes] = [reviews.of(quoteID), reviews.fixes(quoteID)];
  const { view, doing, notice } = review;
  if (!view || !fixes) return null;
  const problem = fixes.refused === null ? fixes.problem : null;
  const unused = reviews.unused(quoteID);
  const obstacle = reviews.submitObstacle(quoteID);
  const isUnused = unused.length > 0 && obstacle === null && QuoteReview.whyNotSubmit(review) === null;
  return {
    estimateID: view.estimateID,
    number: view.estimateNumber || "Quote",
    badge: badge(view),
    summary: reviewSummary(view, clock.now()),
    stages: stages(view),
    issues: issues(view).map(check => issueCard(view, check)),
    notes: noted(view).map(check => reviewNote(view, check)),
    passed: passed(view).map(({ id, title, summary, fix }) => ({
      id,
      title,
      summary,
      fix: isSubmitted(view) ? null : fix,
    })),
    fixes: fixStates(view, fixes),
    submitted: isSubmitted(view) ? submittedCard(view) : null,
    footer: reviewFooter(
      review,
      obstacle,
      unused.map(fix => FIX_LABELS[fix]),
    ),
    isHeldUp: obstacle !== null,
    submitLabel: isUnused ? "Use what you typed" : submitLabel(view),
    canSubmit: isUnused ? doing === null : reviews.canSubmit(quoteID),
    isUnused,
    canRecheck: QuoteReview.canRecheck(review),
    busy: doing,
    notice:
      joinPresent([problem ?? notice ?? reviews.changeSince(quoteID) ?? "", reviews.soldInstead(quoteID)], " ") || null,
  };
}

function issueCard(view: SalesOrderView, check: SalesOrderCheck): IssueCard {
  const { id, level, title, summary } = check;
  const settled = isSettled(view, check);
  return {
    id,
    level,
    title,
    summary,
    kind: issueKind(view, check),
    detail: issueDetail(check),
    hint: issueHint(check),
    fixes: openFixes(view, check),
    isSettled: settled,
    acknowledged: level === "warning" ? settled : null,
    override: whoOverrides(view, check),
  };
}

function reviewNote(view: SalesOrderView, check: SalesOrderCheck): ReviewNote {
  const { id, title, summary, detail, note, fix } = check;
  const fixes = openFixes(view, check);
  const label = isOneOf<SalesOrderFix | null>(CONTACT_FIXES, fix) ? "Add" : "Change";
  return { id, isStrong: note === "strong", title, summary, detail, fixes, fixLabel: fixes.length > 0 ? label : null };
}

function submittedCard(view: SalesOrderView): ReviewState["submitted"] {
  const { title, open, detail } = SubmittedTexts;
  return { title: title(view), open: view.salesOrderID === null ? null : open(view), detail: detail(view) };
}

function openFixes(view: SalesOrderView, check: SalesOrderCheck): readonly SalesOrderFix[] {
  return isSubmitted(view) ? [] : fixesFor(check);
}

function fixStates(view: SalesOrderView, { form, isPlacePending, problem, refused }: QuoteFixes): ReviewState["fixes"] {
  const kinds = new Set(view.checks.flatMap(check => openFixes(view, check)));
  return Object.fromEntries(
    [...kinds].map(fix => [
      fix,
      { ...fixState(form, fix, !isPlacePending), problem: refused === fix ? problem : null },
    ]),
  );
}

function fixState(form: FixForm, fix: SalesOrderFix, canSave: boolean): Omit<FixState, "problem"> {
  const { read, texts, addresses } = form;
  const isAddress = fix === "billing" || fix === "shipping";
  return {
    ...fixTexts(read, fix),
    text: isAddress ? "" : texts[fix],
    address: isAddress ? (addresses?.[fix] ?? null) : null,
    earliest: fix === "shipmentDate" ? calendarDate(clock.now()) : null,
    canShipToBilling: fix === "shipping" && addresses !== null,
    canSave: canSave && FixForm.isFilled(form, fix),
  };
}
