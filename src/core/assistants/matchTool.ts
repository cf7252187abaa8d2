/*
 * Reads a customer's list, matches it to the catalog and reports what each line became. ListReview
 * does the matching. The resulting review, with the caller's choice of assembled or RTA applied,
 * is then the shared input for line prices, candidates and the estimate. Rows that count as
 * cabinets become lines, and the rest are reported as ignored. The statuses of the finished lines
 * decide which next step the assistant is told to take.
 */
import type { ListStatus } from "../cabinetList/item/listReading";
import { LIST_LIMITS } from "../cabinetList/listLimits";
import { type CabinetListReview, ListReview } from "../cabinetList/review/listReview";
import { type Assembly, type ListReviewRow, ReviewRow } from "../cabinetList/review/reviewRow";
import type { InventoryItem } from "../catalog/inventoryItem";
import { noneAssembled, versions } from "../catalog/itemVersions";
import type { JSONObject } from "../values/json";
import { joinPresent } from "../values/text";
import { type QuotingCatalog, ToolResult } from "./quotingCatalog";
import { ToolArgument, ToolError } from "./toolArguments";

/** Match for one line of a customer's list. Includes the possible items if the match isn't exact. */
interface LineOutcome {
  /**
   * May differ from the status in the review, because a line that names an item exactly can still
   * lack the required version or have several.
   */
  readonly status: ListStatus;
  readonly note: string | null;
  /** Undefined if the line names a catalog item exactly. */
  readonly candidates?: readonly InventoryItem[];
}

/**
 * Starts in lower case because it continues a sentence after "then".
 */
const CALL_ESTIMATE = "call estimate_quote with the SKUs and quantities";

/** Matches a customer's list to catalog items, by the same rules as the "Paste a list" sheet. */
export function matchTool(given: JSONObject, catalog: QuotingCatalog) {
  const review = reviewOf(given, catalog);
  const lines = review.rows.filter(ReviewRow.isIncluded).map(row => matchedLine(row, review));
  // Rows that the review leaves out are reported together with those that the matcher ignored.
  // They are sorted by row below, so that the assistant sees them in the order of the text.
  const leftOut = review.rows
    .filter(row => !ReviewRow.isIncluded(row))
    .map(({ line: { row, text } }) => ({ row, text }));
  const { subtotal, priced, unpriced, unresolved } = ListReview.estimate(review);
  return {
    catalog: ToolResult.catalog(catalog),
    assembled: review.assembled,
    productLine: review.match.productLine,
    productLines: review.match.productLines,
    lines,
    ignored: [...review.match.ignored, ...leftOut].sort((left, right) => left.row - right.row),
    estimate: {
      subtotal: ToolResult.money(subtotal),
      pricedLines: priced,
      linesWithoutPrice: unpriced,
      linesToChoose: unresolved,
    },
    next: nextStep(lines),
  };
}

function reviewOf(given: JSONObject, { items }: QuotingCatalog): CabinetListReview {
  const text = ToolArgument.requiredText(given, "text");
  // The limit itself is still accepted. The message spells the number out, so it has to change
  // together with LIST_LIMITS.letters.
  if (text.length > LIST_LIMITS.letters) {
    throw new ToolError("text is too long; send at most 100,000 characters at a time.");
  }
  const review = ListReview.of(text, items, { productLine: ToolArgument.text(given, "productLine") });
  // The caller's choice replaces the one that the review made, and an explicit false counts as a
  // choice. This must happen before lines are priced or candidates are listed, since both depend
  // on the review's assembled value.
  return { ...review, assembled: ToolArgument.flag(given, "assembled") ?? review.assembled };
}

function matchedLine(row: ListReviewRow, review: CabinetListReview) {
  // Null if the row has no single item to quote. SKU, name and unit price are then null, while the
  // quantity is still reported.
  const quoted = ReviewRow.quoted(row, review);
  const { status, note, candidates } = lineOutcome(row, review);
  return {
    row: row.line.row,
    text: row.line.text,
    quantity: ReviewRow.quantity(row),
    status,
    sku: quoted?.sku ?? null,
    name: quoted?.name ?? null,
    unitPrice: ToolResult.money(quoted?.rate ?? null),
    lineTotal: ToolResult.money(ReviewRow.lineTotal(row, review)),
    note,
    candidates: candidates?.map(ToolResult.item),
  };
}

