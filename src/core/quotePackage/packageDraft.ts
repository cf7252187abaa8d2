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

/** Package of several quotes for one customer, while the user puts it together. */
export interface PackageDraft {
  /** Quote for which the user opened the sheet "Combine quotes". It can't be removed from the combined quotes. */
  readonly anchor: DocumentRecord;
  /** Quotes that the user can combine. The first is `anchor`, for which the user opened the sheet. */
  readonly candidates: readonly DocumentRecord[];
  /** IDs of the quotes in the package, in order. */
  readonly chosen: readonly string[];
  /** IDs of the deposits and credits that the user wants to deduct. */
  readonly ticked: ReadonlySet<string>;
  /** IDs of deposits that were ticked automatically. This happens only once, so that the user can untick them. */
  readonly autoTicked: ReadonlySet<string>;
  /** Gift cards that the user has found by number. The service doesn't list them. */
  readonly giftCards: readonly Deductible[];
  /** Charges and deductions for the chosen quotes. Null until the service has returned the quotes' amounts. */
  readonly planned: PlannedPackage | null;
  /**
   * Plan from before the user changed the choice of quotes. Its typed amounts and deductions are used again where
   * possible.
   */
  readonly previousPlan: PlannedPackage | null;
}

export interface PlannedPackage {
  /** Latest response of the service about the package. */
  readonly context: PackageContext;
  readonly plan: PackagePlan;
  /** Amounts to charge as typed by the user, by quote ID. */
  readonly typed: ReadonlyMap<string, string>;
  /** Payment link with exactly the charges and deductions in `plan`. Null if there is none. */
  readonly link: PaymentLink | null;
}

/**
 * Functions that read or change a draft. If a change isn't possible, they return the same draft. Only
 * `toggleDeductible` may return null.
 */
export const PackageDraft = {
  of(anchor: DocumentRecord, quotes: readonly DocumentRecord[]): PackageDraft {
    const candidates = packageCandidates(anchor, quotes);
    const none = {
      ticked: new Set<string>(),
      autoTicked: new Set<string>(),
      giftCards: [],
      planned: null,
      previousPlan: null,
    };
    return { anchor, candidates, chosen: [anchor.id], ...none };
  },

  /** Adds the quote at the end of the package. Removes it if the package already has it. */
  toggleQuote(draft: PackageDraft, id: string): PackageDraft {
    const { anchor, candidates, chosen } = draft;
    if (id === anchor.id || !withID(candidates, id)) return draft;
    const others = chosen.filter(each => each !== id);
    return { ...PackageDraft.unread(draft), chosen: others.length < chosen.length ? others : [...chosen, id] };
  },

  /** Clears the plan until the service has answered again, but remembers the amounts and deductions that the user chose. */
  unread(draft: PackageDraft): PackageDraft {
    return { ...draft, planned: null, previousPlan: draft.planned ?? draft.previousPlan };
  },

  /** Moves a quote one place up (-1) or down (1). */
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
   * Updates the draft with the service's response, and keeps typed amounts if possible. If there is a new payment link,
   * shows its amounts instead.
   */
  planned(known: PackageDraft, context: PackageContext): PackageDraft {
    const draft = withOwnDeposits(known, context);
    const before = draft.planned ?? draft.previousPlan;
    const { link } = context;
    const isKnown = before?.context.link?.id === link?.id && before?.link === null;
    const wanted = wantedPackage(draft, context, before);
    if (!link || (isKnown && problemsOf(wanted, draft.giftCards).length === 0)) return { ...draft, planned: wanted };
    const asked = plannedPackage(context, startingPlan(context, draft.ticked));
    const ticked = new Set(asked.plan.deductions.map(({ id }) => id));
    return { ...known, ticked, giftCards: notIn(link, draft.giftCards), planned: asked };
  },

  /** True if an amount that the user typed was replaced, for example because less is left to pay. */
  hasLostAmount(before: PackageDraft, after: PackageDraft): boolean {
    const { typed } = before.planned ?? before.previousPlan ?? {};
    const quotes = after.planned?.plan.quotes ?? [];
    return quotes.some(({ estimateID, charge }) => {
      const text = typed?.get(estimateID);
      return text !== undefined && !charge.eq(askedFor(text));
    });
  },

  /** Updates the plan to the latest response of the service, without changing charges or deductions. */
  renewed(draft: PackageDraft, context: PackageContext): PackageDraft {
    const { planned } = draft;
    return planned ? { ...draft, planned: plannedPackage(context, planned.plan, planned.typed) } : draft;
  },

  /** Adds a gift card, which the user can then deduct. */
  addGiftCard(draft: PackageDraft, card: Deductible): PackageDraft {
    return { ...draft, giftCards: [...draft.giftCards.filter(({ id }) => id !== card.id), card] };
  },

  /** Deposits and credits that the package can deduct. */
  deductibles: ({ planned, giftCards }: PackageDraft): readonly Deductible[] =>
    planned ? deductiblesOf(planned, giftCards) : [],

  /**
   * Deducts a deposit or credit, or removes its deduction. Null if no quote has an amount left from which it could be
   * deducted.
   */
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

  /** Adds the payment link that the service has made for the draft's charges and deductions. */
  withLink(draft: PackageDraft, link: PaymentLink): PackageDraft {
    const { planned, giftCards } = draft;
    if (!planned) return draft;
    const { context, plan, typed } = planned;
    const made = withLink(contextFor(context, plan), link);
    return { ...draft, giftCards: notIn(link, giftCards), planned: plannedPackage(made, plan, typed) };
  },

  /**
   * Problems that prevent a payment link or a PDF for the package. Also empty while the package's amounts aren't
   * loaded, so check `planned` too.
   */
  problems: ({ planned, giftCards }: PackageDraft): readonly string[] =>
    planned ? problemsOf(planned, giftCards) : [],
};

