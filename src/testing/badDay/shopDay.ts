import { vi } from "vitest";
import type { DocumentModel } from "../../app/documents/documentModel";
import type { DocumentKind } from "../../core/documents/documentKind";
import { PickupAction } from "../../core/pickups/pickupAction";
import { dec } from "../../core/values/decimal";
import { smallShop } from "../quoting";
import { Pickups } from "../service/pickups";
import { saleState } from "../service/registerSales";
import { SquareLinks } from "../service/squareLinks";
import { SquareRegister } from "../service/squareRegister";
import type { ZohoRecords } from "../service/zoho";
import { Contacts, zohoContact } from "../service/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zohoDocuments";
import { Chance } from "./chance";
import { RecordHistory } from "./recordHistory";
import { Seller } from "./seller";
import { SlowService } from "./slowService";

const SECOND = 1_000;
const MINUTE = 60 * SECOND;
const PAUSES = [0, 50, 300, 1_000, 3_000, 20_000, 2 * MINUTE, 40 * MINUTE];
const KINDS: readonly DocumentKind[] = ["quotes", "invoices", "salesOrders", "paymentsReceived"];
const EDITED = ["quotes", "invoices", "salesOrders"] as const;
const IDS = ["501", "502", "503"] as const;
/** How old what is in sight may be, with requests that fail now and then. */
const OLDEST = { record: 3 * MINUTE, list: 40 * MINUTE, schedule: 3 * MINUTE };

/** Two people and the office are at the same ten records. Needs fake timers. */
export class ShopDay {
  readonly diary: string[] = [];
  readonly faults: string[] = [];
  private readonly chance: Chance;
  private readonly service: SlowService;
  private readonly history: RecordHistory;
  private readonly sellers: readonly Seller[];
  /** Since when each has left their panel as it is. */
  private readonly idleSince = new Map<Seller, number>();
  private marks = 0;
  /** What somebody has saved over another's, having been told of that. */
  private readonly saidAgain = new Set<string>();

  constructor(seed: number) {
    this.chance = new Chance(seed);
    this.service = new SlowService(tenRecords(), this.chance);
    this.history = new RecordHistory(this.service.zoho, KINDS);
    this.sellers = ["FRONT-DESK", "BACK-OFFICE"].map(device => new Seller(this.service, device));
    setInterval(() => {
      for (const { app } of this.sellers) app.tick();
    }, 30 * SECOND);
  }

  /** The lists arrive. */
  async begin(): Promise<void> {
    this.history.note();
    for (const seller of this.sellers) for (const mode of KINDS) seller.send("switchMode", mode);
    await this.pass(MINUTE);
    this.service.isWell = false;
  }

  async step(): Promise<void> {
    const { chance } = this;
    if (chance.happens(0.4)) this.office();
    const seller = chance.one(this.sellers);
    await this.act(seller);
    await this.pass(chance.one(PAUSES));
  }

  /** All is well again, and nobody touches anything: in the end both see what Zoho has. */
  async end(): Promise<void> {
    this.service.isWell = true;
    for (const { app } of this.sellers) app.shown();
    await this.pass(35 * MINUTE);
    for (const { app } of this.sellers) {
      for (const { id, status, total } of app.activeDocument?.records ?? []) {
        const now = this.service.zoho.of(Documents).find(app.activeDocument?.kind as DocumentKind, id);
        const isSeen = String(now?.total ?? now?.amount) === String(total) && (now?.status ?? "") === status;
        if (!isSeen) {
          const { kind, lastSync } = app.activeDocument as DocumentModel;
          const seen = `${status} over ${total}, and not ${now?.status} over ${now?.total}`;
          this.faults.push(
            `${kind} ${id} is seen as ${seen}, ${(Date.now() - (lastSync ?? 0)) / MINUTE} minutes after a sync`,
          );
        }
      }
    }
  }

  /** In small steps, so that nothing that is in sight for a moment goes unseen. */
  private async pass(time: number): Promise<void> {
    const before = this.sellers.map(({ app: { search } }) => ({ mode: search.mode, id: search.records.selectedID }));
    for (let left = time; left >= 0; left -= 30 * SECOND) {
      await vi.advanceTimersByTimeAsync(Math.min(left, 30 * SECOND));
      this.history.note();
      this.look();
    }
    this.sellers.forEach(({ app: { search, quote } }, place) => {
      const [was, now] = [before[place], search.records.selectedID];
      const isOther = was?.mode === search.mode && was.id !== null && now !== null && now !== was.id;
      if (isOther && now !== quote.state.createdEstimate?.id) this.faults.push(`${now} took the place of ${was.id}`);
    });
    const undone = (["reference", "notes"] as const).flatMap(field => this.history.undone(field));
    this.faults.push(...undone.filter(text => !this.saidAgain.has(text)).map(text => `${text} is back`));
  }

