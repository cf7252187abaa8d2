import type { DocumentRecord } from "../documents/document";
import type { PaymentLink } from "../paymentLinks/paymentLink";
import { typedCharge } from "../paymentLinks/typedCharge";
import { Decimal } from "../values/decimal";
import { withID } from "../values/lists";
import type { Deductible } from "./deductible";
import { packageCandidates } from "./packageCandidates";
import type { PackageContext } from "./packageContext";
import { deduct, type PackagePlan, quoteWithRoom, startingPlan, withCharge, withoutDeduction } from "./packagePlan";
import { quoteNumber } from "./packageTerms";
import { planProblems } from "./planProblems";

/** A package while a person puts it together. */
export interface PackageDraft {
  /** The quote that it was begun with, and which stays in it. */
  readonly anchor: DocumentRecord;
  /** All that could be in it, the anchor first. */
  readonly candidates: readonly DocumentRecord[];
  /** The IDs of those that are, in the package's order. */
  readonly chosen: readonly string[];
  /** The deposits and credits that the person wants to have deducted, by their IDs. */
  readonly ticked: ReadonlySet<string>;
  /** Found by their numbers. The service lists none. */
  readonly giftCards: readonly Deductible[];
  /** Null until the service has told of the chosen quotes. */
  readonly planned: PlannedPackage | null;
}

export interface PlannedPackage {
  /** What the service said last. */
  readonly context: PackageContext;
  readonly plan: PackagePlan;
  /** Charges as they were typed, by estimate ID. */
  readonly typed: ReadonlyMap<string, string>;
  /** The one that asks for exactly this plan. */
  readonly link: PaymentLink | null;
}

/** A change that can't be made gives the same draft. */
export const PackageDraft = {
  of(anchor: DocumentRecord, quotes: readonly DocumentRecord[]): PackageDraft {
    const candidates = packageCandidates(anchor, quotes);
    return { anchor, candidates, chosen: [anchor.id], ticked: new Set(), giftCards: [], planned: null };
  },

  /** Puts a quote at the end of the package, or takes it out. */
  toggleQuote(draft: PackageDraft, id: string): PackageDraft {
    const { anchor, candidates, chosen } = draft;
    if (id === anchor.id || !withID(candidates, id)) return draft;
    const others = chosen.filter(each => each !== id);
    return { ...draft, chosen: others.length < chosen.length ? others : [...chosen, id], planned: null };
  },

  /** One place earlier or later. */
  moveQuote(draft: PackageDraft, id: string, offset: -1 | 1): PackageDraft {
    const { chosen, planned } = draft;
    const place = chosen.indexOf(id);
    const neighbour = chosen[place + offset];
    if (place < 0 || neighbour === undefined) return draft;
    const order = chosen.with(place, neighbour).with(place + offset, id);
    if (!planned) return { ...draft, chosen: order };
    const { context, plan } = planned;
    return {
      ...draft,
      chosen: order,
      planned: {
        ...planned,
        context: { ...context, quotes: inOrder(context.quotes, order) },
        plan: { ...plan, quotes: inOrder(plan.quotes, order) },
        link: null,
      },
    };
  },

  /** Plans anew for what the service says, with all that is ticked and still there. */
  planned(draft: PackageDraft, context: PackageContext): PackageDraft {
    const known = { ...context, deductibles: offered(context, draft.giftCards) };
    const plan = startingPlan(known, draft.ticked);
    const ticked = context.link ? new Set(plan.deductions.map(({ id }) => id)) : draft.ticked;
    const giftCards = notIn(context.link, draft.giftCards);
    return { ...draft, ticked, giftCards, planned: { context, plan, typed: new Map(), link: context.link } };
  },

  /** Offers it, and deducts nothing yet. */
  addGiftCard(draft: PackageDraft, card: Deductible): PackageDraft {
    return { ...draft, giftCards: [...draft.giftCards.filter(({ id }) => id !== card.id), card] };
  },

  /** What the customer has paid already or is owed. */
  deductibles({ planned, giftCards }: PackageDraft): readonly Deductible[] {
    return planned ? offered(planned.context, giftCards) : [];
  },

  /** Deducts a deposit or credit, or doesn't any more. Null when no quote has room for it. */
  toggleDeductible(draft: PackageDraft, id: string): PackageDraft | null {
    const { planned, ticked } = draft;
    const deductible = withID(PackageDraft.deductibles(draft), id);
    if (!planned || !deductible) return draft;
    const { plan } = planned;
    if (withID(plan.deductions, id)) {
      const others = new Set([...ticked].filter(each => each !== id));
      return withPlan({ ...draft, ticked: others }, withoutDeduction(plan, id));
    }
    const quote = quoteWithRoom(plan, deductible);
    return (
      quote && withPlan({ ...draft, ticked: new Set([...ticked, id]) }, deduct(plan, deductible, quote.estimateID))
    );
  },

  /** Takes what is deducted already off another quote. */
  moveDeduction(draft: PackageDraft, id: string, estimateID: string): PackageDraft {
    const { planned } = draft;
    const deductible = withID(PackageDraft.deductibles(draft), id);
    if (!planned || !deductible || !withID(planned.plan.deductions, id)) return draft;
    return withPlan(draft, deduct(planned.plan, deductible, estimateID));
  },

  /** What isn't an amount asks for nothing, until it is one. */
  typeCharge(draft: PackageDraft, estimateID: string, text: string): PackageDraft {
    const { planned } = draft;
    if (!planned?.plan.quotes.some(quote => quote.estimateID === estimateID)) return draft;
    const plan = withCharge(planned.plan, estimateID, typedCharge(text) ?? Decimal.zero);
    const typed = new Map([...planned.typed, [estimateID, text]]);
    return { ...draft, planned: { ...planned, plan, typed, link: null } };
  },

  withLink(draft: PackageDraft, link: PaymentLink): PackageDraft {
    const { planned, giftCards } = draft;
    if (!planned) return draft;
    const context = { ...planned.context, deductibles: offered(planned.context, giftCards), link };
    return { ...draft, giftCards: notIn(link, giftCards), planned: { ...planned, context, link } };
  },

  /** Why no link can be asked for, and no PDF made of it. */
  problems(draft: PackageDraft): readonly string[] {
    const { planned } = draft;
    if (!planned) return [];
    const blocks = planned.context.blocks.map(block => `Quote ${quoteNumber(block)}: ${block.message}`);
    return [...planProblems(planned.plan, PackageDraft.deductibles(draft)), ...blocks];
  },
};

/** The figures are written anew, as a typed one may have changed with the rest. */
function withPlan(draft: PackageDraft, plan: PackagePlan): PackageDraft {
  const { planned } = draft;
  if (!planned || plan === planned.plan) return draft;
  return { ...draft, planned: { ...planned, plan, typed: new Map(), link: null } };
}

function offered({ deductibles }: PackageContext, giftCards: readonly Deductible[]): readonly Deductible[] {
  return [...deductibles, ...giftCards.filter(({ id }) => !withID(deductibles, id))];
}

/** What was found of a gift card isn't true any more once a link deducts it: another package mustn't do so too. */
function notIn(link: PaymentLink | null, giftCards: readonly Deductible[]): readonly Deductible[] {
  return giftCards.filter(({ id }) => !withID(link?.combined?.deductions ?? [], id));
}

function inOrder<Quote extends { readonly estimateID: string }>(
  quotes: readonly Quote[],
  order: readonly string[],
): readonly Quote[] {
  return order.flatMap(id => quotes.find(({ estimateID }) => estimateID === id) ?? []);
}
