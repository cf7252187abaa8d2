/*
 * Plays a random but repeatable working day against a simulated service, and collects in `faults`
 * what the panels get wrong. ShopDay builds the service, the histories of its records and two
 * Sellers, and expects `begin`, then any number of `step` calls, then `end`. A step runs a deed
 * from SHOP_DEEDS and moves the fake clock through `pass`, which compares the panels with the
 * histories as time goes by. Changes reach the histories in two ways: ShopService reports the
 * requests of the apps, and changes by the office are noted directly. `diary` keeps the order of
 * events.
 */
import { vi } from "vitest";
import type { AppModel } from "../../app/appModel";
import { refundsOf } from "../../app/refunds/refundsState";
import { dec } from "../../core/values/decimal";
import { objectArray } from "../../core/values/json";
import { smallShop } from "../people/quoting";
import type { Fault } from "../service/faults";
import { RefundBook } from "../service/money/refundBook";
import { linkState, SquareLinks } from "../service/money/squareLinks";
import { Refusal, type Route, type RouteRequest } from "../service/routes";
import { Pickups } from "../service/shop/pickups";
import type { Asked } from "../service/standIn";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import type { Chance } from "./chance";
import { PanelTruth } from "./panelTruth";
import { QUOTES_OUT } from "./quoteDeeds";
import { QuotesOut } from "./quotesOut";
import { MAX_RESPONSE_TIME } from "./recordHistory";
import { seededChance } from "./seededChance";
import { Seller } from "./seller";
import { EDITED, IDS, KINDS, SHOP_DEEDS } from "./shopDeeds";
import { type ShopHistories, shopHistories } from "./shopHistories";
import { CUSTOMER, type Deed } from "./shopVisit";
import { SlowService } from "./slowService";

const SECOND = 1_000;
const MINUTE = 60 * SECOND;
/**
 * Pauses in ms. Waits inside a deed leave out the last one by its position, so the longest belongs
 * at the end.
 */
const PAUSES = [0, 50, 300, 1_000, 3_000, 20_000, 2 * MINUTE, 40 * MINUTE];
/** Highest age of shown data in ms. Allows for some failed requests. */
const OLDEST = { record: 5 * MINUTE, links: 7 * MINUTE, list: 40 * MINUTE };

/** Slow service that reports who changed records. A request may take effect long before its response. */
class ShopService extends SlowService {
  /**
   * Does nothing until ShopDay sets it, because the histories that it feeds are built from this
   * service and so come later.
   */
  onChange: (by: string) => void = () => {};

  /**
   * Wraps the route's answer, so that onChange runs as soon as the service has handled the
   * request, and not when the app gets the response, which may be much later. If the answer
   * throws, nothing is reported. The device is in the header that Seller adds. Reads are reported
   * as well.
   */
  protected override run(route: Route, asked: Asked) {
    const answer = (request: RouteRequest) => {
      const given = route.answer(request);
      this.onChange(String(asked.headers.device));
      return given;
    };
    return super.run({ ...route, answer }, asked);
  }

  /** Leaves out made-up conflicts, because the app would look in vain for the other user's change. */
  protected override faultOf(asked: Asked): Fault | null {
    // For a late response, also draws when the request takes effect. If `late` is 5000 and the
    // draw gives 1200, the record changes after 1.2 s, and the app hears of it after 5 s.
    const fault = super.faultOf(asked);
    if (fault && "late" in fault && typeof fault.late === "number") {
      return { ...fault, doneAfter: this.chance.below(fault.late) };
    }
    // A conflict that carries a body is kept. One without a body is dropped, and the request then
    // runs normally.
    const isMadeUp = fault && "answer" in fault && fault.answer instanceof Refusal && fault.answer.status === 409;
    return isMadeUp && !fault.answer.body ? null : fault;
  }
}

/** Two simulated salespeople and the office change the same few records. The panels must stay up to date. */
export class ShopDay {
  readonly diary: string[] = [];
  /**
   * Checks add their texts here and don't throw, so one run can collect several faults.
   */
  readonly faults: string[] = [];
  private readonly chance: Chance;
  private readonly service: ShopService;
  private readonly histories: ShopHistories;
  private readonly sellers: readonly Seller[];
  /** Time of each salesperson's last action. */
  private readonly idleSince = new Map<Seller, number>();
  /** Data that the panel should show, and since when it is so in Zoho. */
  private readonly truths = new Map<string, { readonly truth: string; readonly since: number }>();
  /** Last unique number. Starts above the quantities of the test records. */
  private marks = 10;
  /** Forms that were saved over a colleague's change, after a warning. */
  private readonly agreed: string[] = [];