/**
 * Ticks deposits that were paid for the package's quotes. Each is ticked automatically only once, because the user may
 * untick it.
 */
function withOwnDeposits(draft: PackageDraft, { quotes }: PackageContext): PackageDraft {
  const own = quotes.flatMap(({ ownDeposits }) => ownDeposits.map(({ id }) => id));
  const ticked = new Set([...draft.ticked, ...own.filter(id => !draft.autoTicked.has(id))]);
  return { ...draft, ticked, autoTicked: new Set([...draft.autoTicked, ...own]) };
}

/**
 * Updates the quotes in `plan` with the latest amounts. Returns the payment link only if it has exactly the plan's
 * charges and deductions.
 */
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

/**
 * Calculates the charges and deductions for the chosen quotes. Keeps amounts that the user entered before, if they are
 * still possible.
 */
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

/**
 * Replaces the draft's charges and deductions with those in `plan`. The typed text of an amount stays if it still
 * matches.
 */
function withPlan(draft: PackageDraft, plan: PackagePlan): PackageDraft {
  const { planned } = draft;
  if (!planned || plan === planned.plan) return draft;
  const stays = ([estimateID, text]: readonly [string, string]) =>
    plan.quotes.some(quote => quote.estimateID === estimateID && quote.charge.eq(askedFor(text)));
  return { ...draft, planned: plannedPackage(planned.context, plan, new Map([...planned.typed].filter(stays))) };
}

/** Amount that the user typed. Zero if the text isn't a valid amount. */
function askedFor(text: string): Decimal {
  return typedCharge(text) ?? Decimal.zero;
}

/** Deposits and credits that the sheet lists: those with money left, and those that the plan deducts. */
function deductiblesOf({ context, plan }: PlannedPackage, giftCards: readonly Deductible[]): readonly Deductible[] {
  const all = offered(contextFor(context, plan), giftCards);
  return all.filter(({ id, available }) => available.gt(Decimal.zero) || withID(plan.deductions, id));
}

function offered({ deductibles }: PackageContext, giftCards: readonly Deductible[]): readonly Deductible[] {
  return [...deductibles, ...giftCards.filter(({ id }) => !withID(deductibles, id))];
}

/** Removes gift cards that the payment link already deducts, because their stored balance is outdated. */
function notIn(link: PaymentLink | null, giftCards: readonly Deductible[]): readonly Deductible[] {
  return giftCards.filter(({ id }) => !withID(link?.combined?.deductions ?? [], id));
}

function inOrder<Quote extends { readonly estimateID: string }>(
  quotes: readonly Quote[],
  order: readonly string[],
): readonly Quote[] {
  return order.flatMap(id => quotes.find(({ estimateID }) => estimateID === id) ?? []);
}
