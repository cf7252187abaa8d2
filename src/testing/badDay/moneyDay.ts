/*
 * Plays one random sequence of sales work in fake time, driven by a seed. After begin has loaded
 * the panels, each call of step may change records behind the salespeople's backs, interrupt one
 * of them or move refunds on, and then advances the busy salesperson's errand by one pause.
 * Errands are generators that click in a panel and yield when they want to wait. The latest wish
 * and the visit count are shared, so that both salespeople and the events elsewhere mostly hit the
 * same quote or invoice. The service's ledger collects the faults, which the caller reads after
 * the steps.
 */
import { vi } from "vitest";
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { Decimal } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { smallShop } from "../people/quoting";
import { applyDeposit, payAhead } from "../service/money/recordClaim";
import { RefundBook } from "../service/money/refundBook";
import { saleState } from "../service/money/registerSales";
import { SquareImport } from "../service/money/squareImport";
import { isUnfinished, linkState, SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { PaidQuotes } from "../service/shop/paidQuotes";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import type { Chance } from "./chance";
import { type Errand, MONEY_ERRANDS, OPEN_INVOICES, PAID_INVOICES, paidInvoice, QUOTES, quoteOf } from "./moneyErrands";
import { seededChance } from "./seededChance";
import { Seller } from "./seller";
import { SlowService } from "./slowService";

const PAUSES = [0, 10, 50, 300, 1_000, 3_000, 10_000, 60_000];
const MODES = ["customers", "quotes", "invoices"] as const;
/**
 * Dollar totals, given to the quotes in turn: 501 gets 1000, 502 gets 400, 503 gets 250, 504 gets
 * 1000 again. Customers move on by three quotes at a time, so each group of three starts out with
 * one of each total.
 */
const TOTALS = [1000, 400, 250];
/** Square sales in cents. Some are higher than any quote. */
const SALES = [5_000, 25_000, 10_000, 60_000, 120_000];

/** Numbers of the quotes that the open invoices are for. */
const SOLD_QUOTES = OPEN_INVOICES.map(id => `QT-${id}`);

interface Wish {
  readonly name: string;
  /**
   * An index among the customer's current three records, not an ID. The same wish can therefore
   * mean another quote once the visit count has moved on.
   */
  readonly record: 0 | 1 | 2;
}

/**
 * Two simulated salespeople serve the same customer, while the service is slow and fails. The customer may not pay too
 * much or get anything twice.
 */
export class MoneyDay {
  /** Log of the test, to explain a fault. */
  readonly diary: string[] = [];
  private readonly chance: Chance;
  private readonly service: SlowService;
  private readonly sellers: readonly Seller[];
  /** Unfinished task of each salesperson. */
  private readonly errands = new Map<Seller, ReturnType<Errand>>();
  /**
   * Whose turn it is. Only `elsewhere` changes it after construction, so one salesperson may go on
   * for several steps.
   */
  private busy: Seller;
  /**
   * Counts up with each visit and is never reset. It selects the current records: the quotes move
   * on every 6 visits and start again after 48, the paid invoices move on every 25 and start again
   * after 200.
   */
  private visits = 0;
  /** The customer's latest request. */
  private wish: Wish = { name: "a payment link", record: 0 };

  /** `wishes` limits what customers ask for. */
  constructor(
    seed: number,
    private readonly wishes: readonly string[] = Object.keys(MONEY_ERRANDS),
  ) {
    // Must exist before the service, which draws from the same source as the visits.
    this.chance = seededChance(seed);
    this.service = new SlowService(annsRecords(), this.chance);
    this.service.zoho.of(SquareLinks).isCareful = false;
    this.sellers = ["FRONT-DESK", "BACK-OFFICE"].map(device => new Seller(this.service, device));
    this.busy = this.chance.one(this.sellers);
  }

  /** Cases in which a customer was asked for too much or got too much. */
  get faults(): readonly string[] {
    return this.service.ledger.faults;
  }

  /** Loads the lists before requests start to fail. */
  async begin(): Promise<void> {
    for (const seller of this.sellers) for (const mode of MODES) seller.send("switchMode", mode);
    // Needs Vitest's fake timers, which the caller must have turned on. Two minutes pass here
    // without real waiting.
    await vi.advanceTimersByTimeAsync(120_000);
    this.service.isWell = false;
  }

  async step(): Promise<void> {
    const { chance } = this;
    if (chance.happens(0.5)) await this.elsewhere();
    if (chance.happens(0.03)) await this.leave();
    if (chance.happens(0.2)) this.carryOnRefunds();
    const register = this.service.zoho.of(SquareRegister);
    if (chance.happens(0.1)) register.squareAnswers = chance.happens(0.6);
    // Read only now, because `elsewhere` may have given the turn to the other salesperson.
    const seller = this.busy;
    // Without an errand, the empty object makes `done` default to true, just as if an errand had
    // ended. The next errand is only stored below. Its first click comes when this salesperson has
    // another step, because a generator runs nothing before `next`.
    const { done = true, value } = this.errands.get(seller)?.next() ?? {};
    if (done) this.errands.set(seller, this.nextErrand(seller));
    // For any other value the requests stay pending, so the next click can overlap with them.
    if (value === "answer") await this.quiet([seller]);
    await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
    this.service.ledger.noteDeposits();
  }

  /**
   * Changes records elsewhere, so that the panels show old data. Waits for pending requests first, because only the
   * service can handle two at once.
   */
  private async elsewhere(): Promise<void> {
    const { chance, service } = this;
    await this.quiet(this.sellers);
    // Leaves the records alone while the service still has something to carry out or a checkout is
    // being prepared. The turn then stays with the same salesperson, and the diary gets no entry.
    const isPreparing = QUOTES.some(id => service.zoho.of(SquareRegister).isPreparing(id));
    if (service.toCarryOut > 0 || isPreparing) return;
    const { all } = service.zoho.of(SquareLinks);
    const documents = service.zoho.of(Documents);
    const links = all.filter(link => linkState(link) === "open");
    const unfinished = all.filter(link => isUnfinished(link) || linkState(link) === "paid");
    const closed = all.filter(({ closedByHand }) => closedByHand);
    const sales = service.zoho.of(SquareRegister).all.filter(sale => saleState(sale) === "awaiting_payment");
    // The keys are also the diary's texts. An event that finds no fitting record does nothing but
    // is still noted.
    const happenings: { readonly [what: string]: () => void } = {
      "the customer pays a link": () => links.length > 0 && service.zoho.of(SquareLinks).pay(chance.one(links).id),
      "the customer pays on Register": () =>
        sales.length > 0 && service.zoho.of(SquareRegister).collect(chance.one(sales).id),
      "the customer pays ahead at the counter": () => {
        // The visit count and the latest wish lead to the quote that was asked for last. With 7
        // visits and record 1, the group starts at index 3 and the quote is 505.
        const quote = service.zoho.of(Documents).find("quotes", quoteOf(this.visits, this.wish.record));
        const about = chance.happens(0.7) ? {} : { estimate_number: "Measuring" };
        payAhead(service.zoho.of(Documents), { ...quote, ...about }, Decimal.of(chance.one([50, 100, 250])), "Cash");
      },
      "the customer has paid a deposit": () => {
        // Quote 501 only serves as a template here. The copy's number decides what the deposit is
        // for: a quote that is already sold, or the measuring.
        const about = chance.one([...SOLD_QUOTES, "Measuring"]);
        payAhead(
          documents,
          { ...documents.find("quotes", "501"), estimate_number: about },
          Decimal.of(chance.one([10, 20, 30])),
          "Cash",
        );
      },
      "the office applies a deposit": () => {
        // Skips payments that aren't from a retainer invoice, such as those for the paid invoices,
        // and deposits that are used up.
        const isUnused = ({ retainerinvoice_id, unused_amount }: JSONObject) =>
          retainerinvoice_id && !fieldAmount(unused_amount).isZero();
        const unused = documents.all("paymentsReceived").filter(isUnused);
        if (unused.length > 0)
          applyDeposit(documents, String(chance.one(unused).payment_id), chance.one(OPEN_INVOICES));
      },
      "the office closes a link by hand": () =>
        unfinished.length > 0 && service.zoho.of(SquareLinks).closeByHand(chance.one(unfinished), "Lee", "By hand"),
      "the office enters what a closed link has brought in": () =>
        closed.length > 0 && service.zoho.of(SquareLinks).enter(chance.one(closed)),
      "the office changes a total": () =>
        service.zoho
          .of(Documents)
          .change("quotes", quoteOf(this.visits, this.wish.record), { total: chance.one(TOTALS) }),
      "the office changes what an invoice came to": () =>
        service.zoho
          .of(Documents)
          .change("invoices", paidInvoice(this.visits, this.wish.record), { total: chance.one([200, 180]) }),
      "Square doesn't answer the service": () => {
        service.zoho.of(SquareLinks).squareAnswers = chance.happens(0.6);
      },
      "Books is slow": () => {
        service.zoho.of(SquareImport).books = chance.one(["answers", "slow", "stops", "stops late"]);
      },
    };
    if (chance.happens(0.3)) {
      // The turn stays with the first salesperson, who then carries on with a panel from before
      // the other one's work.
      await this.overtake(this.sellers.find(seller => seller !== this.busy) as Seller);
      return;
    }
    // The last text isn't a key of `happenings`, so nothing happens except the new draw of whose
    // turn it is. That draw may pick the same salesperson again.
    const what = chance.happens(0.8) ? chance.one(Object.keys(happenings)) : "the other one's turn";
    happenings[what]?.();
    this.busy = chance.one(this.sellers);
    this.diary.push(what);
  }

  /** Moves some refunds a step on. Exchanges may stay open for long. */
  private carryOnRefunds(): void {
    const book = this.service.zoho.of(RefundBook);
    for (const refund of book.all) if (this.chance.happens(0.3)) book.check(refund);
  }

  /**
   * Interrupts a salesperson by a restart, the demo or an expired sign-in. Their requests continue, and they may resume
   * the task.
   */
  private async leave(): Promise<void> {
    const { busy, chance } = this;
    const ways: { readonly [what: string]: () => void | Promise<void> } = {
      "a new start": () => busy.restart(),
      "a walk to the demo": () => {
        busy.app.connection.useDemo();
        busy.app.connection.returnToConnectedCatalog();
      },
      "a sign-in that has ended": async () => {
        busy.loseSignIn();
        // Pending requests finish before the first new sign-in. The loop then repeats the sign-in
        // until the panel is connected, because an attempt can fail as well.
        await this.quiet([busy]);
        do {
          busy.signInAgain();
          await this.quiet([busy]);
        } while (!busy.app.payments.isConnected);
      },
    };
    const what = chance.one(Object.keys(ways));
    this.diary.push(what);
    await ways[what]?.();
    // Starts the latest wish from the beginning instead of continuing the old generator. It counts
    // as a new visit, so going from visit 5 to 6 changes the quotes from 501–503 to 504–506.
    // Without an errand, the next step picks a new wish.
    if (chance.happens(0.5)) this.errands.set(busy, this.visit(busy, this.wish));
    else this.errands.delete(busy);
  }

  /** Waits until all requests have their responses. */
  private async quiet(sellers: readonly Seller[]): Promise<void> {
    // Lets time pass at least once, even if nobody is waiting, so that work started by timers can
    // begin.
    do await vi.advanceTimersByTimeAsync(this.service.isQuick ? 250 : 700);
    while (sellers.some(({ waiting }) => waiting > 0));
  }

  /** The customer has asked both salespeople for one thing, and the second one is faster. */
  private async overtake(seller: Seller): Promise<void> {
    // Drops whatever the second salesperson was doing, since the whole errand below runs within
    // this one step.
    this.errands.delete(seller);
    const errand = this.visit(seller, this.wish);
    this.diary.push("the same of the other one");
    this.service.isQuick = true;
    // Waits after every yield, whatever its value, so this salesperson's clicks don't overlap
    // between yields as they can in `step`.
    while (!errand.next().done) await this.quiet([seller]);
    this.service.isQuick = false;
    // Finishes preparing Checkouts, because the first salesperson can't see them until then.
    const register = this.service.zoho.of(SquareRegister);
    // Comes before the loop, which needs Square's answers to finish. It stays on until `step`
    // draws anew.
    register.squareAnswers = true;
    for (const id of QUOTES) register.isPreparing(id);
  }

  private nextErrand(seller: Seller): ReturnType<Errand> {
    const { chance } = this;
    // Kept in a field because `leave`, `overtake` and `elsewhere` refer to it later.
    this.wish = { name: chance.one(this.wishes), record: chance.one([0, 1, 2] as const) };
    this.diary.push(`${this.sellers.indexOf(seller)}: ${this.wish.name}, ${this.wish.record}`);
    return this.visit(seller, this.wish);
  }

  private visit(seller: Seller, { name, record }: Wish): ReturnType<Errand> {
    this.visits += 1;
    const { ledger } = this.service;
    const tell = (invoiceID: string, amount: string) => void ledger.told.add(`${amount} for ${invoiceID}`);
    const read = (text: string) => void ledger.read.add(text);
    const enter = (itemID: string) => {
      const square = this.service.zoho.of(SquareImport);
      // Goes from the review item to its sale. Without a claim on that sale nothing is recorded.
      const sale = square.sale(square.review(itemID)?.subjectId);
      if (sale?.claim) square.record(sale, sale.claim);
    };
    const write = (invoiceID: string) => ledger.messageBegun(invoiceID);
    const visit = { seller, chance: this.chance, number: this.visits, record, tell, read, write, enter };
    // Names must be keys of `MONEY_ERRANDS`. The cast hides an undefined result, on which
    // `overtake` would fail when it calls `next`.
    return MONEY_ERRANDS[name]?.(visit) as ReturnType<Errand>;
  }
}

/** Test data: Ann Smith has quotes, paid and open invoices, and Square sales. */
function annsRecords(): ZohoRecords {
  const zoho = smallShop();
  const [documents, square] = [zoho.of(Documents), zoho.of(SquareImport)];
  const person = { first_name: "Ann", email: "ann@mail.example", phone: "6145550100", is_primary_contact: true };
  const home = { address: "9 Mill Road", city: "Dublin", state: "OH", zip: "43017" };
  const ann = zohoContact("201", "Ann Smith", { contact_persons: [person], billing_address: home });
  zoho.of(Contacts).all = [ann, ...zoho.of(Contacts).all];
  const sold = OPEN_INVOICES.map(id => zohoDocument("quotes", id, { total: 100, status: "invoiced" }));
  const offered = QUOTES.map((id, place) => zohoDocument("quotes", id, { total: TOTALS[place % 3], status: "sent" }));
  documents.set("quotes", [...offered, ...sold]);
  // Its project name is the same text that the payments for "Measuring" carry, so this deposit
  // belongs to no quote.
  const deposit = { status: "paid", balance: 0, date: "2026-01-02", total: 150, project_or_estimate_name: "Measuring" };
  documents.set("retainerInvoices", [zohoDocument("retainerInvoices", "601", deposit)]);
  const [cabinets = {}] = zoho.items;
  // The line ID must remain the invoice's ID followed by 1, as in 8011, because the refund errands
  // address that line. They return one of its two cabinets.
  const paid = PAID_INVOICES.map(id =>
    zohoDocument("invoices", id, {
      total: 200,
      balance: 0,
      status: "paid",
      line_items: [zohoLine(`${id}1`, cabinets, 2)],
    }),
  );
  const open = OPEN_INVOICES.map(id =>
    zohoDocument("invoices", id, { total: 100, balance: 100, status: "sent", reference_number: `SO-${id}` }),
  );
  documents.set("invoices", [...paid, ...open]);
  // Links the records of a finished sale: invoice 901 refers to SO-901, and order 901 refers to
  // QT-901.
  const orders = OPEN_INVOICES.map((id, place) =>
    zohoDocument("salesOrders", id, { reference_number: SOLD_QUOTES[place], status: "invoiced" }),
  );
  documents.set("salesOrders", orders);
  documents.set(
    "paymentsReceived",
    PAID_INVOICES.map(invoice_id =>
      zohoDocument("paymentsReceived", `9${invoice_id}`, {
        ...{ payment_mode: "Credit Card", amount: 200, unused_amount: 0 },
        invoices: [{ invoice_id, amount_applied: 200 }],
      }),
    ),
  );
  square.sales = square.sales.map((sale, place) => {
    // The first seven sales are $100 each, exactly what an open invoice comes to. Later ones go
    // through `SALES`: place 7 gives index 2 and again $100, place 8 gives $600, place 9 gives
    // $1,200.
    const amount = place < 7 ? 10_000 : (SALES[place % SALES.length] ?? 0);
    return { ...sale, amount, tenders: [{ paymentId: sale.id, amount, sourceType: "CARD" }] };
  });
  const quotes = zoho.of(PaidQuotes);
  // Runs after the quotes are set, so that it covers the offered and the sold ones alike.
  for (const quote of documents.all("quotes")) {
    const override = { by: "Lee Nakamura", reason: "Pays at the door", at: 0 };
    quotes.change(quote, {
      ...{ choices: { deliveryMethod: "Pickup" }, overrides: { retainer: override } },
      checkedAt: Date.now(),
    });
  }
  return zoho;
}
