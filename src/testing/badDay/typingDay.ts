import { vi } from "vitest";
import { DocumentKind } from "../../core/documents/documentKind";
import type { PanelIntents, PanelState } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import { RecordKind } from "../../core/records/recordKind";
import { smallShop } from "../people/quoting";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import type { Chance } from "./chance";
import { seededChance } from "./seededChance";
import { Seller } from "./seller";
import { SlowService } from "./slowService";

const PAUSES = [0, 0, 50, 300, 1_000, 3_000, 10_000];
const IDS = ["501", "502"] as const;
const COMPOSER = ["the composer"] as const;

type TypedIn = {
  [Name in keyof PanelIntents]: Parameters<PanelIntents[Name]> extends [string, string] ? Name : never;
}[keyof PanelIntents];

/** Something in which people type, for one record or for the composer's quote. */
interface Form {
  readonly owners: readonly string[];
  readonly open: (seller: Seller, id: string) => void;
  /** What it shows, and of which record. Null while it isn't in sight. */
  readonly shown: (state: PanelState, seller: Seller) => { readonly id: string; readonly texts: unknown } | null;
  readonly fields: readonly string[];
  readonly type: (seller: Seller, field: string, text: string, id: string) => void;
  readonly submit: (seller: Seller, id: string) => void;
  /** Goes on to something else, and keeps what was typed. */
  readonly leave?: (seller: Seller) => void;
  readonly drop: (seller: Seller, id: string) => void;
}

/** By names for the diary. */
const FORMS: { readonly [name: string]: Form } = {
  "edit quotes": editor("quotes", "updateRecordEdit", ["reference", "notes", "billing.city"]),
  "edit invoices": editor("invoices", "updateRecordEdit", ["reference", "terms", "shipping.city"]),
  "edit paymentsReceived": editor("paymentsReceived", "updatePaymentEdit", ["reference", "notes"]),
  "edit customers": editor("customers", "updateCustomerEdit", ["company", "lastName", "billing.city"]),
  message: {
    owners: IDS,
    open: (seller, id) => {
      goTo(seller, "quotes", id);
      seller.send("messageDocument", id, "email");
    },
    shown: ({ message }, { app }) => {
      const target = app.messages.form?.target;
      return message && target ? { id: target.id, texts: message } : null;
    },
    fields: ["subject", "body"],
    type: (seller, field, text) => seller.send("updateMessage", field as "subject" | "body", text),
    submit: seller => {
      seller.send("updateMessage", "to", "ann@mail.example");
      seller.send("sendMessage");
    },
    drop: seller => seller.send("closeMessage"),
  },
  "payment link": {
    owners: IDS,
    open: (seller, id) => {
      goTo(seller, "quotes", id);
      if (!seller.state.documents?.detail?.square?.form) seller.send("beginPaymentRequest");
    },
    shown: ({ documents }) => {
      const form = documents?.detail?.square?.form;
      return form ? { id: form.quoteID, texts: form } : null;
    },
    fields: ["amount"],
    type: (seller, _, text, id) => {
      const isLocked = seller.state.documents?.detail?.square?.form?.busy;
      if (!isLocked) seller.send("setPaymentAmount", id, text);
    },
    submit: (seller, id) => seller.send("requestPayment", id),
    drop: (seller, id) => seller.send("cancelPaymentRequest", id),
  },
  refund: {
    owners: IDS,
    open: (seller, id) => {
      goTo(seller, "invoices", id);
      if (!seller.state.documents?.detail?.refund?.editor) seller.send("openRefund", id);
    },
    shown: ({ documents }) => {
      const form = documents?.detail?.refund?.editor;
      return form ? { id: form.invoiceID, texts: form } : null;
    },
    fields: ["reason"],
    type: (seller, _, text, id) => seller.send("refundReason", id, text),
    submit: (seller, id) => seller.send("startRefund", id),
    drop: (seller, id) => seller.send("closeRefund", id),
  },
  "paste a list": {
    owners: COMPOSER,
    open: seller => seller.send("requestPasteList"),
    shown: ({ pasted }) => pasted && { id: COMPOSER[0], texts: pasted },
    fields: ["text"],
    type: (seller, _, text) => seller.send("typePasted", text),
    submit: () => {},
    drop: seller => seller.send("closePasted"),
  },
  composer: {
    owners: COMPOSER,
    open: seller => !seller.state.quote && seller.send("toggleQuoteComposer"),
    shown: ({ quote }) => quote && { id: COMPOSER[0], texts: quote.picture },
    fields: ["prospectName", "project"],
    type: (seller, field, text) => seller.send("setSheet", field as "project", text),
    submit: () => {},
    drop: seller => seller.send("clearQuote"),
  },
};

