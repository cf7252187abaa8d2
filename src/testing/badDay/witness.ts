import { DocumentKind } from "../../core/documents/documentKind";
import { SearchMode } from "../../core/panel/searchMode";
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { RecordKind } from "../../core/records/recordKind";
import type { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { SAVE_CUSTOMER } from "../service/records/customers";
import { SAVE_ITEM } from "../service/records/items";
import { SEND_TEXT } from "../service/records/messages";
import { SAVE_PACKAGE } from "../service/records/packages";
import { CHANGE_PICKUP } from "../service/shop/pickups";
import type { Asked, StandIn } from "../service/standIn";
import { ZOHO_WRITE } from "../service/zoho/zoho";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import type { Seller } from "./seller";
import type { ShopHistories } from "./shopHistories";

/** Zoho's fields for the parts of a record that messages name. Parts not listed here are in the lines. */
const PARTS: { readonly [part: string]: readonly string[] } = {
  "the company": ["company_name"],
  "the notes": ["notes", "description"],
  "the reference": ["reference_number"],
  "the date": ["date", "expiry_date", "due_date", "shipment_date"],
};
/** Highest age of the app's list of quotes, in ms. */
const LIST_AGE = 40 * 60_000;
const LINES = ["line_items", "invoices"];

/** Record, with the search mode that shows it. */
interface Place {
  readonly mode: SearchMode;
  readonly id: string;
}

/** Knows from the service's log whether a statement in a salesperson's panel is true. */
export class Witness {
  /** Recipient of the message that was last open. */
  lastRecipient = "";
  /** Forms as they last were in the editor, by the record's name. */
  private readonly forms = new Map<string, object>();

  constructor(
    private readonly service: StandIn,
    private readonly seller: Seller,
    private readonly histories: ShopHistories,
  ) {}

  get zoho() {
    return this.service.zoho;
  }

  /**
   * True if the salesperson's last save of a record succeeded. `name` is a number such as "QT-501". Without it, the
   * record in the open editor counts.
   */
  wasSaved(name?: string): boolean {
    const record = name === undefined ? this.inEditor : this.find(name);
    return record !== null && this.wasDone(saveOf(record.mode), ({ body }) => body.id === record.id);
  }

  /** True if a save was requested, even if it failed. */
  wasSaveAsked(name?: string): boolean {
    const record = name === undefined ? this.inEditor : this.find(name);
    return record !== null && this.asked(saveOf(record.mode)).some(({ body }) => body.id === record.id);
  }

  /** True if the salesperson typed a text into the record's form that Zoho never had. Each text is typed only once. */
  hasUnsaved(name: string): boolean {
    const record = this.find(name);
    const texts = JSON.stringify(this.forms.get(name))?.match(/"Mark \d+"/g) ?? [];
    return record !== null && texts.some(text => !this.histories[record.mode].had(text));
  }

  /** True if the salesperson's last save of a payment succeeded. */
  wasPaymentSaved(): boolean {
    return this.wasDone(saveOf("paymentsReceived"), () => true);
  }

  wasPickupAsked(number: string): boolean {
    const order = this.find(number);
    return this.asked(CHANGE_PICKUP).some(({ body }) => body.salesorderId === order?.id);
  }

  /** True if the salesperson's last change of the pickup succeeded. */
  wasPickupChanged(number: string): boolean {
    const order = this.find(number);
    return this.wasDone(CHANGE_PICKUP, ({ body }) => body.salesorderId === order?.id);
  }

  /** True if anybody has changed the pickup. */
  hasPickupChanged(number: string): boolean {
    return this.histories.pickups.lastChanged(this.find(number)?.id ?? "") !== undefined;
  }

  /** True even if the pickup was undone later. */
  wasPickedUp(number: string): boolean {
    return this.histories.pickups.was(this.find(number)?.id ?? "", "state", "picked_up");
  }

  /** True if a quote was sent, but didn't reach Books. */
  wasQuoteLost(): boolean {
    const sent = this.asked(ZOHO_WRITE).filter(({ body }) => body.path === "estimates");
    return sent.some(asked => !this.service.done.includes(asked));
  }

  /** True if a message to this address or number was sent. Each message of a test has its own recipient. */
  hasReached(recipient: string): boolean {
    return this.messagesTo(recipient).some(message => this.service.done.includes(message));
  }

  wasWrittenTo(recipient: string): boolean {
    return this.messagesTo(recipient).length > 0;
  }

  get isSendingMessage(): boolean {
    return this.seller.app.messages.settled !== null;
  }

  /** Recipient of the unfinished message that a notice describes. */
  recipientOf(notice = ""): string {
    const waiting = this.seller.app.messages.leftWork.find(({ text }) => text === notice);
    return waiting?.key.split(" ").at(-1) ?? "";
  }

  /** Called after every change of the app. */
  follow(): void {
    this.lastRecipient = this.seller.app.messages.form?.to || this.lastRecipient;
    const { named, form } = this.seller.app.editors.open ?? {};
    if (named && form) this.forms.set(named.name, form);
  }

  /** Totals of the composer's quotes that aren't in Books. */
  get unsentTotals(): readonly string[] {
    const unsent = this.seller.app.quotes.all.filter(({ state }) => state.createdEstimate === null);
    return unsent.map(({ totals }) => Format.price(totals.total, "USD"));
  }

  /** True if the app sent a request of this route for the quote. */
  wasAsked(route: string, quote: string): boolean {
    const id = this.find(quote)?.id;
    return id !== undefined && this.asked(route).some(({ body }) => JSON.stringify(body).includes(`"${id}"`));
  }

  /** True if a quote in the composer has no customer. */
  get lacksCustomer(): boolean {
    return this.seller.app.quotes.all.some(({ draft }) => draft.customer === null);
  }

  /** True if a quote in the composer has a new customer with this name. */
  takesForNew(name: string): boolean {
    return this.seller.app.quotes.all.some(({ newCustomer }) => newCustomer.name === name);
  }

  get isWaiting(): boolean {
    return this.seller.waiting > 0;
  }

  get copied(): string {
    return this.seller.copied.at(-1) ?? "";
  }

  get hadTrouble(): boolean {
    return this.seller.troubledAt > 0;
  }

  /** True if the quote has this total, or had it when the app may have read the list. */
  readonly comesTo = (quoteID: string, total: Decimal): boolean => {
    const since = this.histories.quotes.overSince(quoteID, quote => fieldAmount(quote.total).eq(total));
    return since === null || Date.now() - since < LIST_AGE;
  };

  /** True if the item is on the quote in the composer. */
  readonly composes = (sku: string): boolean => this.seller.app.quote.draft.lines.some(line => line.sku === sku);

  /** True if somebody else was the last to change the record in the open editor, or the given part of it. */
  readonly isOthers = (part?: string): boolean => {
    const record = this.inEditor;
    if (!record) return false;
    const members = part === undefined ? undefined : (PARTS[part] ?? LINES);
    return this.histories[record.mode].lastChanged(record.id, members) !== this.seller.device;
  };

  /** Finds a record by its number, name or SKU. */
  readonly find = (name: string): Place | null => {
    const records = [
      ...DocumentKind.allCases.map(mode => [mode, this.zoho.of(Documents).all(mode)] as const),
      ["customers", this.zoho.of(Contacts).all] as const,
      ["items", this.zoho.items] as const,
    ];
    for (const [mode, rows] of records) {
      const { id: idKey, name: nameKey } = keysOf(mode);
      const found = rows.find(row => row[nameKey] === name);
      if (found) return { mode, id: String(found[idKey]) };
    }
    return null;
  };

  private get inEditor(): Place | null {
    const { named } = this.seller.app.editors.open ?? {};
    const mode = SearchMode.allCases.find(each => titleOf(each) === named?.what);
    return named && mode ? { mode, id: named.id } : null;
  }

  private messagesTo(recipient: string): readonly Asked[] {
    const to = recipient.includes("@") ? recipient : recipient.replace(/\D/g, "");
    const messages = [...this.asked(ZOHO_WRITE), ...this.asked(SEND_TEXT)];
    return messages.filter(({ body }) => JSON.stringify(body).includes(to));
  }

  private wasDone(route: string, isMeant: (asked: Asked) => boolean): boolean {
    const last = this.asked(route).findLast(isMeant);
    return last !== undefined && this.service.done.includes(last);
  }

  /** Requests of this route that the salesperson's app has sent. */
  private asked(route: string): readonly Asked[] {
    return this.service.askedOf(route).filter(({ headers }) => headers.device === this.seller.device);
  }
}

function keysOf(mode: SearchMode): { readonly id: string; readonly name: string } {
  if (DocumentKind.isKind(mode)) return { id: DocumentKind.idKey(mode), name: DocumentKind.numberKey(mode) };
  return mode === "customers" ? { id: "contact_id", name: "contact_name" } : { id: "item_id", name: "sku" };
}

/** Name that the editor gives to a record of this kind, such as "Customer". */
function titleOf(mode: SearchMode): string {
  if (DocumentKind.isKind(mode)) return DocumentKind.singular(mode);
  return mode === "customers" ? "Customer" : "Item";
}

function saveOf(mode: SearchMode): string {
  const kind = DocumentKind.isKind(mode) && RecordKind.fromDocumentKind(mode);
  if (kind) return `PUT ${RecordKind.path(kind)}`;
  return mode === "packages" ? SAVE_PACKAGE : mode === "customers" ? SAVE_CUSTOMER : SAVE_ITEM;
}