  /**
   * Must run inside a test, because seededChance registers its cleanup with onTestFinished. That
   * call comes first, so that the clock is already fake when the Sellers start their apps and the
   * interval is set.
   */
  constructor(seed: number) {
    this.chance = seededChance(seed);
    this.service = new ShopService(shopRecords(), this.chance);
    this.histories = shopHistories(this.service.zoho);
    this.sellers = ["FRONT-DESK", "BACK-OFFICE"].map(device => new Seller(this.service, device));
    this.service.onChange = by => this.note(by);
    // The same fault can be seen again at each look, so a text that is already there is left out.
    const fault = (...texts: readonly string[]) =>
      this.faults.push(...texts.filter(text => !this.faults.includes(text)));
    new QuotesOut(this.service, this.sellers, this.histories, fault);
    for (const seller of this.sellers) new PanelTruth(this.service, seller, this.histories, fault);
    // Reads `app` at each tick, so that after a restart the new app is ticked and the killed one
    // isn't. The interval equals the longest step of `pass`, so each full step has one tick before
    // its look.
    setInterval(() => {
      for (const { app } of this.sellers) app.tick();
    }, 30 * SECOND);
  }

  /** Loads the lists before requests start to fail. */
  async begin(): Promise<void> {
    // The histories need the starting records before the first rows arrive in a panel, or those
    // rows would be unknown to them.
    this.note();
    for (const seller of this.sellers) for (const mode of KINDS) seller.send("switchMode", mode);
    await this.pass(MINUTE);
    this.service.isWell = false;
  }

  /**
   * The office acts first, in about 40 percent of the steps, so a deed can begin on a panel that
   * is already out of date. The pause starts when the whole deed is over.
   */
  async step(): Promise<void> {
    const { chance } = this;
    if (chance.happens(0.4)) this.office();
    await this.act(chance.one(this.sellers));
    await this.pass(chance.one(PAUSES));
  }

  /** Ends the failures and waits. Both panels must then show what Zoho has, without a click. */
  async end(): Promise<void> {
    // Comes before the sign-in and the reloads, so that these don't meet the made-up failures.
    this.service.isWell = true;
    for (const seller of this.sellers) {
      if (!seller.app.payments.isConnected) seller.signInAgain();
      seller.app.shown();
    }
    // Longer than the limits for records and links in OLDEST, so `pass` also reports those in
    // sight that stay old although the service is well.
    await this.pass(35 * MINUTE);
    for (const { app } of this.sellers) {
      const { activeDocument: documents } = app;
      const seen = documents?.records ?? [];
      this.faults.push(...seen.flatMap(record => this.histories[record.kind].untrue(record, Date.now())));
    }
  }

  /** Advances the clock in small steps, to check data that is shown only briefly. */
  private async pass(time: number): Promise<void> {
    // No deed acts while the clock runs here, so a different selection afterwards comes from the
    // app itself.
    const before = this.sellers.map(({ app }) => ({ app, mode: app.search.mode, id: app.search.records.selectedID }));
    // A pause of 50 ms takes one step. A minute takes two steps of 30 s and one of 0. Because the
    // loop also runs with 0 left, a pause of 0 still lets due work finish and looks at the panels.
    for (let left = time; left >= 0; left -= 30 * SECOND) {
      await vi.advanceTimersByTimeAsync(Math.min(left, 30 * SECOND));
      this.note();
      for (const seller of this.sellers) this.look(seller);
    }
    for (const seller of this.sellers) this.lookAtPane(seller);
    for (const { app, mode, id } of before) {
      const now = app.search.records.selectedID;
      // A change of mode is no fault, and neither is a selection that was empty before or is empty
      // now. The next line also allows a jump to the quote that the app has just created.
      const isOther = mode === app.search.mode && id !== null && now !== null && now !== id;
      if (isOther && now !== app.quote.state.createdEstimate?.id) this.faults.push(`${now} took the place of ${id}`);
    }
    const { histories } = this;
    // Looks for values that return after they were replaced, separately for each field. Marks are
    // unique, so such a return is no coincidence. Of the quantities, the first line's is enough,
    // because the deed `edits` changes that one.
    const undone = [
      ...histories.customers.undone(({ company }) => company),
      ...KINDS.flatMap(kind => [
        ...histories[kind].undone(({ reference }) => reference),
        ...histories[kind].undone(({ notes }) => notes),
        ...histories[kind].undone(({ lines }) => String(lines[0]?.quantity ?? "")),
      ]),
    ];
    // Whoever agreed to save over a colleague's change may bring an older text back. The quotation
    // marks in the search keep "Mark 1" from matching "Mark 12".
    this.faults.push(
      ...undone.filter(text => !this.agreed.some(form => form.includes(`"${text}"`))).map(text => `${text} is back`),
    );
  }

