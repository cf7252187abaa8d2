/*
 * Compares what customers were given with the quote in the simulated Books, and reports a fault if
 * the salesperson isn't warned in time. Once a second it looks at each visible pane, where a
 * mistake must outlast its limit before it counts. Pictures and copied links are judged as soon as
 * they appear, against the quote's history, while a copied text that differs waits for a message.
 * The limits grow after failed requests. `awaitsPayment` and `asksTooMuch` also serve the scenes
 * that change quotes.
 */
import type { PanelState } from "../../core/panel/panelView";
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import type { PictureData } from "../../core/quotePicture/pictureData";
import { Decimal } from "../../core/values/decimal";
import { type JSONObject, objectArray } from "../../core/values/json";
import { fieldText } from "../../core/zoho/fields";
import { type RegisterSale, saleState } from "../service/money/registerSales";
import { askedOf, linkState, SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import type { StandIn } from "../service/standIn";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents } from "../service/zoho/zohoDocuments";
import { LINK, toldIn } from "./claims";
import type { Seller } from "./seller";
import type { ShopHistories } from "./shopHistories";

const SECOND = 1_000;
/** Ms within which a salesperson must be warned, by the kind of mistake. */
const TOLD_AFTER = { register: 15 * SECOND, link: 120 * SECOND, text: 10 * SECOND };
/** Extra ms for a warning after a failed request. */
const IN_TROUBLE = 60 * SECOND;
/** Ms by which the app's data may be outdated. Longer after failed requests, because the app keeps the old data. */
const LATENCY = { usual: 5 * SECOND, inTrouble: 300 * SECOND };

/**
 * Matches for instance "comes to 25.00 by now, and its customer was asked for".
 */
const SAYS_TOO_MUCH = /\bcomes to \S+ by now, and its customer (?:has paid \S+ and )?was asked for\b/;
const SAYS_OTHER = /\b(?:by now|changed|differs?|different|another|other)\b/i;
const QUOTE_TEXT = /^Quote for .*\n[\s\S]*\nTotal: /;

/** Copied quote text that differs from the quote in Books. */
interface WrongText {
  readonly seller: Seller;
  readonly text: string;
  readonly copiedAt: number;
  /** Time at which the quote changed in Books. */
  readonly since: number;
}

/**
 * Checks that customers have the same quote as Books: in pictures, texts, payment links and on Square Register. If not,
 * the salesperson must be warned.
 */
export class QuotesOut {
  /** Mistakes visible in a panel, with the time at which each began. */
  private wrong: ReadonlyMap<string, number> = new Map();
  /**
   * Mistakes found during the current look. They replace `wrong` at its end.
   */
  private readonly stillWrong = new Map<string, number>();
  /**
   * Copied texts that no message has explained yet and whose time isn't over.
   */
  private texts: readonly WrongText[] = [];
  private readonly sights = new Map<Seller, Sight>();

  constructor(
    private readonly service: StandIn,
    private readonly sellers: readonly Seller[],
    private readonly histories: ShopHistories,
    private readonly fault: (text: string) => void,
  ) {
    for (const seller of sellers) {
      seller.onCopied = text => this.lookAtCopied(seller, text);
      // The app's data may already have been old when the picture was asked for, so the allowed
      // age is taken off that time.
      seller.onPicture = (picture, askedAt) => this.lookAtPicture(picture, askedAt - latencyOf(seller));
    }
    setInterval(() => this.look(), SECOND);
  }

  private look(): void {
    for (const seller of this.sellers) {
      // Taken for hidden panels too, so that the times of their messages are known. Only the pane
      // needs a visible panel.
      const sight = sightOf(seller, this.sights.get(seller));
      this.sights.set(seller, sight);
      if (seller.app.search.panelVisible) this.lookAtPane(seller, sight.state);
    }
    // Must copy before the clear. A mistake that this look didn't find is dropped, and its time
    // starts anew if it returns, also after the panel was hidden.
    this.wrong = new Map(this.stillWrong);
    this.stillWrong.clear();
    // `isOver` also reports, and the filter then drops the text, so each one is reported at most
    // once.
    this.texts = this.texts.filter(text => !this.isOver(text));
  }

