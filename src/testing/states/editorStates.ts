import type { PanelState } from "../../core/panel/panelView";
import { type EditedKind, RecordKind } from "../../core/records/recordKind";
import { type JSONObject, objectArray } from "../../core/values/json";
import { Editing } from "../people/editing";
import { MemoryService } from "../service/memoryService";
import { readRoute, saveRoute } from "../service/records/records";
import { Refusal } from "../service/routes";
import { showroom } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { shown } from "./quoteStates";

const ADDRESS = { address: "482 Maple Street", street2: "Suite 4", city: "Columbus", state: "OH", zip: "43215" };
const TEXTS = {
  reference_number: "Kitchen",
  notes: "Thank you for your business.",
  terms: "50 % with the order, the rest before delivery.",
  billing_address: ADDRESS,
  shipping_address: ADDRESS,
};
const LONG: JSONObject = {
  customer_name: "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC",
  reference_number: "Second floor apartment above the showroom, kitchen with pantry",
  currency_code: "CAD",
};

/** Service with a document that has `count` lines. */
export function sold(kind: EditedKind, changes: JSONObject = {}, count = 3): MemoryService {
  const zoho = showroom();
  const lines = Array.from({ length: count }, (_, place) =>
    zohoLine(`${600 + place}`, zoho.items[place % zoho.items.length] ?? {}, 1 + (place % 3)),
  );
  const total = lines.reduce((sum, { rate, quantity }) => sum + Number(rate) * Number(quantity), 0);
  const amounts = { line_items: lines, sub_total: total, total, balance: total };
  const people = { salesperson_id: "71", salesperson_name: "Dana Whitfield" };
  const documentKind = RecordKind.documentKind(kind);
  const document = zohoDocument(documentKind, "501", { status: "draft", ...amounts, ...people, ...TEXTS, ...changes });
  zoho.of(Documents).add(documentKind, document);
  return new MemoryService(zoho);
}

const editing = (...sale: Parameters<typeof sold>) => Editing.at(sale[0], sold(...sale));

async function edited(...sale: Parameters<typeof sold>): Promise<PanelState> {
  return shown(await editing(...sale));
}

/** Every state of the document editor and its notices, for tests of the page. */
export const EDITORS = {
  quote: () => edited("quote", { expiry_date: "2026-02-04" }),
  salesOrder: () => edited("salesOrder", LONG),
  retainerInvoice: () => edited("retainerInvoice"),
  creditNote: () => edited("creditNote"),
  long: () => edited("invoice", LONG, 40),
  notEditable: () => edited("quote", { status: "invoiced" }),
  async picking() {
    const at = await editing("quote");
    at.send.addRecordSection("header");
    at.send.addRecordSection("subtotal");
    at.send.openRecordPicker(at.record.lines[0]?.key);
    at.send.setRecordPickerQuery("B3");
    return shown(at);
  },
  /** One line already has its new item, and waits for its rate from the price list. */
  async pickingAtTrade() {
    const at = await editing("quote", { pricebook_name: "Trade" });
    for (const line of at.record.lines.slice(0, 2)) {
      at.send.openRecordPicker(line.key);
      at.send.setRecordPickerQuery("B3");
      if (line.first) at.send.pickRecordItem(null);
    }
    return shown(at);
  },
  async confirming() {
    const at = await editing("invoice");
    at.typeLine(0, "quantity", "2");
    at.send.updateRecordCharge("shipping", "75");
    at.send.saveEdit();
    return shown(at);
  },
  /** One line has a discount, so only Books can calculate its new amount. */
  async confirmingDiscounted() {
    const at = await Editing.beside("invoice", sold("invoice"));
    const [first, ...others] = objectArray(at.inZoho.line_items) ?? [];
    at.changeInZoho({
      line_items: [{ ...first, discount: "10%", item_total: 71.1 }, ...others],
      sub_total: undefined,
    });
    await at.open();
    at.typeLine(0, "quantity", "2");
    at.typeLine(1, "quantity", "3");
    at.send.saveEdit();
    return shown(at);
  },
  async saved() {
    const at = await editing("invoice");
    at.type("reference", "Kitchen, second floor");
    await at.save();
    return shown(at);
  },
  async doubtful() {
    const at = await editing("quote");
    at.service.next(saveRoute("quote"), { answer: "dropped", landed: true });
    at.type("reference", "Kitchen, second floor");
    await at.save();
    return shown(at);
  },
  /** The save was refused after the user had left the editor. */
  async refused() {
    const at = await editing("quote");
    const error = "This quote was accepted by the customer today, and can't be changed any more.";
    at.service.next(saveRoute("quote"), { answer: new Refusal(400, { error }) });
    at.type("reference", "Kitchen, second floor");
    at.send.saveEdit();
    at.send.leaveEdit();
    await at.app.editors.settled;
    return shown(at);
  },
  async problem() {
    const at = await editing("quote");
    at.typeLine(0, "rate", "12,34");
    return shown(at);
  },
  async unread() {
    const at = await Editing.beside("quote", sold("quote"));
    at.service.next(readRoute("quote"), { answer: "dropped" });
    await at.open();
    return shown(at);
  },
  async reading() {
    const at = await Editing.beside("quote", sold("quote"));
    at.service.hold(readRoute("quote"));
    at.send.editSelected();
    return shown(at);
  },
} as const;
