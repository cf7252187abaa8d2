/*
 * Holds what the simulated salespeople can do, as a table from which ShopDay picks by chance. A
 * deed gets a Visit, sends intents to its Seller's panel as clicks and typing would, and lets the
 * fake clock run in between. It does so with `wait`, during which the office or the colleague may
 * act too, or with `rest`, which only passes time. Several deeds then compare the panel, the
 * clipboard or a message with the service's records, and report a difference through `fault`.
 * Marks make typed texts unique, so that they can be recognized later.
 */
import { DocumentKind } from "../../core/documents/documentKind";
import { recipientKey } from "../../core/messages/recipients";
import { Pickup } from "../../core/pickups/pickup";
import type { JSONObject } from "../../core/values/json";
import { RefundBook } from "../service/money/refundBook";
import { saleState } from "../service/money/registerSales";
import { SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { Messages } from "../service/records/messages";
import { printedFrom } from "../service/records/printedDocument";
import { Documents } from "../service/zoho/zohoDocuments";
import { QUOTE_DEEDS } from "./quoteDeeds";
import { type Deed, lookAtCustomer, lookAtItem, save, type Visit } from "./shopVisit";

const SECOND = 1_000;
export const KINDS = DocumentKind.allCases;
/**
 * Kinds that the office changes too. shopRecords gives each of them the records in IDS.
 */
export const EDITED = ["quotes", "invoices", "salesOrders", "creditNotes"] as const;
/**
 * So few that the salespeople and the office often meet: four edited kinds with three ids make
 * twelve records.
 */
export const IDS = ["501", "502", "503"] as const;

/** Actions of the simulated salespeople, by their names in the log. */
export const SHOP_DEEDS: { readonly [what: string]: Deed } = {
  ...QUOTE_DEEDS,
  looks: ({ seller, chance }) => seller.look(chance.one(KINDS), chance.one(IDS)),
  filters: ({ seller, chance }) => seller.send("setStatusFilter", chance.one(["", "sent", "draft", "overdue"])),
  // Calls the app directly and not through `send`, so it doesn't add to the seller's `deeds`.
  leaves: ({ seller }) => seller.app.hidden(),
  "comes back": ({ seller }) => seller.app.shown(),
  "starts again": ({ seller }) => seller.restart(),

  /** Opens a notice over the panes, reads it and continues with an item. */
  async "reads what waits"({ seller, chance, rest }) {
    seller.app.shown();
    // Nothing may be waiting. The deed then ends after it has shown the app.
    const waiting = chance.one(seller.state.leftWork);
    if (!waiting) return;
    seller.send("openLeft", waiting.key);
    await rest(20 * SECOND);
    // The deed doesn't check what the notice opened, so it closes all three: pickups, message and
    // edit.
    seller.send("closePickups");
    seller.send("leaveMessage");
    seller.send("closeEdit");
    lookAtItem(seller);
    await rest(5 * SECOND);
  },

  async edits(visit) {
    const { seller, chance, mark, wait } = visit;
    seller.look(chance.one(EDITED), chance.one(IDS));
    seller.send("editSelected");
    await wait(3 * SECOND);
    // Read only after the wait, because the form needs time to open. If it has no line, a chosen
    // quantity isn't typed, but the deed still goes on to save.
    const [line] = seller.app.editors.current.record.form?.lines ?? [];
    const field = chance.one(["reference", "notes", "quantity"] as const);
    // With mark 12, a quantity becomes "12" and another field "Mark 12". ShopDay looks for exactly
    // these values when it checks whether a replaced one has come back.
    const text = field === "quantity" ? String(mark()) : `Mark ${mark()}`;
    if (field !== "quantity") seller.send("updateRecordEdit", field, text);
    else if (line) seller.send("updateRecordLine", line.key, field, text);
    // A colleague or the office may change the same record here, while the form is open with older
    // data.
    await wait();
    await save(visit, text);
  },

  /** Saves a record, then sends it and opens its PDF at once. Both must have the changes. */
  async "gives out what they have changed"({ seller, chance, mark, rest, zoho, wasInZoho, fault }) {
    const [kind, id, text] = [chance.one(EDITED), chance.one(IDS), `Mark ${mark()}`];
    seller.look(kind, id);
    seller.send("editSelected");
    await rest(5 * SECOND);
    seller.send("updateRecordEdit", "notes", text);
    seller.send("saveEdit");
    seller.send("leaveEdit");
    // At most a second, so the message and the PDF can be asked for while the save is still on its
    // way.
    await rest(chance.one([0, 100, 1_000]));
    const messages = zoho.of(Messages);
    // Keeps the list as it is before the message, so that the new link can be told apart below.
    // This relies on Messages putting a new array in place and not adding to this one.
    const { links } = messages;
    seller.send("messageDocument", id, "text");
    await rest(20 * SECOND);
    seller.send("closeMessage");
    seller.send("showPdf");
    let shown: JSONObject | undefined;
    // Not awaited, because the answer may need the fake clock, which moves only in the `rest`
    // below. Awaiting it here could block the deed for good.
    void seller.app.pdf.read().then(answer => (shown = "data" in answer ? printedFrom.get(answer.data) : undefined));
    await rest(20 * SECOND);
    seller.send("closePdf");
    // Either may be undefined, if no link was made or the PDF didn't arrive in time. Only a
    // document that was really given out is compared.
    const given = [messages.links.find(link => !links.includes(link))?.document, shown];
    const old = given.find(document => document && document.notes !== text);
    // The save may have been refused. Older notes are a fault only if the new text did reach Zoho.
    if (old && wasInZoho(text)) fault(`${text} was saved for ${kind} ${id}, and then "${old.notes}" was given out`);
  },

  async "edits the customer"(visit) {
    lookAtCustomer(visit.seller);
    await edit(visit, text => visit.seller.send("updateCustomerEdit", "company", text));
  },

  async "edits an item"(visit) {
    lookAtItem(visit.seller);
    await edit(visit, text => visit.seller.send("updateItemEdit", "description", text));
  },

  async "edits a package"(visit) {
    visit.seller.look("packages", visit.chance.one(IDS));
    await edit(visit, text => visit.seller.send("updatePackageEdit", "notes", text));
  },

  /** Leaves a message while it is being sent. It must be sent, or the salesperson must be told. */
  async "sends a quote"({ seller, chance, mark, wait, rest, zoho, fault }) {
    // Email is listed twice, which gives it two chances in three.
    const [id, channel] = [chance.one(IDS), chance.one(["email", "email", "text"] as const)];
    seller.look("quotes", id);
    seller.send("messageDocument", id, channel);
    await wait(5 * SECOND);
    // The mark makes the recipient unique, so that this message can be found among all those sent.
    // Adding 1000 keeps the last part of a phone number at four digits.
    const to = channel === "email" ? `ann${mark()}@mail.example` : `(614) 555-${1000 + mark()}`;
    // A message that is already written keeps its recipient. The checks below therefore use the
    // form's recipient and not `to`.
    if (!seller.app.messages.form?.isWritten) seller.send("updateMessage", "to", to);
    // Presses a second time if the message is still open after the first, as an impatient person
    // would. The wait between them ranges from none to 50 s.
    for (let presses = 0; presses < 2 && seller.state.message; presses += 1) {
      seller.send("sendMessage");
      await wait(chance.one([0, 1, 10, 50]) * SECOND);
    }
    // Taken before the message is left, because its recipient is needed afterwards.
    const { form } = seller.app.messages;
    // True only if the message is being sent at this moment. The other ways out make no promise
    // that it arrives, so the deed ends there without a check.
    const goesOut = form?.isSending && chance.happens(0.5);
    seller.send(goesOut ? "leaveMessage" : chance.one(["closeMessage", "leaveMessage"] as const));
    if (!goesOut) return;
    await rest(120 * SECOND);
    const { emails, texts } = zoho.of(Messages);
    // Looks for the recipient in the form that recipientKey gives it, or as typed if there is no
    // such form.
    const hasIt = JSON.stringify([emails, texts]).includes(recipientKey(channel, form.to) ?? form.to);
    const isFailure = ({ text }: { readonly text: string }) => text.toLowerCase().startsWith(`${channel} to `);
    // The salesperson counts as told if the message is open again, or if a notice that begins like
    // "email to" is waiting.
    const isTold = seller.state.message || seller.state.leftWork.some(isFailure);
    if (!hasIt && !isTold) fault(`The ${channel} to ${form.to} was sent off, and never left`);
  },

  /** Copies a payment link and pastes it, sometimes too early. Only a link of that quote may be pasted. */
  async "copies a link"({ seller, chance, zoho, wait, rest, fault }) {
    const id = chance.one(IDS);
    seller.look("quotes", id);
    await wait(5 * SECOND);
    const { detail } = seller.state.documents ?? {};
    // The pane may still show another record, whose links must not be used for this quote.
    const links = detail?.id === id ? (detail.square?.links ?? []) : [];
    if (links.length === 0) return;
    seller.send("copyPaymentLink", chance.one(links).id);
    const square = zoho.of(SquareLinks);
    // Pastes every 100 ms for 2 s, to catch a wrong link that is on the clipboard only briefly.
    for (let pastes = 0; pastes < 20; pastes += 1) {
      await rest(100);
      const { pasted } = seller;
      // Finds a link by the end of the pasted text. Other texts match nothing and are ignored, so
      // pasting too early is no fault in itself.
      const link = square.all.find(each => pasted.endsWith(`link=${each.id}`));
      if (link && !square.ofQuote(id).includes(link)) fault(`The customer of ${id} got the link ${pasted}`);
    }
  },

  /** Asks for one payment link for two quotes, and leaves before it is ready. */
  async "asks for two quotes at once"({ seller, chance, wait }) {
    // The first quote is the same each time, and the second is one of the other two.
    const [id, ...others] = IDS;
    seller.look("quotes", id);
    seller.send("beginPackage");
    seller.send("toggleQuoteInPackage", chance.one(others));
    await wait(5 * SECOND);
    seller.send("createPackageLink");
    // The sheet may close before, during or after the creation of the link, depending on this
    // wait.
    await wait(chance.one([0, 1, 10]) * SECOND);
    seller.send("closePackage");
    if (chance.happens(0.5)) lookAtItem(seller);
    // Copies something else while the link may still arrive, so that the two compete for the
    // clipboard.
    seller.send("copySelection");
    await wait();
  },

  /** Creates a quote for a new customer whose name Books already has. */
  async "takes somebody for new"({ seller, chance, wait }) {
    seller.send("clearQuote");
    lookAtItem(seller);
    seller.send("addSelectedToQuote");
    seller.send("startNewCustomerQuote");
    // shopRecords has a contact with this same name.
    seller.send("updateNewCustomer", { firstName: "Ann", lastName: "Smith", dealName: "Kitchen" });
    await wait(3 * SECOND);
    seller.send("createOrOpenQuoteDraft");
    await wait(chance.one([0, 1, 10]) * SECOND);
    // Often empties the composer while the quote may still be in creation.
    if (chance.happens(0.7)) seller.send("clearQuote");
    await wait();
  },

  async "moves money"(visit) {
    const { seller, chance, wait } = visit;
    seller.look("paymentsReceived", "901");
    seller.send("editSelected");
    await wait(5 * SECOND);
    // The invoice to which a part of the payment is applied. The field name contains its id, as in
    // `applied.501`.
    const id = chance.one(IDS);
    seller.send("addPaymentInvoice", id);
    seller.send("updatePaymentEdit", `applied.${id}`, chance.one(["0", "10", "20"]));
    await wait();
    await save(visit);
  },

  /** Creates a quote. Its total in Books must be the total shown at the click. */
  async creates({ seller, chance, zoho, mark, wait, fault }) {
    // Starts from an empty composer, because a quote left from an earlier deed would change the
    // total.
    seller.send("clearQuote");
    seller.send("switchMode", "items");
    seller.send("selectItem", "1");
    seller.send("addSelectedToQuote");
    lookAtCustomer(seller);
    seller.send("addSelectedToQuote");
    await wait(3 * SECOND);
    // The mark gives each quote its own quantity: mark 12 makes 112.
    seller.send("setQuantity", "1", String(100 + mark()));
    // Read just before the click, since the office may raise the price during the wait that
    // follows.
    const total = seller.state.quote?.totals.total;
    seller.send("createOrOpenQuoteDraft");
    if (chance.happens(0.5)) seller.send("switchMode", "quotes");
    await wait(10 * SECOND);
    const { createdEstimate } = seller.app.quote.state;
    // Undefined if the creation failed or isn't finished. There is then nothing to compare.
    const made = createdEstimate && zoho.of(Documents).find("quotes", createdEstimate.id);
    // The panel's total is formatted text, so all but digits and the point is removed: "$1,200.00"
    // becomes 1200.
    if (made && total && Number(made.total) !== Number(total.replace(/[^\d.]/g, ""))) {
      fault(`${createdEstimate.number} is for ${made.total}, and ${total} was asked for`);
    }
  },

  /** Loads the shown quote into the composer. No other quote may be loaded, even if a list refreshes. */
  async loads({ seller, chance, wait, fault }) {
    seller.look("quotes", chance.one(IDS));
    await wait();
    // Read after the wait and right before the click, so that it is the quote in sight at that
    // moment, even if it isn't the one that was opened.
    const number = seller.state.documents?.detail?.number;
    seller.send("addSelectedToQuote");
    await wait(10 * SECOND);
    const { booksQuote } = seller.app.quote.draft;
    // Compares only if a quote was in sight and one from Books was loaded. A load that failed is
    // no fault here.
    if (number && booksQuote && booksQuote.number !== number && seller.state.quote) {
      fault(`${booksQuote.number} was loaded in place of ${number}`);
    }
  },

  /** Copies a record. The text must have everything that the pane shows. */
  async copies({ seller, chance, wait, fault }) {
    if (chance.happens(0.6)) seller.look(chance.one(KINDS), chance.one([...IDS, "901"]));
    else chance.one([lookAtItem, lookAtCustomer])(seller);
    await wait();
    const { documents, customers, items } = seller.state;
    const { name, sku, price } = items?.detail ?? {};
    const { name: person, company, fields = [] } = customers?.detail ?? {};
    const { number, customer, status, notes, metrics = [] } = documents?.detail ?? {};
    const figures = [...fields, ...metrics].map(({ value }) => value);
    // What the pane shows at the click. Parts that it doesn't have are undefined, and are skipped
    // in the comparison.
    const shown = [name, sku, price, person, company, number, customer, status, notes, ...figures];
    // Index that the next copied text will get. If nothing is copied, the text counts as empty and
    // everything shown is reported as missing.
    const place = seller.copied.length;
    seller.send(items ? "copyAll" : "copySelection");
    await wait(0);
    const copied = seller.copied[place] ?? "";
    // "Not provided" only fills the place of a missing value, so the copied text may leave it out.
    const missing = shown.filter(text => text && text !== "Not provided" && !copied.includes(text));
    if (missing.length > 0) fault(`${missing} isn't in what was copied: ${copied}`);
  },

  async "hands over"({ seller, chance, wait }) {
    seller.send("showPickups");
    await wait();
    // The page may be missing or have no rows. In that case no action is sent.
    const row = chance.one(seller.app.pickups.schedule.page?.pickups ?? []);
    const action = row && chance.one(Pickup.actions(row));
    // Sends the revision of the row as it was read, together with the action chosen for that
    // state.
    if (action) seller.send("pickupAction", row.salesOrderID, action, "Balance due", row.revision);
    await wait();
    // Sometimes leaves the schedule open, so that ShopDay goes on comparing its states with the
    // service.
    if (chance.happens(0.7)) seller.send("closePickups");
  },

  async "asks for a deposit"({ seller, chance, wait }) {
    const id = chance.one(IDS);
    seller.look("quotes", id);
    await wait(5 * SECOND);
    seller.send("beginPaymentRequest");
    seller.send("setPaymentAmount", id, chance.one(["10.00", "25.00"]));
    seller.send("requestPayment", id);
    await wait();
  },

  /** Makes a sales order. The list must have it as soon as the panel names it. */
  async orders({ seller, chance, wait, fault }) {
    const id = chance.one(IDS);
    seller.look("quotes", id);
    await wait(5 * SECOND);
    seller.send("checkSalesOrder");
    await wait(10 * SECOND);
    seller.send("submitSalesOrder", id);
    await wait(10 * SECOND);
    const detail = seller.state.documents?.detail;
    // The title counts only if the pane still shows the quote from which the order was made.
    const title = detail?.id === id ? detail.salesOrder?.review?.submitted?.title : null;
    // Takes the order's number out of the title. Without one, the panel has named no order, and
    // nothing is checked.
    const number = /SO-\d+/.exec(title ?? "")?.[0];
    const { search, documents } = seller.app;
    const { salesOrders } = documents;
    seller.send("switchMode", "salesOrders");
    await wait(120 * SECOND);
    // A hidden panel isn't expected to have the order in its list.
    if (number && search.panelVisible && !salesOrders.records.some(order => order.number === number))
      fault(`${number} isn't in Sales orders`);
  },

  /** The customer pays on Square Register. The invoice must be found at once, and may be refunded. */
  async sells({ seller, chance, zoho, wait, fault }) {
    const id = chance.one(IDS);
    seller.look("quotes", id);
    await wait(5 * SECOND);
    seller.send("startCheckout", id);
    await wait(20 * SECOND);
    const register = zoho.of(SquareRegister);
    // The checkout may have failed or still be on its way. Without a sale that waits for payment,
    // the customer can't pay.
    const sale = register.ofQuote(id).find(each => saleState(each) === "awaiting_payment");
    if (!sale) return;
    // Pays at the register and not through the app, which has to find out by itself during the
    // next wait.
    register.collect(sale.id);
    await wait(120 * SECOND);
    // The card is read only while its quote is still shown. Anything else than a completed sale
    // with an invoice ends the deed.
    const card = seller.app.shownQuote?.id === id ? seller.app.checkouts.sale(id) : null;
    if (card?.state !== "completed" || !card.invoiceNumber) return;
    seller.send("switchMode", "invoices");
    // Removes a filter from an earlier deed, which could hide the new invoice.
    seller.send("setStatusFilter", "");
    seller.send("setQuery", card.invoiceNumber);
    await wait(30 * SECOND);
    const { selected } = seller.app.documents.invoices;
    // The search for the number must also have selected the invoice, and not merely listed it.
    if (selected?.number !== card.invoiceNumber) fault(`${card.invoiceNumber} was just paid, and isn't found`);
    else if (chance.happens(0.5)) await giveBack({ seller, zoho, wait }, selected.id);
    seller.send("setQuery", "");
  },

  // ShopDay.do compares this name to leave the idle time running, so a new name must be changed
  // there too.
  waits: () => {},
};

/**
 * Common course of the shorter edits: the caller opens the record and says which field `type`
 * fills. The second wait leaves room for somebody else's change before the save.
 */
async function edit(visit: Visit, type: (text: string) => void): Promise<void> {
  visit.seller.send("editSelected");
  await visit.wait(3 * SECOND);
  const text = `Mark ${visit.mark()}`;
  type(text);
  await visit.wait();
  await save(visit, text);
}

/**
 * Refunds the whole invoice. The reason is given before the start, and the pauses let the refund
 * sheet load its data.
 */
async function giveBack({ seller, zoho, wait }: Pick<Visit, "seller" | "zoho" | "wait">, id: string): Promise<void> {
  await wait(5 * SECOND);
  seller.send("openRefund", id);
  seller.send("refundEverything", id);
  seller.send("refundReason", id, "Damaged");
  await wait(10 * SECOND);
  seller.send("startRefund", id);
  await wait(10 * SECOND);
  const book = zoho.of(RefundBook);
  // Runs the check on all refunds in the book, including those from earlier deeds.
  for (const refund of book.all) book.check(refund);
}
