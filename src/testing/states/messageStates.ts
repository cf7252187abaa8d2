import type { PanelState } from "../../core/panel/panelView";
import { dec } from "../../core/values/decimal";
import { annsDocuments, DOCUMENT, Messaging } from "../people/messaging";
import { MemoryService } from "../service/memoryService";
import { payAhead } from "../service/money/recordClaim";
import { LINK_DOCUMENT, SEND_TEXT } from "../service/records/messages";
import { Refusal } from "../service/routes";
import { ZOHO, ZOHO_WRITE, zohoSays } from "../service/zoho/zoho";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { shown } from "./quoteStates";

const EMAIL = `${ZOHO_WRITE}?path=invoices/501/email`;
const LONG_NUMBER = "INV-COLUMBUS-2026-000000184-REVISED";

async function writing(channel: "email" | "text", changes = {}): Promise<Messaging> {
  const zoho = annsDocuments();
  zoho.of(Documents).change("invoices", DOCUMENT, changes);
  const at = await Messaging.at("invoices", undefined, new MemoryService(zoho));
  await at.open(channel);
  return at;
}

/** Every state of the message sheet, for tests of the page. */
export const MESSAGES = {
  email: async () => shown(await writing("email")),
  text: async () => shown(await writing("text")),
  async loading() {
    const at = await Messaging.at("invoices");
    at.service.hold(`${ZOHO}?path=contacts/201`);
    at.send.messageDocument(DOCUMENT, "email");
    return shown(at);
  },
  async sending() {
    const at = await writing("email");
    at.service.hold(EMAIL);
    at.send.sendMessage();
    return shown(at);
  },
  async tooLong() {
    const at = await writing("text");
    at.send.updateMessage("body", `${at.sheet?.body} ${"We deliver on Tuesdays and Fridays. ".repeat(24)}`);
    await at.press();
    return shown(at);
  },
  async notFilledIn() {
    const at = await Messaging.at("invoices");
    at.service.next(`${ZOHO}?path=contacts/201`, { answer: "dropped" });
    await at.open("email");
    return shown(at);
  },
  async refused() {
    const at = await writing("email");
    at.service.next(EMAIL, { answer: zohoSays(400, { code: 4, message: "No such address." }) });
    await at.press();
    return shown(at);
  },
  async changed() {
    const at = await writing("text");
    at.documents.change("invoices", DOCUMENT, { total: 950, balance: 950, due_date: "2026-02-04" });
    at.service.zoho.of(Contacts).change("201", { mobile: "614 555 0199" });
    await at.press();
    return shown(at);
  },
  async unconfirmed() {
    const at = await writing("text");
    at.service.next(SEND_TEXT, { answer: "dropped" });
    await at.press();
    return shown(at);
  },
  async sendAgain() {
    const at = await writing("text");
    at.service.next(SEND_TEXT, { answer: "dropped" });
    await at.press();
    await at.press();
    return shown(at);
  },
  async unusedDeposit() {
    const zoho = annsDocuments();
    const documents = zoho.of(Documents);
    payAhead(documents, { ...documents.find("invoices", DOCUMENT), estimate_number: "Measuring" }, dec("150"), "Cash");
    const at = await Messaging.at("invoices", undefined, new MemoryService(zoho));
    await at.open("text");
    await at.press();
    return shown(at);
  },
  async noLink() {
    const at = await Messaging.at("invoices");
    at.service.always(LINK_DOCUMENT, { answer: new Refusal(404) });
    await at.open("text");
    at.send.updateMessage("to", "555-0101");
    await at.press();
    return shown(at);
  },
  async longNames() {
    const at = await writing("email", { invoice_number: LONG_NUMBER });
    const addresses = ["accounts-payable", "maximiliana.abernathy-featherstonehaugh", "site-office"];
    at.send.updateMessage("to", addresses.map(name => `${name}@fine-millwork.example`).join(", "));
    at.send.updateMessage(
      "subject",
      `${at.sheet?.subject} for the Worthington Hills clubhouse, second phase, pantries`,
    );
    at.send.updateMessage("body", Array.from({ length: 40 }, (_, line) => `${line + 1} cabinets`).join("\n"));
    return shown(at);
  },
} satisfies Record<string, () => Promise<PanelState>>;

/** Panel with an invoice, and the messages that were sent about it. */
export async function sentMessages(): Promise<PanelState> {
  const at = await writing("email");
  await at.press();
  await at.open("text");
  await at.press();
  await at.open("email");
  at.send.updateMessage("to", "maximiliana.abernathy-featherstonehaugh@accounts-payable.fine-millwork.example");
  at.service.next(EMAIL, { answer: "dropped" });
  await at.press();
  at.send.closeMessage();
  return shown(at);
}
