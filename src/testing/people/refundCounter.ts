import { refundsOf } from "../../app/refunds/refundsState";
import { REFUND_ROUTES } from "../../core/refunds/refundRoutes";
import type { RefundSection, RefundTenderRow } from "../../core/refunds/refundView";
import { stringifyJSON } from "../../core/values/json";
import { mortal } from "../computer/mortal";
import { SAM } from "../service/account";
import { MemoryService } from "../service/memoryService";
import { RefundBook } from "../service/money/refundBook";
import { connectionWith } from "../service/plandrel";
import type { Asked } from "../service/standIn";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { deskAt } from "./desk";
import type { TestSurroundings } from "./models";
import { signedInFiles } from "./signedIn";

/**
 * Test data: Ann Smith has paid $378.00 for two cabinets on invoice 501, including $100.00 in cash. She also has the
 * quote QT-701.
 */
export function paidSale(): ZohoRecords {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  const lines = [zohoLine("601", zohoItem("1", "B30", 5), 2)];
  const paid = { total: 378, balance: 0, status: "paid", line_items: lines, date: "2026-01-09" };
  documents.set("invoices", [zohoDocument("invoices", "501", paid), zohoDocument("invoices", "502")]);
  documents.set("quotes", [zohoDocument("quotes", "701", { total: 400 })]);
  const payment = (id: string, payment_mode: string, amount_applied: number) =>
    zohoDocument("paymentsReceived", id, { payment_mode, invoices: [{ invoice_id: "501", amount_applied }] });
  documents.set("paymentsReceived", [payment("801", "Cash", 100), payment("802", "Credit Card", 278)]);
  return zoho;
}

/** Service with a signed-in salesperson, such as "Sam". */
export function serviceFor(person: string, zoho = paidSale()): MemoryService {
  const service = new MemoryService(zoho);
  service.person = { ...SAM, email: `${person.toLowerCase()}@quorvel.example`, rep: { name: person } };
  return service;
}

/** Delivers a refund request that had been lost on its way to the service. */
export async function arrive({ person, zoho }: MemoryService, { origin, body }: Asked): Promise<void> {
  const way = Object.assign(new MemoryService(zoho), { person });
  const url = origin + REFUND_ROUTES.refunds;
  await way.transport({ method: "POST", url, headers: {}, body: stringifyJSON(body) });
}

/** Opens the app with invoice 501 selected. Needs fake timers. */
export async function refundCounter(service = serviceFor("Sam"), surroundings: TestSurroundings = {}) {
  const device = `${service.person.rep?.name}'s PC`;
  const desk = await deskAt("invoices", service, { device, ...surroundings });
  const { app } = desk;
  return {
    ...desk,
    book: service.zoho.of(RefundBook),
    get section(): RefundSection {
      const section = app.shownDocument && refundsOf(app, app.shownDocument);
      if (!section) throw new Error("No invoice is in sight.");
      return section;
    },
    get cash(): RefundTenderRow | undefined {
      return this.section.card?.tenders.find(({ paymentID }) => paymentID === "801");
    },
    /** Fills in a refund for one cabinet, with $50.00 of the price in cash. */
    async choose() {
      await this.send("openRefund", "501");
      await this.send("refundLine", "501", "601", "received", "1");
      await this.send("refundShare", "501", "801", "50");
      await this.send("refundShare", "501", "802", "139");
      await this.send("refundReason", "501", "Damaged");
    },
    async start() {
      await this.choose();
      await this.send("startRefund", "501");
    },
    /** Clicks a button about the cash part of the refund. */
    async say(name: "beginHandBack" | "abandonHandBack" | "confirmRefund") {
      await this.send(name, this.section.card?.id ?? "", "801");
    },
    async check() {
      await this.send("checkRefund", this.section.card?.id ?? "");
    },
  };
}

/** Computer on which the app is killed during a refund, and restarted. */
export class Till {
  private life: ReturnType<typeof mortal> | null = null;
  private running: Awaited<ReturnType<typeof refundCounter>> | null = null;
  private readonly files = signedInFiles(connectionWith());

  constructor(readonly service: MemoryService) {}

  get counter() {
    if (!this.running) throw new Error("The app hasn't been started.");
    return this.running;
  }

  get status(): string {
    return this.counter.cash?.status ?? "";
  }

  async launch(): Promise<void> {
    this.life?.killAfter(0);
    this.running?.app.hidden(); // stops its requests, because they no longer get responses
    this.life = mortal(this.files, this.service.transport);
    this.running = await refundCounter(this.service, this.life);
  }

  /** Kills the app after this many file changes, requests and responses. Never happens if the app needs fewer. */
  mayDieAfter(steps: number): void {
    this.life?.killAfter(steps);
  }

  async survive(): Promise<void> {
    if (this.life?.isDead) await this.launch();
    this.life?.killAfter(Number.POSITIVE_INFINITY);
  }
}
