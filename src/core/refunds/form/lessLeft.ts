import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import type { RefundPlan } from "../plan/refundPlan";
import type { RefundDraft } from "./refundDraft";

/** What was typed and had to give way to the plan, in sentences. Null when all of it is as it was. */
export function lessLeft(typed: RefundDraft, left: RefundDraft, { lines, currency }: RefundPlan): string | null {
  const sentences = lines.flatMap(({ lineItemID: id, name }) => {
    const [before, after] = [unitsOf(typed, id), unitsOf(left, id)];
    if (after.eq(before)) return [];
    return after.isZero()
      ? `Nothing of ${name} can be refunded any more, so the ${before} typed became 0.`
      : `Only ${after} of ${name} can be refunded, so the ${before} typed became ${after}.`;
  });
  if (!left.charges.eq(typed.charges)) {
    const charges = Format.price(typed.charges, currency);
    sentences.push(
      `What nobody has picked up is refunded without shipping or goodwill, so the ${charges} typed became 0.`,
    );
  }
  return sentences.length > 0 ? `${sentences.join(" ")} Check the amounts, then start it.` : null;
}

function unitsOf({ lines }: RefundDraft, lineItemID: string): Decimal {
  return lines.get(lineItemID)?.quantity ?? Decimal.zero;
}
