import { booksPriceListRate } from "../../core/quote/booksReads";
import type { BooksPriceList } from "../../core/quote/booksRecords";
import { type PricedLine, plandrelPrices } from "../../core/quote/plandrelPriceLists";
import { Draft, type QuoteDraft } from "../../core/quote/quoteDraft";
import { lineLabel, type QuoteLine } from "../../core/quote/quoteLine";
import type { Decimal } from "../../core/values/decimal";
import { describe, TessanError } from "../../core/values/errors";
import { withID } from "../../core/values/lists";
import { sameIgnoringCase } from "../../core/values/text";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { Errand } from "../http/errand";
import { clock } from "../http/runtime";
import type { QuoteModel, QuoteSurroundings } from "./quoteModel";

const NOT_APPLIED = "Price-list rates could not be applied. The quote was kept.";
const NAMED_IN_A_NOTE = 3;

/** For a caller that has to know what came of a change, which may have to wait for Books. */
export interface Landing {
  /** Called exactly once: at once, or when the prices have loaded. */
  readonly done?: (landed: boolean) => void;
  /** Asked just before the change lands. False calls it off without a word. */
  readonly stillValid?: () => boolean;
}

interface Commit extends Landing {
  /** The name of its undo step, if it has one of its own. */
  readonly undo?: string | null;
  /** These lines keep no rate from before, also where their ID comes back. */
  readonly renewed?: readonly string[];
  readonly endsUndo?: boolean;
}

type LinkedLine = QuoteLine & { readonly booksItemID: string };
type Rates = ReadonlyMap<string, Decimal>;

interface Pricing {
  /** The quote when the rates were asked for. */
  readonly before: QuoteDraft;
  readonly next: QuoteDraft;
  readonly priceList: BooksPriceList;
  readonly targets: readonly LinkedLine[];
}

/** The one door for a change of the lines, behind which a price list has its say. */
export class QuotePrices {
  /** The lines that the last change's list had no rate for, as a sentence to append to a notice. Or empty. */
  unpricedByList = "";
  private readonly pricing = new Errand();

  constructor(
    private readonly quote: QuoteModel,
    private readonly surroundings: QuoteSurroundings,
    private readonly notify: () => void,
  ) {}

  get isPricing(): boolean {
    return this.pricing.isUnderWay;
  }

  /** Done when the prices that are loading now have landed, or won't. */
  get settled(): Promise<void> {
    return this.pricing.settled;
  }

  get availablePriceLists(): readonly BooksPriceList[] {
    const { choices, currencyCode } = this.quote;
    return choices.current.priceLists.filter(
      list => list.currencyCode === null || sameIgnoringCase(list.currencyCode, currencyCode),
    );
  }

  get canChooseList(): boolean {
    const { canEditDraft, choices, customer } = this.quote;
    return canEditDraft && !choices.awaitsBooksItems && !customer.isResolvingCustomer;
  }

  /** The line has its rate from the price list once it is added, or its quantity changes. */
  pricesFromList(sku: string, lineID: string): boolean {
    const { draft, state, choices } = this.quote;
    if (!draft.priceList || state.preservedRateLineIDs.has(lineID)) return false;
    const line = Draft.line(draft, lineID);
    return (line ? line.booksItemID : choices.current.booksItems.matchingBooksItemID(sku)) !== null;
  }

  reset(): void {
    this.pricing.cancel();
    this.unpricedByList = "";
  }

  /** At once, or in its turn after the prices that are loading: for what must neither be refused nor pass them by. */
  whenPriced(action: () => void): void {
    this.quote.edits.settleEdits();
    if (this.isPricing) void this.settled.then(() => this.whenPriced(action));
    else action();
  }

  /** Prices every line anew. The empty text takes the list away and leaves the rates. */
  selectPriceList(id: string): void {
    const { draft } = this.quote;
    const priceList = withID(this.availablePriceLists, id);
    if (!this.canChooseList || (!priceList && id !== "")) return;
    const undo = priceList && draft.lines.length > 0 ? `Applied ${priceList.name}` : null;
    const lineIDs = draft.lines.map(line => line.sourceItemID);
    this.commitPrices({ ...draft, priceList }, lineIDs, { undo });
  }