/** Somebody types everywhere, leaves in the middle, and looks for it all in the end. */
export class TypingDay {
  readonly diary: string[] = [];
  readonly faults: string[] = [];
  private readonly chance: Chance;
  private readonly service: SlowService;
  private readonly seller: Seller;
  /** What was typed last in each field, by form, record and field, unless the person has dropped it. */
  private readonly typed = new Map<string, string>();
  private marks = 0;

  constructor(seed: number) {
    this.chance = seededChance(seed);
    this.service = new SlowService(twoOfEach(), this.chance);
    this.seller = new Seller(this.service, "FRONT-DESK");
  }

  /** The lists arrive. */
  async begin(): Promise<void> {
    for (const mode of ["customers", "quotes", "invoices", "paymentsReceived"] as const) {
      this.seller.send("switchMode", mode);
      await vi.advanceTimersByTimeAsync(20_000);
    }
    this.service.isWell = false;
  }

  async step(): Promise<void> {
    const { chance, seller } = this;
    if (chance.happens(0.2)) await this.happen();
    const name = this.inSight;
    const isFree = !seller.app.covers.blocksPanelShortcuts;
    if (name && chance.happens(isFree ? 0.5 : 0.9)) this.use(name);
    else if (isFree) this.open(chance.one(Object.keys(FORMS)));
    await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
    this.look();
  }

  /** All is well again, and the person goes back to each form. */
  async end(): Promise<void> {
    const { seller, service } = this;
    service.isWell = true;
    await this.comeBack();
    await vi.advanceTimersByTimeAsync(400_000);
    for (let name = this.inSight; name && seller.app.covers.blocksPanelShortcuts; name = this.inSight) {
      this.find(name);
      FORMS[name]?.drop(seller, "");
      await vi.advanceTimersByTimeAsync(1_000);
    }
    for (const name of Object.keys(FORMS)) {
      for (const id of FORMS[name]?.owners ?? []) {
        if (![...this.typed.keys()].some(place => place.startsWith(`${name}, ${id}, `))) continue;
        for (const _ of "12") {
          this.open(name, id); // The list may still be on its way.
          await vi.advanceTimersByTimeAsync(5_000);
        }
        this.find(name);
        if (seller.app.covers.blocksPanelShortcuts) FORMS[name]?.drop(seller, id);
      }
    }
    for (const [place, text] of this.typed) this.faults.push(`${text} is gone: ${place}`);
  }

  /** Signs in for as long as it takes, and has the account read. */
  private async comeBack(): Promise<void> {
    const { seller } = this;
    do {
      seller.signInAgain();
      seller.app.shown();
      await vi.advanceTimersByTimeAsync(3_000);
    } while (!seller.app.connection.zoho);
  }

  /** The form that lies over the others. */
  private get inSight(): string | undefined {
    const { state } = this.seller;
    return Object.keys(FORMS).find(name => FORMS[name]?.shown(state, this.seller));
  }

  private open(name: string, id = this.chance.one(FORMS[name]?.owners ?? [])): void {
    this.diary.push(`opens ${name}, ${id}`);
    FORMS[name]?.open(this.seller, id);
  }

  private use(name: string): void {
    const { chance, seller } = this;
    const form = FORMS[name] as Form;
    const id = form.shown(seller.state, seller)?.id ?? "";
    const what = chance.one(["types", "types", "types", "types", "submits", "submits", "drops", "leaves"] as const);
    this.diary.push(`${what}: ${name}, ${id}`);
    if (what === "submits") form.submit(seller, id);
    else if (what === "leaves") form.leave?.(seller);
    else if (what === "types") this.type(form, name, id);
    else {
      const isSaving = seller.state.editor?.saving ?? false; // That isn't called back.
      form.drop(seller, id);
      const isOpen = isSaving || (name !== "composer" && form.shown(seller.state, seller)?.id === id);
      for (const place of this.typed.keys())
        if (!isOpen && place.startsWith(`${name}, ${id}, `)) this.typed.delete(place);
    }
  }

  /** A locked field takes nothing. */
  private type(form: Form, name: string, id: string): void {
    this.marks += 1;
    const [field, text] = [this.chance.one(form.fields), `Mark-${this.marks}.`];
    form.type(this.seller, field, text, id);
    const isTaken = JSON.stringify(form.shown(this.seller.state, this.seller)).includes(text);
    if (isTaken) this.typed.set(`${name}, ${id}, ${field}`, text);
  }