  private lookAtPane(seller: Seller, { documents }: PanelState): void {
    const { id = "", number, isQuote, checkout, square } = documents?.detail ?? {};
    if (!isQuote) return;
    const { zoho } = this.service;
    const quote = zoho.of(Documents).find("quotes", id) ?? {};
    const [sale, card] = [awaitsPayment(zoho, id), checkout?.card];
    // The card must belong to the sale that can be paid now. A card for another sale isn't judged
    // against this quote.
    const isOther = card != null && card.id === sale?.id && !fieldAmount(sale.quote.total).eq(fieldAmount(quote.total));
    if (this.isTime(seller, `${number} on the register`, isOther, TOLD_AFTER.register)) {
      const asked = `The register asks ${card?.charge} for ${number}, which comes to ${fieldAmount(quote.total)}`;
      // Two separate faults: the card may lead to the outdated sale, and it may lack the warning.
      if (card?.register) this.fault(`${asked}, and its card leads there`);
      if (!card?.uncertain) this.fault(`${asked}, and its card doesn't warn`);
    }
    // Needs a link in the pane that can still be cancelled, besides links that ask for too much in
    // the service.
    const isTooMuch = square?.links.some(({ cancel }) => cancel) === true && asksTooMuch(zoho, quote);
    if (this.isTime(seller, `${number}'s links`, isTooMuch, TOLD_AFTER.link)) {
      const isSaid = toldIn(documents?.detail).some(({ text }) => SAYS_TOO_MUCH.test(text));
      if (!isSaid)
        this.fault(`The links of ${number} ask for more than ${fieldAmount(quote.total)}, and its pane doesn't say so`);
    }
  }

  /** True if a mistake has lasted so long that the salesperson must have been warned. */
  private isTime(seller: Seller, what: string, isSo: boolean, limit: number): boolean {
    if (!isSo) return false;
    // The device is part of the key, because two panels can show the same mistake from different
    // times on.
    const key = `${seller.device}: ${what}`;
    const since = this.wrong.get(key) ?? Date.now();
    this.stillWrong.set(key, since);
    const lasted = Date.now() - since;
    // A register mistake that began 16 seconds ago is over its limit of 15. If requests failed
    // during those 16 seconds, it has 75.
    return lasted > (seller.hadTrouble(lasted) ? limit + IN_TROUBLE : limit);
  }

  private lookAtPicture(picture: PictureData, readSince: number): void {
    const { number, customer, total } = picture;
    // Without a number, the picture can't be matched to a quote in Books.
    if (number === "") return;
    const quote = this.service.zoho
      .of(Documents)
      .all("quotes")
      .find(each => each.estimate_number === number);
    // Null while the newest version still matches the picture. If no version ever matched, it is
    // the time of the first one.
    const since = this.histories.quotes.overSince(fieldText(quote?.estimate_id), each => isPictured(picture, each));
    // A change after `readSince` is forgiven, because the app couldn't be expected to know it. A
    // number that Books doesn't have is a fault at once.
    if (!quote || (since !== null && since < readSince)) {
      const lines = picture.lines.map(({ quantity, title, description }) => `${quantity} ${title} ${description}`);
      this.fault(
        `The picture of ${number} has ${lines} for ${customer}, ${total.value}, and Books has ${inWords(quote)}`,
      );
    }
  }

  private lookAtCopied(seller: Seller, text: string): void {
    const link = this.service.zoho.of(SquareLinks).find(LINK.exec(text)?.[1]);
    const { createdEstimate: inBooks } = seller.app.quote.state;
    // One copied text can hold both a link and a quote, so the checks below still run.
    if (link && linkState(link) === "open") this.lookAtLink(seller, fieldText(link.quote.estimate_id));
    // Judges only a full quote text, and only while the composer's created quote counts as
    // current.
    if (!QUOTE_TEXT.test(text) || !inBooks || !seller.state.quote?.createdCurrent) return;
    const since = this.histories.quotes.overSince(inBooks.id, quote => isWritten(text, quote));
    // Isn't a fault yet. `isOver` gives the panel time to say that Books differs.
    if (since !== null) this.texts = [...this.texts, { seller, text, copiedAt: Date.now(), since }];
  }

  private lookAtLink(seller: Seller, quoteID: string): void {
    const { zoho } = this.service;
    const since = this.histories.quotes.overSince(quoteID, quote => !asksTooMuch(zoho, quote));
    // With the usual latency of 5 seconds, a link that has asked for too much for 3 seconds is
    // forgiven, and one for 8 seconds isn't.
    if (since !== null && since < Date.now() - latencyOf(seller)) {
      this.fault(
        `A link was handed out, and asks for too much: ${inWords(zoho.of(Documents).find("quotes", quoteID))}`,
      );
    }
  }

