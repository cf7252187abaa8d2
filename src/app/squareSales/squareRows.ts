import { toldApart } from "../../core/shop/toldApart";
import { ClaimDocument } from "../../core/squareSales/claim/claimDocument";
import { NO_SALES_ORDER } from "../../core/squareSales/hold/newHold";
import { SquareHold } from "../../core/squareSales/hold/squareHold";
import { ReviewAction } from "../../core/squareSales/review/reviewAction";
import { ReviewItem } from "../../core/squareSales/review/reviewItem";
import { ReviewText } from "../../core/squareSales/review/reviewText";
import { SaleText } from "../../core/squareSales/sale/saleText";
import { money } from "../../core/squareSales/sale/squareMoney";
import { SquareSale } from "../../core/squareSales/sale/squareSale";
import type {
  HeldState,
  ReviewOffer,
  ReviewRow,
  SquareSaleRow,
  UnlistedRow,
} from "../../core/squareSales/squareSalesView";
import { Format } from "../../core/values/format";
import type { SquareSalesModel } from "./squareSalesModel";

export function saleRow(model: SquareSalesModel, sale: SquareSale, claimFor: ClaimDocument | null): SquareSaleRow {
  const [title, amount] = [SaleText.title(sale), money(sale.amount, sale.currency)];
  return {
    id: sale.id,
    title,
    amount,
    name: `${title}, ${amount}`,
    when: Format.dateTime(sale.paidAt),
    tender: SaleText.tenders(sale),
    isExact: claimFor !== null && ClaimDocument.isSettledBy(claimFor, sale) && !hasRival(model, sale),
    note: SaleText.note(sale),
    isInReview: sale.review !== null,
    canClaim: claimFor !== null && !ClaimDocument.isPaid(claimFor) && SquareSale.isOpen(sale),
    ...heldState(model, sale.id),
  };
}

/** Rows for Square transactions that aren't in the visible list, but have an unfinished request or a message. */
export function unlistedRows(model: SquareSalesModel): readonly UnlistedRow[] {
  return [...model.unlisted].map(([id, title]) => {
    const held = heldState(model, id);
    const state = model.isHeldForAnother(id) ? { ...held, busy: null, canResend: false, canClear: false } : held;
    return { id, title, ...state };
  });
}

/** True if another Square sale is being recorded as the document's payment, or has just been. */
function hasRival({ claimedSales }: SquareSalesModel, sale: SquareSale): boolean {
  return claimedSales.some(({ id }) => id !== sale.id);
}

export function reviewRows(model: SquareSalesModel, items: readonly ReviewItem[]): readonly ReviewRow[] {
  const names = toldApart(items.map(ReviewText.title));
  return items.map((item, at) => ({ ...reviewRow(model, item), name: names[at] ?? "" }));
}

function reviewRow(model: SquareSalesModel, item: ReviewItem): Omit<ReviewRow, "name"> {
  const allowed = item.actions.filter(action => model.allows(item, action));
  const offered = allowed.filter(action => action !== "claim" || model.claimFor !== null);
  return {
    id: item.id,
    title: ReviewText.title(item),
    message: item.message,
    when: item.createdAt === 0 ? "" : Format.dateTime(item.createdAt),
    claim: ReviewText.claim(item),
    selfClearing: item.clearsItself ? "Clears by itself once its condition passes." : null,
    resolution: item.resolution,
    restriction: ReviewText.restriction(item, allowed),
    actions: offered.map(action => reviewOffer(model, item, action)),
    outcome: model.outcome(item.id),
    ...heldState(model, item.id, item.kind),
  };
}

function reviewOffer(model: SquareSalesModel, item: ReviewItem, action: ReviewAction): ReviewOffer {
  const { label, detail } = ReviewAction.text(action, item.kind);
  const isOptional = action === "already_in_books" && ReviewItem.hasMatches(item);
  return {
    action,
    label,
    detail,
    record: !ReviewAction.namesRecord(action) ? "none" : isOptional ? "optional" : "required",
    confirmation: action === "resolve" && model.needsConfirmation(item.id) ? NO_SALES_ORDER : null,
  };
}

function heldState({ held, claimFor }: SquareSalesModel, key: string, kind = ""): HeldState {
  const hold = held.find(key);
  return {
    busy: hold && SquareHold.text(hold, kind),
    notice: held.notice(key, claimFor),
    canResend: hold !== null && held.canResend(hold),
    canClear: hold !== null && held.canClear(hold),
  };
}
