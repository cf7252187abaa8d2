import type { DraftLineState, DraftMark } from "../../core/drafting/describeView";
import type { DraftChange } from "../../core/drafting/draft";
import { lineTotal, type QuoteLine } from "../../core/quote/quoteLine";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { Money } from "./draftDetails";

const SIGNS: { readonly [Mark in DraftMark]: string } = { add: "+", remove: "−", keep: "=", change: "→" };

/** State of one drafted line on the sheet. The caller adds `fresh`, because it depends on the other lines. */
export function lineState(change: DraftChange, stock: string | null, money: Money): Omit<DraftLineState, "fresh"> {
  const { sku, name, included, assumed, reason, rate, listed, after } = change;
  const mark = markOf(change);
  const price = mark === "remove" ? null : priceText({ rate, listed, quantity: after }, money);
  return {
    sku,
    name,
    included,
    assumed,
    reason,
    mark,
    stock,
    price,
    sign: SIGNS[mark],
    quantity: quantityText(change, mark),
    spoken: joinPresent([spokenQuantity(change, mark), name, price ?? "", assumed ? "assumed" : "", stock ?? ""], ", "),
  };
}

function spokenQuantity({ sku, ...change }: DraftChange, mark: DraftMark): string {
  const [before, after] = [Format.quantity(change.before), Format.quantity(change.after)];
  switch (mark) {
    case "add":
      return `${after} ${sku}`;
    case "remove":
      return `removing ${before} ${sku}`;
    case "keep":
      return `${after} ${sku} as before`;
    case "change":
      return `${after} ${sku} instead of ${before}`;
  }
}

function markOf({ before, after }: DraftChange): DraftMark {
  if (before.isZero()) return "add";
  if (after.isZero()) return "remove";
  return after.eq(before) ? "keep" : "change";
}

function quantityText(change: DraftChange, mark: DraftMark): string {
  const [before, after] = [Format.quantity(change.before), Format.quantity(change.after)];
  switch (mark) {
    case "add":
      return `× ${after}`;
    case "remove":
      return `remove (was ${before})`;
    case "keep":
      return `× ${after}, kept`;
    case "change":
      return `${before} → ${after}`;
  }
}

/**
 * Total price of a line, rounded like the subtotal so that the amounts on the sheet add up. "price list" if the price
 * list will set the price.
 */
export function priceText(
  line: Pick<QuoteLine, "rate" | "quantity"> & { readonly listed: boolean },
  money: Money,
): string {
  return !line.rate && line.listed ? "price list" : money(lineTotal(line));
}
