import { expect } from "vitest";
import type { Files } from "../../app/storage/files";
import { MAKER } from "../../core/maker";
import type { NewCustomerIntents } from "../../core/newCustomers/newCustomerView";
import { PlandrelQuoteHandoff } from "../../core/quote/plandrel/quoteHandoff";
import type { QuotePaneState } from "../../core/quote/quoteView";
import { type JSONObject, objectArray, stringifyJSON } from "../../core/values/json";
import { aMomentLater } from "../computer/fakeTime";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { SquareRegister } from "../service/money/squareRegister";
import { ZOHO, ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Books, EXEMPTION_IDS, TAX_IDS } from "../service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { AtPanel } from "./atPanel";
import { atRest, lookUp, officeModelAt } from "./office";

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

/** `smallShop` with more customers. Joan and Kim have addresses, to which a delivery costs $175 and $315. */
export function busyShop(): ZohoRecords {
  const zoho = smallShop();
  const at = (address: string) => ({ shipping_address: { address, city: "Dayton" } });
  zoho.of(Contacts).all = [
    ...zoho.of(Contacts).all,
    zohoContact("22", "Maria Lopez"),
    zohoContact("23", "Tom Lopez"),
    zohoContact("24", "Joe Walker"),
    zohoContact("25", "John Smithers", { mobile: "614 555 0124" }),
    zohoContact("26", "Joan Near", at("500 Oak Lane")),
    zohoContact("27", "Kim Far", at("900 Elm Street")),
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
  static with(...skus: readonly ShopSKU[]): Promise<Quoting> {
    return Quoting.in(smallShop(), ...skus);
  }

  static async in(shop: ZohoRecords, ...skus: readonly ShopSKU[]): Promise<Quoting> {
    const quoting = await new Quoting(new MemoryService(shop)).ready();
    for (const sku of skus) await quoting.add(sku);
    return quoting;
  }

  static async forAnn(...skus: readonly ShopSKU[]): Promise<Quoting> {
    const quoting = await Quoting.with(...skus);
    await quoting.choose("Ann");
    return quoting;
  }

  /** Creates Ann's quote in Books. */
  static async createdForAnn(...skus: readonly ShopSKU[]): Promise<Quoting> {
    const quoting = await Quoting.forAnn(...skus);
    await quoting.create();
    return quoting;
  }

  get quote() {
    return this.app.quote;
  }

  get books(): Books {
    return this.service.zoho.of(Books);
  }

  /** Created quotes, the newest first. */
  get inBooks(): readonly JSONObject[] {
    return this.service.zoho.of(Documents).all("quotes");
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

  /** Notices about unfinished work that was left for another quote. */
  get waiting(): readonly string[] {
    return this.state.leftWork.map(({ text }) => text);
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

  /** Presses Create. Quotes opens if the quote was created. */
  async pressCreate(): Promise<void> {
    this.send.createOrOpenQuoteDraft();
    await this.atRest();
  }

  /** Creates the quote, waits until it is loaded from Books, and returns to the composer. */
  async create(): Promise<void> {
    await this.pressCreate();
    await atRest(this.app);
    while (this.app.documents.quotes.due.isReading) await nextTurn();
    this.app.quoteActions.showQuoteComposer();
  }

  /**
   * Creates the quote, and confirms each question once there was time to read it. Returns how often Create was pressed.
   */
  async createAndConfirm(): Promise<number> {
    const before = this.inBooks.length;
    for (let presses = 1; presses <= 3; presses += 1) {
      await this.create();
      if (this.inBooks.length > before) return presses;
      aMomentLater();
    }
    throw new Error(`The quote wasn't created: ${this.notice}`);
  }

  async copy(): Promise<void> {
    this.send.copyQuoteDraft();
    await this.atRest();
  }

  /** Loads the newest quote from Books. */
  async load(): Promise<void> {
    await lookUp(this.app, "quotes");
    this.send.addSelectedToQuote();
    await this.atRest();
  }

  /** Takes off what was entered for other customers. */
  async takeOff(): Promise<void> {
    this.send.takeOffInherited();
    await this.atRest();
  }

  /** Fills in the form for a customer whom Zoho doesn't have yet. */
  async fillIn(customer: Parameters<NewCustomerIntents["updateNewCustomer"]>[0]): Promise<void> {
    this.send.startNewCustomerQuote();
    await this.atRest();
    this.send.updateNewCustomer(customer);
  }

  takePercentOff(percentage: string): void {
    this.send.setDiscountKind("percentage");
    this.send.setDiscountText(percentage);
  }

  /** Changes the newest quote in Books, and its first line, as a colleague would. */
  changeInBooks(changes: JSONObject, line: JSONObject = {}): void {
    const documents = this.service.zoho.of(Documents);
    const [{ estimate_id, line_items } = {}] = documents.all("quotes");
    const [first, ...others] = objectArray(line_items) ?? [];
    documents.change("quotes", String(estimate_id), { line_items: [{ ...first, ...line }, ...others], ...changes });
  }

  /** Adds a deposit of $50 that Ann has paid on her first quote. */
  payDeposit(): void {
    const of = { customer_id: "11", customer_name: "Ann Plain", project_or_estimate_name: "QT-00001" };
    const deposit = zohoDocument("retainerInvoices", "699", { ...of, total: 50, balance: 0, status: "paid" });
    this.service.zoho.of(Documents).add("retainerInvoices", deposit);
  }

  /** Takes the payment for the newest quote in cash on Square Register, and returns to the composer. */
  async collectCash(): Promise<void> {
    const { app, send, service } = this;
    const id = String(this.inBooks[0]?.estimate_id);
    const sale = () => app.checkouts.sale(id);
    send.switchMode("quotes");
    app.documents.quotes.selectByID(id);
    await atRest(app);
    send.startCheckout(id);
    await expect.poll(() => sale()?.state).toBe("awaiting_payment");
    service.zoho.of(SquareRegister).collect(sale()?.id, "cash");
    send.checkCheckout(sale()?.id ?? "");
    await expect.poll(() => sale()?.paid).toBe(true);
    await atRest(app);
    app.quoteActions.showQuoteComposer();
  }

  /** Opens a design from the Plandrel, without waiting for its customer. */
  finishDesign(link: string): void {
    this.app.designHandoff.openDesignHandoff(PlandrelQuoteHandoff.parse(link));
  }

  /** Calculates the delivery, to the customer's own address if there is no other one. */
  async calculate(address?: string): Promise<void> {
    if (address === undefined) this.send.prepareShipping();
    else this.send.setShippingDestination(address);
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
