import type { DocumentRecord } from "../documents/document";
import type { PaymentLink } from "../paymentLinks/paymentLink";
import { typedCharge } from "../paymentLinks/typedCharge";
import { Decimal } from "../values/decimal";
import { withID } from "../values/lists";
import type { Deductible } from "./deductible";
import { packageCandidates } from "./packageCandidates";
import { besideLink, contextFor, type PackageContext, withLink } from "./packageContext";
import {
  deduct,
  type PackagePlan,
  quoteWithRoom,
  room,
  startingPlan,
  withCharge,
  withoutDeduction,
} from "./packagePlan";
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
  /** Deposits that were paid for quotes of the package. They came ticked once, and from then on the person decides. */
  readonly ownSeen: ReadonlySet<string>;
  /** Found by their numbers. The service lists none. */
  readonly giftCards: readonly Deductible[];
  /** Null until the service has told of the chosen quotes. */
  readonly planned: PlannedPackage | null;
  /** The plan for the quotes that were chosen before. What a person has decided in it stays where it fits. */
  readonly before: PlannedPackage | null;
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
    const none = { ticked: new Set<string>(), ownSeen: new Set<string>(), giftCards: [], planned: null, before: null };
    return { anchor, candidates, chosen: [anchor.id], ...none };
  },

  /** Puts a quote at the end of the package, or takes it out. */
  toggleQuote(draft: PackageDraft, id: string): PackageDraft {
    const { anchor, candidates, chosen } = draft;
    if (id === anchor.id || !withID(candidates, id)) return draft;
    const others = chosen.filter(each => each !== id);
    return { ...PackageDraft.unread(draft), chosen: others.length < chosen.length ? others : [...chosen, id] };
  },

  /** With all that the person has decided, for the service to tell of the quotes anew. */
  unread(draft: PackageDraft): PackageDraft {
    return { ...draft, planned: null, before: draft.planned ?? draft.before };
  },

  /** One place earlier or later. */
  moveQuote(draft: PackageDraft, id: string, offset: -1 | 1): PackageDraft {
    const { chosen, planned } = draft;
    const place = chosen.indexOf(id);
    const neighbour = chosen[place + offset];
    if (place < 0 || neighbour === undefined) return draft;
    const order = chosen.with(place, neighbour).with(place + offset, id);
    if (!planned) return { ...draft, chosen: order };
    const context = { ...planned.context, quotes: inOrder(planned.context.quotes, order) };
    const plan = { ...planned.plan, quotes: inOrder(planned.plan.quotes, order) };
    return { ...draft, chosen: order, planned: plannedPackage(context, plan, planned.typed) };
  },

  /**
   * Plans anew for what the service says. What a person has ticked and typed stays, as far as it fits. A link that they
   * don't know yet is shown as it was asked for.
   */
  planned(known: PackageDraft, context: PackageContext): PackageDraft {
    const draft = withOwnDeposits(known, context);
    const before = draft.planned ?? draft.before;
    const { link } = context;
    const isKnown = before?.context.link?.id === link?.id && before?.link === null;
    const wanted = wantedPackage(draft, context, before);
    if (!link || (isKnown && problemsOf(wanted, draft.giftCards).length === 0)) return { ...draft, planned: wanted };
    const asked = plannedPackage(context, startingPlan(context, draft.ticked));
    const ticked = new Set(asked.plan.deductions.map(({ id }) => id));
    return { ...known, ticked, giftCards: notIn(link, draft.giftCards), planned: asked };
  },

  /** An amount that was typed before has had to give way to another. */
  hasLostAmount(before: PackageDraft, after: PackageDraft): boolean {
    const { typed } = before.planned ?? before.before ?? {};
    const quotes = after.planned?.plan.quotes ?? [];
    return quotes.some(({ estimateID, charge }) => {
      const text = typed?.get(estimateID);
      return text !== undefined && !charge.eq(askedFor(text));
    });
  },

  /** The same plan, by what the service says now. */
  renewed(draft: PackageDraft, context: PackageContext): PackageDraft {
    const { planned } = draft;
    return planned ? { ...draft, planned: plannedPackage(context, planned.plan, planned.typed) } : draft;
  },

  /** Offers it, and deducts nothing yet. */
  addGiftCard(draft: PackageDraft, card: Deductible): PackageDraft {
    return { ...draft, giftCards: [...draft.giftCards.filter(({ id }) => id !== card.id), card] };
  },

  /** What the customer has paid already or is owed. */
  deductibles: ({ planned, giftCards }: PackageDraft): readonly Deductible[] =>
    planned ? deductiblesOf(planned, giftCards) : [],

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

  typeCharge(draft: PackageDraft, estimateID: string, text: string): PackageDraft {
    const { planned } = draft;
    if (!planned?.plan.quotes.some(quote => quote.estimateID === estimateID)) return draft;
    const plan = withCharge(planned.plan, estimateID, askedFor(text));
    const typed = new Map([...planned.typed, [estimateID, text]]);
    return { ...draft, planned: plannedPackage(planned.context, plan, typed) };
  },

  /** Once the service has made what was planned. */
  withLink(draft: PackageDraft, link: PaymentLink): PackageDraft {
    const { planned, giftCards } = draft;
    if (!planned) return draft;
    const { context, plan, typed } = planned;
    const made = withLink(contextFor(context, plan), link);
    return { ...draft, giftCards: notIn(link, giftCards), planned: plannedPackage(made, plan, typed) };
  },

  /** Why no link can be asked for, and no PDF made of it. */
  problems: ({ planned, giftCards }: PackageDraft): readonly string[] =>
    planned ? problemsOf(planned, giftCards) : [],
};