  /**
   * Has to follow each change before the next one. Otherwise a value that was there only briefly
   * would be missing from the histories, and a panel that had read it would be blamed.
   */
  private note(by = "the office"): void {
    for (const history of Object.values(this.histories)) history.note(by);
  }

  /**
   * Covers the lists of all kinds, not just the one on screen. The selected record is added
   * because the list may not contain it.
   */
  private look(seller: Seller): void {
    const { app } = seller;
    for (const kind of KINDS) {
      const { records, selected } = app.documents[kind];
      const shown = selected ? [...records, selected] : records;
      this.faults.push(...shown.flatMap(record => this.histories[kind].untrue(record)));
    }
    const { selected: person, records } = app.customers;
    this.faults.push(
      ...[...records, ...(person ? [person] : [])].flatMap(each => this.histories.customers.untrue(each)),
    );
    const { createdEstimate } = app.quote.state;
    if (createdEstimate && app.documents.quotes.hasDirectory && !app.documents.quotes.index.row(createdEstimate.id)) {
      this.faults.push(`${createdEstimate.number} was just created, and isn't in Quotes`);
    }
    // Age matters only in a panel that is visible and signed in. The checks above hold in any
    // case.
    if (app.search.panelVisible && app.payments.isConnected) this.lookForOld(seller);
  }

  /** Checks that the rows match the status filter. Rows read after the list may stay, although their status has changed. */
  private lookAtPane({ state, app }: Seller): void {
    const { detail, statusFilter } = state.documents ?? {};
    // The list's data may be older than its arrival by up to the response time. A row read within
    // that span may be the newer of the two, so only rows from before it are held against the
    // filter.
    const listedAt = (app.activeDocument?.lastSync ?? 0) - MAX_RESPONSE_TIME;
    const others = (app.activeDocument?.results ?? []).filter(
      ({ status, id, fetchedAt }) => status !== statusFilter && id !== detail?.id && fetchedAt <= listedAt,
    );
    if (statusFilter && others.length > 0) this.faults.push(`${others[0]?.number} is among those ${statusFilter}`);
  }

  private lookForOld(seller: Seller): void {
    const { app } = seller;
    // A salesperson without any action yet counts as idle since time 0, which is longer than all
    // limits.
    const idle = Date.now() - (this.idleSince.get(seller) ?? 0);
    for (const [what, { seen, is, oldest = OLDEST.record }] of Object.entries(
      sectionsInSight(app, this.service.zoho),
    )) {
      const key = `${this.sellers.indexOf(seller)} ${what}`;
      const known = this.truths.get(key);
      // A new value starts the limit again. The time is that of the look which first saw the
      // value, so it may be a little later than the change itself.
      const since = known?.truth === is ? known.since : Date.now();
      this.truths.set(key, { truth: is, since });
      // Both spans must exceed the limit. For payment links, an action 10 minutes ago and a change
      // 3 minutes ago give 3, which is within the 7 allowed.
      const isOld = Math.min(idle, Date.now() - since) > oldest;
      if (isOld && seen !== is) this.faults.push(`${what}: ${seen || "nothing"}, and not ${is || "nothing"}`);
    }
    const { activeDocument: documents } = app;
    if (!documents) return;
    // A missing time counts as 0, so a list that never loaded is old once the salesperson has been
    // idle long enough. The comparison is strict: a pause of 40 minutes right after an action
    // isn't yet over the limit for lists.
    const isOld = (time: number | null | undefined, oldest: number) =>
      idle > oldest && Date.now() - (time ?? 0) > oldest;
    if (isOld(documents.lastSync, OLDEST.list)) this.faults.push(`The ${documents.kind} are old`);
    const { selected } = documents;
    if (selected && isOld(selected.fetchedAt, OLDEST.record)) this.faults.push(`${selected.number} in sight is old`);
  }