  private look(): void {
    for (const seller of this.sellers) {
      const { app } = seller;
      for (const kind of KINDS) {
        const documents = app.documents[kind];
        const shown = [...documents.records, ...(documents.selected ? [documents.selected] : [])];
        this.faults.push(...shown.flatMap(record => this.history.untrue(record)));
      }
      const { createdEstimate } = app.quote.state;
      if (createdEstimate && !app.documents.quotes.index.row(createdEstimate.id)) {
        this.faults.push(`${createdEstimate.number} was just created, and isn't in Quotes`);
      }
      this.lookForOld(seller);
    }
  }

  private lookForOld(seller: Seller): void {
    const { app } = seller;
    const idle = Date.now() - (this.idleSince.get(seller) ?? 0);
    const { activeDocument: documents } = app;
    if (!app.search.panelVisible || !documents) return;
    const isOld = (time: number | null | undefined, oldest: number) =>
      idle > oldest && Date.now() - (time ?? 0) > oldest;
    if (isOld(documents.lastSync, OLDEST.list)) this.faults.push(`The ${documents.kind} are old`);
    const { selected } = documents;
    if (selected && isOld(selected.fetchedAt, OLDEST.record)) this.faults.push(`${selected.number} in sight is old`);
    const { schedule } = app.pickups;
    if (!schedule.isOpen || idle < OLDEST.schedule) return;
    for (const { salesOrderID, state } of schedule.page?.pickups ?? []) {
      const now = this.service.zoho.of(Pickups).find(salesOrderID);
      if (now && now.state !== state && this.quietSince < Date.now() - OLDEST.schedule) {
        this.faults.push(`The pickup of ${salesOrderID} is ${now.state}, and still ${state} here`);
      }
    }
  }

  /** Since when nobody has changed a pickup. */
  private quietSince = 0;

  private async act(seller: Seller): Promise<void> {
    const { chance } = this;
    const acts: { readonly [what: string]: () => void | Promise<void> } = {
      looks: () => seller.look(chance.one(KINDS), chance.one(IDS)),
      filters: () => seller.send("setStatusFilter", chance.one(["", "sent", "draft", "overdue"])),
      edits: () => this.edit(seller),
      creates: () => this.create(seller),
      loads: () => this.load(seller),
      "hands over": () => this.handOver(seller),
      sells: () => this.sell(seller),
      "moves money": () => this.moveMoney(seller),
      leaves: () => seller.app.hidden(),
      "comes back": () => seller.app.shown(),
      waits: () => {},
    };
    const what = chance.one(Object.keys(acts));
    this.diary.push(`${this.sellers.indexOf(seller)} ${what}`);
    if (what !== "waits") this.idleSince.set(seller, Date.now());
    await acts[what]?.();
  }

  /** Whoever is told that somebody else was quicker looks again, and saves theirs over that. */
  private async edit(seller: Seller): Promise<void> {
    const { chance } = this;
    seller.look(chance.one(EDITED), chance.one(IDS));
    seller.send("editSelected");
    await this.pass(3 * SECOND);
    this.marks += 1;
    seller.send("updateRecordEdit", chance.one(["reference", "notes"] as const), `Mark ${this.marks}`);
    await this.pass(chance.one(PAUSES));
    for (let presses = 0; presses < 4; presses += 1) {
      const { confirmation, showReopen, message } = seller.state.editor ?? {};
      const { reference = "", notes = "" } = seller.app.editors.record.form ?? {};
      if (message?.includes("changed since you began")) for (const text of [reference, notes]) this.saidAgain.add(text);
      seller.send(confirmation ? "confirmEdit" : showReopen ? "reopenEdit" : "saveEdit");
      await this.pass(10 * SECOND);
    }
    seller.send("closeEdit");
  }

  private async create(seller: Seller): Promise<void> {
    seller.send("clearQuote");
    seller.send("switchMode", "items");
    seller.send("selectItem", "1");
    seller.send("addSelectedToQuote");
    seller.send("switchMode", "customers");
    seller.send("selectCustomer", "201");
    seller.send("addSelectedToQuote");
    await this.pass(3 * SECOND);
    this.marks += 1;
    seller.send("setQuantity", "1", String(100 + this.marks));
    seller.send("createOrOpenQuoteDraft");
    if (this.chance.happens(0.5)) seller.send("switchMode", "quotes");
    await this.pass(10 * SECOND);
  }

  /** The quote that they had in sight comes to the composer, whatever arrives in the same moment. */
  private async load(seller: Seller): Promise<void> {
    seller.look("quotes", this.chance.one(IDS));
    await this.pass(this.chance.one(PAUSES));
    const number = seller.state.documents?.detail?.number;
    seller.send("addSelectedToQuote");
    await this.pass(10 * SECOND);
    const { booksQuote } = seller.app.quote.draft;
    if (number && booksQuote && booksQuote.number !== number && seller.state.quote) {
      this.faults.push(`${booksQuote.number} was loaded in place of ${number}`);
    }
  }