  /** True once the salesperson was warned about the text, or the time for a warning is over. */
  private isOver({ seller, text, copiedAt, since }: WrongText): boolean {
    const said = [...(this.sights.get(seller)?.said ?? [])];
    // The message may be older than the copy, but it must have appeared after the quote changed.
    // Otherwise it was about something else.
    if (said.some(([each, saidAt]) => saidAt >= since && SAYS_OTHER.test(each))) return true;
    const waited = Date.now() - copiedAt;
    // Here the longer time replaces the usual 10 seconds and isn't added to them, unlike in
    // `isTime`.
    const isTime = waited > (seller.hadTrouble(waited) ? IN_TROUBLE : TOLD_AFTER.text);
    if (isTime) this.fault(`Nobody says that Books has the quote another way than this text: ${text}`);
    return isTime;
  }
}

interface Sight {
  /** Increases when the panel may have changed. */
  readonly turn: number;
  readonly state: PanelState;
  /** Messages of the composer and the footer, with the time at which each appeared. */
  readonly said: ReadonlyMap<string, number>;
}

function sightOf(seller: Seller, before: Sight | undefined): Sight {
  // Returns the same sight while nothing has changed, which saves reading the state every second.
  if (before?.turn === seller.changes) return before;
  const { state, changes: turn } = seller;
  const { quote, footer, leftWork } = state;
  const ofLeft = leftWork.map(({ text }) => text);
  const texts = [quote?.notice?.text, footer.toast, footer.quoteNews.text, ...ofLeft].filter(text => text != null);
  // A message that stays keeps its first time. One that vanished and came back between sights
  // counts as new.
  return { turn, state, said: new Map(texts.map(text => [text, before?.said.get(text) ?? Date.now()])) };
}

function latencyOf(seller: Seller): number {
  // Trouble within the last minute is enough to allow data that is five minutes old.
  return seller.hadTrouble(IN_TROUBLE) ? LATENCY.inTrouble : LATENCY.usual;
}

/** Sale on Square Register that the customer can pay now. */
export function awaitsPayment(zoho: ZohoRecords, quoteID: string): RegisterSale | undefined {
  return zoho
    .of(SquareRegister)
    .ofQuote(quoteID)
    .find(sale => saleState(sale) === "awaiting_payment");
}

/** True if the quote's payment links ask for more than its total. */
export function asksTooMuch(zoho: ZohoRecords, quote: JSONObject): boolean {
  const links = zoho.of(SquareLinks).ofQuote(quote.estimate_id);
  const asked = Decimal.sum(links.map(link => askedOf(link, quote.estimate_id)));
  // The sum covers all links of the quote, but one of them must still be open. Links for 60 and 50
  // ask too much of a total of 100, and links for 60 and 40 don't.
  return links.some(link => linkState(link) === "open") && asked.gt(fieldAmount(quote.total));
}

function isPictured({ lines, customer, total }: PictureData, quote: JSONObject): boolean {
  const inBooks = objectArray(quote.line_items) ?? [];
  // Lines must match one by one in the same order, so a line that was added, removed or moved
  // makes the picture outdated.
  return (
    customer === quote.customer_name &&
    figure(total.value).eq(fieldAmount(quote.total)) &&
    lines.length === inBooks.length &&
    lines.every(({ title, description, quantity, rate, amount }, place) => {
      const line = inBooks[place] ?? {};
      const isSame = title === line.name && description === fieldText(line.description);
      const figures = [quantity, rate, amount].map(figure);
      return (
        isSame && figures.every((each, at) => each.eq(fieldAmount([line.quantity, line.rate, line.item_total][at])))
      );
    })
  );
}

/** Compares a copied text with the quote in Books. Works for the full and the short text. */
function isWritten(text: string, quote: JSONObject): boolean {
  // Drops the commas within figures and puts spaces around the whole text, so that a quantity of 2
  // is found as a word of its own and not within 12.
  const words = ` ${text.replaceAll(",", "").replaceAll("\n", " ")} `;
  const lines = objectArray(quote.line_items) ?? [];
  const parts = lines.flatMap(({ name, description, quantity }) => [
    ...[name, description].map(fieldText),
    ` ${fieldAmount(quantity)} `,
  ]);
  return (
    text.startsWith(`Quote for ${quote.customer_name}\n`) &&
    figure(text.split("\nTotal: ").at(-1) ?? "").eq(fieldAmount(quote.total)) &&
    parts.every(part => words.includes(part))
  );
}

function figure(text: string): Decimal {
  // Keeps only digits and points, so "$1,234.50" becomes 1234.50. A minus sign is dropped as well.
  return fieldAmount(text.replace(/[^\d.]/g, ""));
}

function inWords(quote: JSONObject | undefined): string {
  const lines = (objectArray(quote?.line_items) ?? []).map(
    ({ quantity, name, description }) => `${fieldAmount(quantity)} ${name} ${fieldText(description)}`,
  );
  return quote ? `${lines} for ${quote.customer_name}, ${fieldAmount(quote.total)}` : "no such quote";
}
