/*
 * Brings the record editor into its states by using the app as a person would, against a service
 * in memory. Editing.of() puts a document into the service and looks it up, open() starts the
 * editor and waits for it, and the entries of EDITORS then send intents and read the panel state.
 * Answers that should fail or hang must be arranged before the intent that asks for them. An
 * intent that starts a save or a load needs rest() before the state is read, unless the unfinished
 * moment is what should be shown.
 */
import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import type { EditedKind } from "../../core/records/recordKind";
import { RecordKind } from "../../core/records/recordKind";
import type { JSONObject } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { testWindows } from "../models";
import { lookUp, officeModelAt } from "../office";
import { MemoryService } from "../service/memoryService";
import { readRoute, saveRoute } from "../service/records";
import { showroom } from "../service/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zohoDocuments";
import { BUILD } from "./panelStates";

const ADDRESS = { address: "482 Maple Street", street2: "Suite 4", city: "Columbus", state: "OH", zip: "43215" };
/**
 * Passed as changes, so these long texts replace the document's usual reference, and the currency
 * becomes a foreign one.
 */
const LONG: JSONObject = {
  customer_name: "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC",
  reference_number: "Second floor apartment above the showroom, kitchen with pantry",
  currency_code: "CAD",
};

/**
 * One app with its service and its intents, so that a state can steer both sides: what the person
 * does and what the service answers.
 */
class Editing {
  readonly send: ReturnType<typeof panelIntents>;

  constructor(
    readonly app: AppModel,
    readonly service: MemoryService,
  ) {
    this.send = panelIntents(app, testWindows());
  }

  static async of(kind: EditedKind, changes: JSONObject = {}, lines = 3): Promise<Editing> {
    const zoho = showroom();
    const items = zoho.items.slice(0, lines);
    // Line IDs count up from 600 and quantities go 1, 2, 3, 1 and so on. When there are fewer
    // items than lines, the items start over: with 5 items, the line at place 7 gets items[2].
    const line_items = Array.from({ length: lines }, (_, place) => ({
      ...zohoLine(`${600 + place}`, items[place % items.length] ?? {}, 1 + (place % 3)),
    }));
    // Subtotal, total and balance all take this sum, so the document carries no tax or charge. It
    // is not worked out again if the changes bring other lines.
    const sum = line_items.reduce((total, line) => total + Number(line.rate) * Number(line.quantity), 0);
    // The changes are spread last, which lets a state replace a default, such as "draft" by
    // "invoiced".
    const document = zohoDocument(RecordKind.documentKind(kind), "501", {
      ...{ status: "draft", line_items, sub_total: sum, total: sum, balance: sum, reference_number: "Kitchen" },
      ...{ notes: "Thank you for your business.", terms: "50 % with the order, the rest before delivery." },
      ...{ salesperson_id: "71", salesperson_name: "Dana Whitfield", expiry_date: "2026-02-04" },
      ...{ billing_address: ADDRESS, shipping_address: ADDRESS },
      ...changes,
    });
    // The document has to be in place before the lookup below asks for it by the ID 501.
    zoho.of(Documents).add(RecordKind.documentKind(kind), document);
    const service = new MemoryService(zoho);
    return new Editing(await lookUp(officeModelAt(service), RecordKind.documentKind(kind), "501"), service);
  }

  async open(): Promise<this> {
    // This intent names no record, so the lookup in of() must have come first.
    this.send.editSelected();
    return this.rest();
  }

  async rest(): Promise<this> {
    const { record } = this.app.editors;
    // Waits at least once before it looks, which gives a load or save just begun time to show.
    // There is no limit: with a held answer this would go on for ever.
    do await new Promise(resolve => setTimeout(resolve));
    while (record.isLoading || record.isSaving);
    // One more round, for work that follows after the flags have fallen.
    await new Promise(resolve => setTimeout(resolve));
    return this;
  }

  get line(): string {
    // Read at each use, so it gives whatever line is first by then, and an empty key when no form
    // is open or it has no lines.
    return this.app.editors.record.form?.lines[0]?.key ?? "";
  }

  get state(): PanelState {
    // Built anew at each read, so read it after the last intent.
    return panelState(this.app, ...BUILD);
  }
}

async function editing(kind: EditedKind, changes: JSONObject = {}, lines = 3): Promise<Editing> {
  return (await Editing.of(kind, changes, lines)).open();
}

/** All that the sheet can look like. */
export const EDITORS = {
  quote: async () => (await editing("quote")).state,
  salesOrder: async () => (await editing("salesOrder", LONG)).state,
  retainerInvoice: async () => (await editing("retainerInvoice")).state,
  creditNote: async () => (await editing("creditNote")).state,
  async sections() {
    const at = await editing("quote");
    at.send.addRecordSection("header");
    at.send.addRecordSection("subtotal");
    at.send.openRecordPicker(at.line);
    at.send.setRecordPickerQuery("B3");
    return at.state;
  },
  async confirming() {
    const at = await editing("invoice");
    at.send.updateRecordLine(at.line, "quantity", "2");
    at.send.updateRecordCharge("shipping", "75");
    // The state is read straight after this, without rest(), because changed amounts bring up a
    // question instead of a save.
    at.send.saveEdit();
    return at.state;
  },
  async saved() {
    const at = await editing("invoice");
    at.send.updateRecordEdit("reference", "Kitchen, second floor");
    at.send.saveEdit();
    return (await at.rest()).state;
  },
  async doubtful() {
    const at = await editing("quote");
    // Arranged before saveEdit, since it applies to the next request on that route.
    at.service.next(saveRoute("quote"), { answer: "dropped", landed: true });
    at.send.updateRecordEdit("reference", "Kitchen, second floor");
    at.send.saveEdit();
    return (await at.rest()).state;
  },
  async unread() {
    // Uses of() rather than editing(), so that the failing answer can be set between the lookup
    // and the opening.
    const at = await Editing.of("quote");
    at.service.next(readRoute("quote"), { answer: "dropped" });
    return (await at.open()).state;
  },
  async reading() {
    const at = await Editing.of("quote");
    at.service.hold(readRoute("quote"));
    // Sent directly instead of through open(), whose wait would never end while the read is held.
    at.send.editSelected();
    return at.state;
  },
  async notEditable() {
    return (await editing("quote", { status: "invoiced" })).state;
  },
  async problem() {
    const at = await editing("quote");
    at.send.updateRecordLine(at.line, "rate", "12,34");
    return at.state;
  },
  long: async () => (await editing("invoice", LONG, 200)).state,
} as const;