/**
 * Decides a line's final status. The version checks come before the check for "exact": with
 * assembled cabinets, "1 W3030" names one item, but if the catalog has two W3030_WSx, the person
 * must choose.
 */
function lineOutcome(row: ListReviewRow, review: CabinetListReview): LineOutcome {
  const { status, note, candidates } = row.line;
  const variants = ReviewRow.variants(row, review);
  if (variants.length > 0) return { status: "choose", note, candidates: variants };
  const versionNote = ReviewRow.versionNote(row, review);
  // The required version is missing, so the line can't be quoted as it stands, whatever its status
  // was.
  if (versionNote) return { status: "unmatched", note: versionNote.join(" "), candidates: [] };
  if (status === "exact") return { status, note };

  // What remains is a line that isn't exact. Its candidates must exist in the required version
  // too, or the person could pick one that can't be quoted.
  const { offered, missing } = inAssembly(candidates, review);
  if (missing.length === 0) return { status, note, candidates: offered };
  const withMissing = joinPresent([note ?? "", missingNote(missing, review)], " ");
  // The status holds as long as a candidate is left. With assembled cabinets, "base cabinet" loses
  // B36_WS but keeps B30_WSx and stays "choose"; if nothing were left, it would become
  // "unmatched".
  return { status: offered.length > 0 ? status : "unmatched", note: withMissing, candidates: offered };
}

/**
 * Replaces candidates by their assembled or RTA versions, as the list requires. `missing` has the SKUs without such a
 * version.
 */
function inAssembly(candidates: readonly InventoryItem[], { assembled, items }: Assembly) {
  // Null and an empty list mean different things here: on null the item itself is offered, while
  // an empty list puts its SKU in `missing`. An item with several versions adds all of them.
  const found = candidates.map(item => ({ item, versions: versions(item, assembled, items) ?? [item] }));
  return {
    offered: found.flatMap(({ versions }) => versions),
    missing: found.filter(({ versions }) => versions.length === 0).map(({ item }) => item.sku),
  };
}

function missingNote(skus: readonly string[], { assembled, items }: Assembly): string {
  // If noneAssembled gives a reason for the whole catalog, that replaces the list of single SKUs.
  // It isn't asked when the list is RTA.
  const why = assembled && noneAssembled(items);
  if (why) return why;
  const lack = `The catalog has no ${assembled ? "assembled" : "RTA"} version of ${skus.join(", ")}`;
  return `${lack}, so ${skus.length === 1 ? "it isn't" : "they aren't"} offered.`;
}

/**
 * Picks the advice by the most urgent need: no lines at all, then lines without an item, then
 * likely lines to confirm. The order matters, because a list can have both open and likely lines,
 * and totals make sense once the open ones are settled.
 */
function nextStep(lines: readonly { readonly row: number; readonly status: ListStatus }[]): string {
  if (lines.length === 0) return "No cabinets found in the text. Ask the person for the list, or use search_catalog.";
  const isOpen = ({ status }: { readonly status: ListStatus }) => status === "choose" || status === "unmatched";
  // One row of text can hold several items, so its number may occur more than once. The set names
  // it once and keeps the order of the lines.
  const open = [...new Set(lines.filter(isOpen).map(({ row }) => row))];
  if (open.length > 0) {
    const rows = open.length === 1 ? `Row ${open[0]} needs` : `Rows ${open.join(", ")} need`;
    return `${rows} a pick: show the person the candidates (or search_catalog) and ask which one. Then ${CALL_ESTIMATE}.`;
  }
  return lines.some(({ status }) => status === "likely")
    ? `Confirm the likely lines with the person (each note says how it was read), then ${CALL_ESTIMATE}.`
    : "Every line is a catalog SKU. Call estimate_quote with these SKUs and quantities for totals with discount, tax, and delivery.";
}