  private async act(seller: Seller, isMeanwhile = false): Promise<void> {
    const what = this.chance.one(Object.keys(SHOP_DEEDS));
    await this.do(seller, what, SHOP_DEEDS[what], isMeanwhile);
  }

  private async do(seller: Seller, what: string, deed: Deed | undefined, isMeanwhile: boolean): Promise<void> {
    const { chance, service } = this;
    this.diary.push(`${this.sellers.indexOf(seller)} ${what}${isMeanwhile ? " meanwhile" : ""}`);
    // The deed "waits" is recognized by its name and doesn't count as an action, so that idle time
    // can grow over several steps.
    const touch = () => what !== "waits" && this.idleSince.set(seller, Date.now());
    // A deed that runs during another one gets no colleague, which limits the nesting to one
    // level.
    const other = isMeanwhile ? undefined : this.sellers.find(each => each !== seller);
    // Touches again afterwards, so that time spent inside a deed isn't added to the idle time that
    // follows it.
    const rest = async (time: number) => {
      await this.pass(time);
      touch();
    };
    touch();
    await deed?.({
      ...{ seller, chance, rest, zoho: service.zoho },
      // Both salespeople and the office share this counter, so no two of them write the same mark.
      mark: () => ++this.marks,
      // The office may act first, and the colleague may do a whole deed, which takes time of its
      // own. The wait can therefore last longer than `time`. A deed that can't have this uses
      // `rest`.
      wait: async (time = chance.one(PAUSES.slice(0, -1))) => {
        if (chance.happens(0.1)) this.office();
        if (other && chance.happens(0.2)) await this.act(other, true);
        await rest(time);
      },
      colleague: other ? theirs => this.do(other, "is at the same quote", theirs, true) : null,
      // Such a change doesn't pass through a request, so ShopService can't report it, and it is
      // noted here.
      office: change => {
        change();
        this.note();
      },
      agree: form => this.agreed.push(form),
      wasInZoho: text => Object.values(this.histories).some(history => history.had(text)),
      fault: text => this.faults.push(text),
    });
  }

  /**
   * Picks one event and applies it directly to the records, then notes it. The mark is raised
   * beforehand to make the event's text or number new: with mark 12, notes become "Office 12", a
   * new quote gets the id 7012 and the price becomes 112.
   */
  private office(): void {
    const { chance, service } = this;
    const { zoho } = service;
    const [documents, links, pickups] = [zoho.of(Documents), zoho.of(SquareLinks), zoho.of(Pickups)];
    // If no link is open, "is paid" changes nothing, although the diary still lists it.
    const open = links.all.filter(link => linkState(link) === "open");
    const [kind, id] = [chance.one(EDITED), chance.one(IDS)];
    this.marks += 1;
    // These are functions, so that only the chosen event happens and draws its own random values.
    const happenings: { readonly [what: string]: () => void } = {
      "writes a reference": () => documents.change(kind, id, { reference_number: `Office ${this.marks}` }),
      "writes notes": () => documents.change(kind, id, { notes: `Office ${this.marks}` }),
      "changes a status": () => documents.change(kind, id, { status: chance.one(["sent", "draft"]) }),
      "makes a quote": () => documents.add("quotes", zohoDocument("quotes", String(7_000 + this.marks))),
      "asks for a deposit": () => links.make(documents.find("quotes", chance.one(IDS)) ?? {}, dec("25")),
      "is paid": () => open.length > 0 && links.pay(chance.one(open).id),
      "renames the customer's company": () =>
        zoho.of(Contacts).change(CUSTOMER, { company_name: `Office ${this.marks}` }),
      "raises a price": () => zoho.change("1", { rate: 100 + this.marks }),
      "holds a pickup": () => {
        const { salesorderId } = chance.one(pickups.all) ?? {};
        pickups.change(salesorderId, { state: "held", holdReason: "Balance due" });
      },
    };
    const what = chance.one(Object.keys(happenings));
    this.diary.push(`The office ${what}, ${kind} ${id}`);
    happenings[what]?.();
    this.note();
  }
}