  /**
   * Makes the draft the quote, once those of its lines have the rates of its price list. False when it has come to
   * nothing already, and whatever there is to say about that has been said.
   */
  commitPrices(next: QuoteDraft, lineIDs: readonly string[], commit: Commit = {}): boolean {
    this.unpricedByList = "";
    const { priceList } = next;
    const asked = new Set(lineIDs);
    const targets = next.lines.filter(isLinked).filter(line => asked.has(line.sourceItemID));
    if (!priceList || targets.length === 0) return answer(commit, this.land(next, new Map(), commit));
    const { zoho } = this.surroundings.connection;
    if (!zoho) return this.refuse("Connect Books before applying a price list. The quote was kept.", commit);
    const pricing = { before: this.quote.draft, next, priceList, targets };
    this.pricing.start(signal => this.readRates({ ...zoho, signal, now: clock.now }, pricing), {
      done: rates => this.landPriced(pricing, rates, commit),
      failed: error => this.refuse(`${NOT_APPLIED} ${describe(error)}`, commit),
      cancelled: () => answer(commit, false),
    });
    this.notify();
    return true;
  }

  /** By line ID. A line that the list has no rate for is missing. */
  private async readRates(source: ZohoSource, { priceList: list, targets }: Pricing): Promise<Rates> {
    const lines = targets.map(({ booksItemID: itemID, quantity }) => ({ itemID, quantity }));
    const rates = (await this.serviceRates(source, list, lines)) ?? (await booksRates(source, list, lines));
    if (rates.length !== lines.length) {
      throw TessanError.message("The Plandrel returned price-list rates Tessan could not read.");
    }
    return new Map(targets.flatMap(({ sourceItemID }, place) => (rates[place] ? [[sourceItemID, rates[place]]] : [])));
  }

  /** One request for all lines, where Books needs one for each. Null when the service can't be asked. */
  private async serviceRates(
    { organizationID, signal }: ZohoSource,
    list: BooksPriceList,
    lines: readonly PricedLine[],
  ) {
    if (!lines.every(({ quantity }) => plandrelPrices(quantity))) return null;
    return this.surroundings.priceLists.rates(organizationID, list.id, lines, signal);
  }

  private landPriced({ before, next, priceList, targets }: Pricing, rates: Rates, commit: Commit): boolean {
    this.notify();
    if (this.quote.draft !== before) {
      return this.refuse("The quote changed while Books prices loaded. Apply the price list again.", commit);
    }
    if (!this.land(next, rates, commit)) return answer(commit, false);
    const unpriced = targets.filter(line => !rates.has(line.sourceItemID));
    this.unpricedByList = unpricedNote(unpriced.map(lineLabel), priceList.name);
    this.quote.tell(`Books price-list rates applied. Custom lines keep their rates.${this.unpricedByList}`);
    return answer(commit, true);
  }

  private land(next: QuoteDraft, rates: Rates, { stillValid, undo, renewed, endsUndo }: Commit): boolean {
    if (stillValid?.() === false) return false;
    const { edits } = this.quote;
    const lines = next.lines.map(line => {
      const rate = rates.get(line.sourceItemID);
      return rate ? { ...line, rate } : line;
    });
    const keepsRate = (id: string) =>
      edits.state.preservedRateLineIDs.has(id) && !rates.has(id) && !renewed?.includes(id);
    const preservedRateLineIDs = new Set(lines.map(line => line.sourceItemID).filter(keepsRate));
    edits.edit({ draft: { ...next, lines }, preservedRateLineIDs }, undo);
    if (endsUndo) edits.endUndo();
    return true;
  }

  private refuse(sentence: string, commit: Commit): boolean {
    this.quote.publish(sentence, true);
    return answer(commit, false);
  }
}

/** Tells the caller, and gives the same answer. */
export function answer({ done }: Landing, landed: boolean): boolean {
  done?.(landed);
  return landed;
}

function isLinked(line: QuoteLine): line is LinkedLine {
  return line.booksItemID !== null;
}

async function booksRates(source: ZohoSource, list: BooksPriceList, lines: readonly PricedLine[]) {
  const rates: (Decimal | null)[] = [];
  for (const { itemID, quantity } of lines) rates.push(await booksPriceListRate(source, list.id, itemID, quantity));
  return rates;
}

function unpricedNote(labels: readonly string[], list: string): string {
  if (labels.length === 0) return "";
  const more = labels.length - NAMED_IN_A_NOTE;
  const named = labels.slice(0, NAMED_IN_A_NOTE).join(", ") + (more > 0 ? ` and ${more} more` : "");
  const outcome = labels.length === 1 ? ", so it keeps its rate." : ", so they keep their rates.";
  return ` ${list} has no rate for ${named}${outcome}`;
}