  private async handOver(seller: Seller): Promise<void> {
    const { chance } = this;
    seller.send("showPickups");
    await this.pass(chance.one(PAUSES));
    const row = chance.one(seller.app.pickups.schedule.page?.pickups ?? []);
    const action = chance.one(PickupAction.allCases);
    if (row) seller.send("pickupAction", row.salesOrderID, action, "Balance due", row.revision);
    this.quietSince = Date.now();
    await this.pass(chance.one(PAUSES));
    if (chance.happens(0.7)) seller.send("closePickups");
  }

  /** The customer pays on Square Register, and may want to bring something back at once. */
  private async sell(seller: Seller): Promise<void> {
    const { chance, service } = this;
    const id = chance.one(IDS);
    seller.look("quotes", id);
    await this.pass(5 * SECOND);
    seller.send("startCheckout", id);
    await this.pass(20 * SECOND);
    const sale = service.zoho
      .of(SquareRegister)
      .ofQuote(id)
      .find(each => saleState(each) === "awaiting_payment");
    if (!sale) return;
    service.zoho.of(SquareRegister).collect(sale.id);
    await this.pass(2 * MINUTE);
    const card = seller.app.shownQuote?.id === id ? seller.app.checkouts.sale(id) : null;
    if (card?.state !== "completed" || !card.invoiceNumber) return;
    seller.send("switchMode", "invoices");
    seller.send("setStatusFilter", "");
    seller.send("setQuery", card.invoiceNumber);
    await this.pass(30 * SECOND);
    const { selected } = seller.app.documents.invoices;
    if (selected?.number !== card.invoiceNumber)
      this.faults.push(`${card.invoiceNumber} was just paid, and isn't found`);
    seller.send("setQuery", "");
  }

  private async moveMoney(seller: Seller): Promise<void> {
    const { chance } = this;
    seller.look("paymentsReceived", "901");
    seller.send("editSelected");
    await this.pass(5 * SECOND);
    const id = chance.one(IDS);
    seller.send("addPaymentInvoice", id);
    seller.send("updatePaymentEdit", `applied.${id}`, chance.one(["0", "10", "20"]));
    await this.pass(chance.one(PAUSES));
    for (let presses = 0; presses < 3; presses += 1) {
      const { confirmation, showReopen } = seller.state.editor ?? {};
      seller.send(confirmation ? "confirmEdit" : showReopen ? "reopenEdit" : "saveEdit");
      await this.pass(chance.one([0, 300, 10 * SECOND]));
    }
    seller.send("closeEdit");
  }

  private office(): void {
    const { chance, service } = this;
    const documents = service.zoho.of(Documents);
    const [kind, id] = [chance.one(EDITED), chance.one(IDS)];
    this.marks += 1;
    const links = service.zoho.of(SquareLinks);
    const happenings: { readonly [what: string]: () => void } = {
      "writes a reference": () => documents.change(kind, id, { reference_number: `Office ${this.marks}` }),
      "writes notes": () => documents.change(kind, id, { notes: `Office ${this.marks}` }),
      "changes a status": () => documents.change(kind, id, { status: chance.one(["sent", "draft"]) }),
      "makes a quote": () => documents.add("quotes", zohoDocument("quotes", String(7_000 + this.marks))),
      "asks for a deposit": () => links.make(documents.find("quotes", chance.one(IDS)) ?? {}, dec("25")),
      "holds a pickup": () => {
        const { salesorderId } = chance.one(service.zoho.of(Pickups).all) ?? {};
        service.zoho.of(Pickups).change(salesorderId, { state: "held", holdReason: "Balance due" });
        this.quietSince = Date.now();
      },
    };
    const what = chance.one(Object.keys(happenings));
    this.diary.push(`The office ${what}, ${kind} ${id}`);
    happenings[what]?.();
    this.history.note();
  }
}

const OVERDUE = { balance: 200, due_date: "2026-01-10", status: "overdue" };

function tenRecords(): ZohoRecords {
  const zoho = smallShop();
  const [documents, [cabinet = {}]] = [zoho.of(Documents), zoho.items];
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith"), ...zoho.of(Contacts).all];
  const sale = (id: string) => ({ line_items: [zohoLine(`${id}1`, cabinet, 2)], total: 200 });
  for (const kind of EDITED) {
    documents.set(
      kind,
      IDS.map(id => zohoDocument(kind, id, { ...sale(id), ...(kind === "invoices" && OVERDUE) })),
    );
  }
  documents.set("paymentsReceived", [zohoDocument("paymentsReceived", "901")]);
  return zoho;
}