  private async happen(): Promise<void> {
    const { chance, seller, service } = this;
    const kind = chance.one(["quotes", "invoices", "paymentsReceived"] as const);
    const happenings: { readonly [what: string]: () => void | Promise<void> } = {
      "a sync": () => seller.send("syncActiveMode"),
      "a colleague": () => service.zoho.of(Documents).change(kind, chance.one(IDS), { notes: `Call ${this.marks}` }),
      "a walk to the demo": async () => {
        seller.app.connection.useDemo();
        await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
        seller.app.connection.returnToConnectedCatalog();
      },
      "a sign-in that has ended": async () => {
        seller.loseSignIn();
        await vi.advanceTimersByTimeAsync(3_000);
        await this.comeBack();
      },
    };
    const what = chance.one(Object.keys(happenings));
    this.diary.push(what);
    await happenings[what]?.();
  }

  /** Nothing stands on a record, or was sent for one, for which it wasn't typed. */
  private look(): void {
    const { seller, service } = this;
    const { state } = seller;
    const sent = service.done.splice(0).map(({ route, body }) => ({ route, text: JSON.stringify(body) }));
    for (const [place, text] of this.typed) {
      const [name = "", id = ""] = place.split(", ");
      for (const [other, form] of Object.entries(FORMS)) {
        const shown = form.shown(state, seller);
        const isOwn = other === name && shown?.id === id;
        if (!isOwn && JSON.stringify(shown).includes(text)) this.faults.push(`${text} of ${place} is in ${other}`);
      }
      const request = sent.find(each => each.text.includes(text));
      if (request && !request.text.includes(id)) this.faults.push(`${text} of ${place} went to ${request.route}`);
      if (request) this.typed.delete(place);
    }
  }

  private find(name: string): void {
    this.look();
    const shown = JSON.stringify(FORMS[name]?.shown(this.seller.state, this.seller));
    for (const [place, text] of this.typed) {
      if (place.startsWith(`${name}, `) && shown.includes(text)) this.typed.delete(place);
    }
  }
}

function editor(
  mode: SearchMode,
  intent: Extract<TypedIn, "updateRecordEdit" | "updatePaymentEdit" | "updateCustomerEdit">,
  fields: readonly string[],
): Form {
  return {
    owners: IDS,
    open: (seller, id) => {
      goTo(seller, mode, id);
      seller.send("editSelected");
    },
    shown: ({ editor: sheet }, { app: { editors } }) => {
      const { record, payment, customer } = editors.current;
      const documentKind = record.target ? RecordKind.documentKind(record.target.kind) : "paymentsReceived";
      const id = mode === "customers" ? customer.target?.id : (record.target?.document ?? payment.target)?.id;
      const isIts = mode === "customers" || documentKind === mode;
      return sheet && id && isIts ? { id, texts: sheet } : null;
    },
    fields,
    type: (seller, field, text) => seller.send(intent, field, text),
    submit: seller => {
      const { confirmation, showReopen } = seller.state.editor ?? {};
      seller.send(confirmation ? "confirmEdit" : showReopen ? "reopenEdit" : "saveEdit");
    },
    leave: seller => seller.send("leaveEdit"),
    drop: seller => seller.send("closeEdit"),
  };
}

function goTo(seller: Seller, mode: SearchMode, id: string): void {
  seller.send("switchMode", mode);
  if (DocumentKind.isKind(mode)) seller.send("selectDocument", id);
  else seller.send("selectCustomer", id);
}

/** Two customers, quotes, paid invoices and payments, each pair with the same IDs. */
function twoOfEach(): ZohoRecords {
  const zoho = smallShop();
  const [documents, [cabinet = {}]] = [zoho.of(Documents), zoho.items];
  zoho.of(Contacts).all = IDS.map((id, place) => zohoContact(id, ["Ann Smith", "Bob Lee"][place] ?? ""));
  const sale = (id: string) => ({ customer_id: id, line_items: [zohoLine(`${id}1`, cabinet, 2)], total: 200 });
  const all = { status: "paid", balance: 0 };
  const paid = (id: string) => ({ invoices: [{ invoice_id: id, amount_applied: 200 }], amount: 200, unused_amount: 0 });
  documents.set(
    "quotes",
    IDS.map(id => zohoDocument("quotes", id, sale(id))),
  );
  documents.set(
    "invoices",
    IDS.map(id => zohoDocument("invoices", id, { ...sale(id), ...all })),
  );
  documents.set(
    "paymentsReceived",
    IDS.map(id => zohoDocument("paymentsReceived", id, paid(id))),
  );
  return zoho;
}
