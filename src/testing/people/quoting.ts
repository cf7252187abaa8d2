import type { Files } from "../../app/storage/files";
import { MAKER } from "../../core/maker";
import { PlandrelQuoteHandoff } from "../../core/quote/plandrel/quoteHandoff";
import type { QuotePaneState } from "../../core/quote/quoteView";
import { type JSONObject, objectArray, stringifyJSON } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { ZOHO, ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Books, EXEMPTION_IDS, TAX_IDS } from "../service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { AtPanel } from "./atPanel";
import { atRest, officeModelAt } from "./office";

export const TAXES = `${ZOHO}?path=settings/taxes`;
export const BOOKS_ITEMS = `${ZOHO}?service=books&path=items`;

/**
 * Rates by SKU. The ID of an item is its position here, from 1. The hinge isn't in Books. Zoho has 0 for a missing
 * price.
 */
const RATES = { B30_WS: 100, B30_WSx: 145, W3030_WS: 50, TK8_WS: 20, HINGE_SC: 4.5, UNPRICED: 0, B30_GS: 110 };
export type ShopSKU = keyof typeof RATES;

/** Shop with white cabinets, and gray ones if `hasGray`. Its customers have different taxes. */
export function smallShop(hasGray = false): ZohoRecords {
  const items = Object.entries(RATES).map(([sku, rate], at) => zohoItem(`${at + 1}`, sku, 5, { rate }));
  const zoho = new ZohoRecords(items.filter(({ sku }) => hasGray || sku !== "B30_GS"));
  zoho.of(Contacts).all = [
    zohoContact("11", "Ann Plain"),
    zohoContact("12", "Bill Ohio", { tax_id: TAX_IDS.ohio }),
    zohoContact("13", "Carmen Resale", { is_taxable: false, tax_exemption_id: EXEMPTION_IDS.resale }),
    zohoContact("14", "Dale Untaxed", { is_taxable: false }),
    zohoContact("15", "Elena Canada", { currency_code: "CAD" }),
  ];
  return zoho;
}

export function lineID(sku: ShopSKU): string {
  return String(Object.keys(RATES).indexOf(sku) + 1);
}

/** Simulated user of the quote composer. */
export class Quoting extends AtPanel {
  constructor(
    readonly service = new MemoryService(smallShop()),
    files?: Files,
  ) {
    super(officeModelAt(service, files));
  }

  /** Loads the catalog and Books' choices, and puts one of each item on the quote. */
  static async with(...skus: readonly ShopSKU[]): Promise<Quoting> {
    const quoting = await new Quoting().ready();
    for (const sku of skus) await quoting.add(sku);
    return quoting;
  }

  get quote() {
    return this.app.quote;
  }

  get books(): Books {
    return this.service.zoho.of(Books);
  }

  get pane(): QuotePaneState {
    const { quote } = this.state;
    if (!quote) throw new Error("The composer isn't shown.");
    return quote;
  }

  /** Lines such as "2 B30_WS 100.00". */
  get lines(): readonly string[] {
    return this.pane.lines.map(({ quantity, title, rate }) => `${quantity} ${title} ${rate}`.trim());
  }

  get notice(): string | undefined {
    return (this.state.quote?.notice ?? this.quote.notice)?.text;
  }

  async ready(): Promise<this> {
    this.app.quoteActions.showQuoteComposer();
    await this.app.catalogSync.atRest();
    await this.atRest();
    return this;
  }

  /** Waits until everything that was started is finished. */
  async atRest(): Promise<void> {
    const { quote } = this;
    do await nextTurn();
    while (
      quote.isBusy ||
      quote.choices.isReading ||
      quote.customer.isResolvingCustomer ||
      quote.shipping.isEstimatingShipping
    );
  }

  /** Adds an item, without waiting for its price. */
  press(sku: ShopSKU): void {
    this.app.search.search("", "items");
    this.send.selectItem(lineID(sku));
    this.send.addSelectedToQuote();
  }

  async add(sku: ShopSKU): Promise<void> {
    this.press(sku);
    await this.atRest();
  }

  /** Chooses a customer, without waiting for Books to find them. */
  async pick(name: string): Promise<void> {
    const { search, customers } = this.app;
    search.search(name, "customers");
    while (!customers.hasDirectory) await nextTurn();
    this.send.addSelectedToQuote();
    this.app.quoteActions.showQuoteComposer();
  }

  async choose(name: string): Promise<void> {
    await this.pick(name);
    await this.atRest();
  }

  /** Creates the quote, waits until it is loaded from Books, and returns to the composer. */
  async create(): Promise<void> {
    this.send.createOrOpenQuoteDraft();
    await this.atRest();
    await atRest(this.app);
    while (this.app.documents.quotes.due.isReading) await nextTurn();
    this.app.quoteActions.showQuoteComposer();
  }

  /** Changes the newest quote in Books, and its first line, as a colleague would. */
  changeInBooks(changes: JSONObject, line: JSONObject = {}): void {
    const documents = this.service.zoho.of(Documents);
    const [{ estimate_id, line_items } = {}] = documents.all("quotes");
    const [first, ...others] = objectArray(line_items) ?? [];
    documents.change("quotes", String(estimate_id), { line_items: [{ ...first, ...line }, ...others], ...changes });
  }

  /** Opens a design from the Plandrel, without waiting for its customer. */
  finishDesign(link: string): void {
    this.app.designHandoff.openDesignHandoff(PlandrelQuoteHandoff.parse(link));
  }

  async calculate(address: string): Promise<void> {
    this.send.setShippingDestination(address);
    this.send.calculateShipping();
    await this.atRest();
  }

  /** Opens the demo, and returns to the composer. */
  async lookAtDemo(): Promise<void> {
    this.send.tryDemo();
    this.app.connection.returnToConnectedCatalog();
    await this.ready();
  }

  /** Sends the last request of a route again, as if it reached the service only after the app had stopped waiting. */
  async landLate(route: string): Promise<void> {
    const asked = this.service.askedOf(route).at(-1);
    if (!asked) throw new Error(`Nothing was asked of ${route}.`);
    const [method, path] = asked.route.split(" ");
    if (method !== "POST") throw new Error("Only a write can land.");
    const body = stringifyJSON(asked.body);
    await this.service.transport({ url: `${MAKER.service}${path}`, method, headers: {}, body });
  }

  async sync(): Promise<void> {
    this.send.syncQuoteChoices();
    await this.atRest();
  }
}