/** What was paid for a quote comes off it, unless the person has decided otherwise. */
function withOwnDeposits(draft: PackageDraft, { quotes }: PackageContext): PackageDraft {
  const own = quotes.flatMap(({ ahead }) => ahead.map(({ id }) => id));
  const ticked = new Set([...draft.ticked, ...own.filter(id => !draft.ownSeen.has(id))]);
  return { ...draft, ticked, ownSeen: new Set([...draft.ownSeen, ...own]) };
}

/** What is left of each quote, and whether the package's link is the plan's, follow from the plan's terms. */
function plannedPackage(
  context: PackageContext,
  plan: PackagePlan,
  typed: PlannedPackage["typed"] = new Map(),
): PlannedPackage {
  const { quotes, link } = contextFor(context, plan);
  const figures = new Map(quotes.map(quote => [quote.estimateID, quote]));
  const planned = plan.quotes.map(quote => ({ ...quote, ...figures.get(quote.estimateID) }));
  return { context, plan: { ...plan, quotes: planned }, typed, link };
}

/** Asks for all that is left, except where the person has decided otherwise before. */
function wantedPackage(
  { ticked, giftCards }: PackageDraft,
  context: PackageContext,
  before: PlannedPackage | null,
): PlannedPackage {
  const free = besideLink(context);
  const all = startingPlan({ ...free, deductibles: offered(free, giftCards) }, ticked, before?.plan.deductions);
  const typed = new Map<string, string>();
  const quotes = all.quotes.map(quote => {
    const { estimateID, charge: most } = quote;
    const last = before?.plan.quotes.find(each => each.estimateID === estimateID);
    if (!before || !last || last.charge.gt(most)) return quote;
    const text = before.typed.get(estimateID);
    if (text !== undefined) typed.set(estimateID, text);
    const isPart = last.charge.gt(Decimal.zero) && last.charge.lt(room(before.plan, last));
    return text !== undefined || isPart ? { ...quote, charge: last.charge } : quote;
  });
  return plannedPackage(context, { ...all, quotes }, typed);
}

function problemsOf(planned: PlannedPackage, giftCards: readonly Deductible[]): readonly string[] {
  const blocks = planned.context.blocks.map(block => `Quote ${quoteNumber(block)}: ${block.message}`);
  const { plan, link } = planned;
  return [...planProblems(plan, deductiblesOf(planned, giftCards), link !== null), ...blocks];
}

/** A figure that has changed with the rest is written anew. The others stay as they were typed. */
function withPlan(draft: PackageDraft, plan: PackagePlan): PackageDraft {
  const { planned } = draft;
  if (!planned || plan === planned.plan) return draft;
  const stays = ([estimateID, text]: readonly [string, string]) =>
    plan.quotes.some(quote => quote.estimateID === estimateID && quote.charge.eq(askedFor(text)));
  return { ...draft, planned: plannedPackage(planned.context, plan, new Map([...planned.typed].filter(stays))) };
}

/** What isn't an amount asks for nothing, until it is one. */
function askedFor(text: string): Decimal {
  return typedCharge(text) ?? Decimal.zero;
}

/** What is used up is listed only for as long as the plan deducts it. */
function deductiblesOf({ context, plan }: PlannedPackage, giftCards: readonly Deductible[]): readonly Deductible[] {
  const all = offered(contextFor(context, plan), giftCards);
  return all.filter(({ id, available }) => available.gt(Decimal.zero) || withID(plan.deductions, id));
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
