import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { areSameShares } from "../plan/refundMatch";
import type { RefundPlan } from "../plan/refundPlan";
import { RefundTender } from "../record/refundTender";
import { RefundUnits } from "../record/refundUnits";
import { type RefundChoice, RefundDraft } from "./refundDraft";

type Sentences = (chosen: RefundChoice, left: RefundDraft, plan: RefundPlan) => readonly string[];

/** Messages about choices of the user that the app had to change, because the service doesn't allow them. */
const SENTENCES: { readonly [Part in keyof RefundChoice]: Sentences } = {
  lines: (chosen, left, { lines }) =>
    lines.flatMap(({ lineItemID: id, name }) => {
      const [before, after] = [chosen, left].map(each => each.lines.get(id) ?? RefundUnits.none);
      if (!before || !after || RefundUnits.areSame(before, after)) return [];
      const [typed, now] = [before.quantity, after.quantity];
      if (now.eq(typed)) return `${name} is a gift card, so no goods come back for it.`;
      return now.isZero()
        ? `Nothing of ${name} can be refunded any more, so the ${typed} typed became 0.`
        : `Only ${now} of ${name} can be refunded, so the ${typed} typed became ${now}.`;
    }),

  charges(chosen, left, { currency }) {
    if (left.charges.eq(chosen.charges)) return [];
    const typed = Format.price(chosen.charges, currency);
    return [`What nobody has picked up is refunded without shipping or goodwill, so the ${typed} typed became 0.`];
  },

  shares({ shares }, left, plan) {
    if (!shares || plan.refund.isZero() || areSameShares(shares, RefundDraft.sharesOf(left, plan))) return [];
    const parts = [...shares].flatMap(([paymentID, share]) => {
      const { kind = "unknown" } = plan.tenders.find(tender => tender.paymentID === paymentID) ?? {};
      return share.gt(Decimal.zero) ? `${Format.price(share, plan.currency)} ${RefundTender.kindText(kind)}` : [];
    });
    return [`What is refunded has changed, so the split chosen for it (${parts.join(", ")}) no longer counts.`];
  },
};

/**
 * Explains which of the user's quantities and amounts the app has changed, because they no longer fit the refund. Null
 * if it changed none.
 */
export function lessLeft(chosen: RefundChoice, left: RefundDraft, plan: RefundPlan): string | null {
  const sentences = Object.values(SENTENCES).flatMap(sentencesOf => sentencesOf(chosen, left, plan));
  return sentences.length > 0 ? `${sentences.join(" ")} Check the amounts, then start it.` : null;
}