/**
 * Both texts are built in the same form, so that lookForOld can compare them as they are.
 */
interface Section {
  readonly seen: string;
  readonly is: string;
  /**
   * Ms for which the two may differ. Without it, OLDEST.record applies.
   */
  readonly oldest?: number;
}

/** Data that the visible sections and sheets show, each with the service's current data. */
function sectionsInSight(app: AppModel, zoho: ZohoRecords): { readonly [what: string]: Section } {
  const { shownDocument: record, shownQuote: quote, pickups } = app;
  // Sorted, so that the same rows in another order are no difference.
  const list = (rows: readonly string[]) => rows.toSorted().join(", ");
  // Undefined until the app knows the quote's links. The section is then left out, and not
  // compared as an empty one.
  const links = quote && app.paymentLinks.known.latest(quote.id)?.links;
  const payments = zoho.of(Documents).all("paymentsReceived");
  // False for other kinds, and undefined for an invoice without a refund. Either way the spread
  // below adds nothing.
  const refund = record?.kind === "invoices" && zoho.of(RefundBook).all.find(each => each.invoiceID === record.id);
  // The names contain the record's number, so each record has its own time in `truths`. For
  // pickups both sides start from the rows of the page, so their states are compared, and not
  // which rows there are.
  return {
    ...(links && {
      [`Payment links of ${quote.number}`]: {
        oldest: OLDEST.links,
        seen: list(links.map(({ id, state }) => `${id} ${state}`)),
        is: list(
          zoho
            .of(SquareLinks)
            .ofQuote(quote.id)
            .map(link => `${link.id} ${linkState(link)}`),
        ),
      },
    }),
    ...(record?.kind === "invoices" && {
      [`Payments of ${record.number}`]: {
        oldest: OLDEST.list,
        seen: list(app.documents.paymentsReceived.appliedTo(record).map(({ id }) => id)),
        is: list(
          payments
            .filter(({ invoices }) => objectArray(invoices)?.some(each => each.invoice_id === record.id))
            .map(({ payment_id }) => String(payment_id)),
        ),
      },
    }),
    ...(refund && {
      [`The refund of ${record?.number}`]: {
        seen: refundsOf(app, record)?.card?.stateTitle ?? "",
        is: refund.stateTitle,
      },
    }),
    ...(pickups.schedule.isOpen && {
      Pickups: {
        seen: list((pickups.schedule.page?.pickups ?? []).map(({ salesOrderID, state }) => `${salesOrderID} ${state}`)),
        is: list(
          (pickups.schedule.page?.pickups ?? []).map(
            ({ salesOrderID }) => `${salesOrderID} ${zoho.of(Pickups).find(salesOrderID)?.state}`,
          ),
        ),
      },
    }),
  };
}

/**
 * Due five days before the day on which seededChance starts the clock. The balance equals the
 * total in shopRecords.
 */
const OVERDUE = { balance: 200, due_date: "2026-01-10", status: "overdue" };

function shopRecords(): ZohoRecords {
  const zoho = smallShop();
  const [documents, [cabinet = {}]] = [zoho.of(Documents), zoho.items];
  zoho.of(Contacts).all = [zohoContact(CUSTOMER, "Ann Smith"), ...zoho.of(Contacts).all];
  const sale = (id: string) => ({ line_items: [zohoLine(`${id}1`, cabinet, 2)], total: 200 });
  for (const kind of EDITED) {
    documents.set(
      kind,
      [...IDS, ...(kind === "quotes" ? QUOTES_OUT : [])].map(id =>
        zohoDocument(kind, id, { ...sale(id), ...(kind === "invoices" && OVERDUE) }),
      ),
    );
  }
  // The line ids match those of the sales orders with the same ids, such as 5011 for 501.
  documents.set(
    "packages",
    IDS.map(id => zohoDocument("packages", id, { line_items: [zohoLine(`${id}1`, cabinet, 2)] })),
  );
  documents.set(
    "salesReturns",
    IDS.map(id => zohoDocument("salesReturns", id)),
  );
  // The deed "moves money" opens this payment by its id.
  documents.set("paymentsReceived", [zohoDocument("paymentsReceived", "901")]);
  return zoho;
}
