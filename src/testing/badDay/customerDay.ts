/*
 * Drives one simulated salesperson through making a customer and a quote, with every random choice
 * drawn from one seeded source. begin has to run first, step then mixes restarts, office work and
 * a colleague's quote with the salesperson's next action, and end lets the job finish without lost
 * responses. goOn chooses that action from the panel's current state, so it can carry on after any
 * interruption. made counts the records in the simulated Zoho, which outlives restarts of the
 * panel. Time moves through vitest's fake timers, so they must be on.
 */
import { vi } from "vitest";
import { STEPS } from "../../core/newCustomers/newCustomer";
import { createEstimatePayload } from "../../core/quote/books/estimatePayload";
import { type JSONObject, JSONValue, parseJSONObject, stringifyJSON } from "../../core/values/json";
import { lineID, smallShop } from "../people/quoting";
import { CRM, convert } from "../service/zoho/zohoCRM";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { estimateRoutes } from "../service/zoho/zohoEstimates";
import type { Chance } from "./chance";
import { LossyService } from "./lossyService";
import { seededChance } from "./seededChance";
import { Seller } from "./seller";

/**
 * Ms of fake time after a step. With 0 the next action comes while requests may still be open; 40
 * seconds leaves room for slow ones.
 */
const PAUSES = [0, 20, 300, 1_000, 5_000, 40_000];
/**
 * isAnn finds the customer by the start of this name, so change both together.
 */
const ANN = { firstName: "Ann", lastName: "Lee", email: "ann@lee.example", dealName: "Lee kitchen" };

/**
 * A simulated user creates a new customer with a quote, while responses get lost and the office changes the same
 * records. Nothing may be created twice.
 */
export class CustomerDay {
  /** Log of the test, to explain a fault. */
  readonly diary: string[] = [];
  /**
   * The service draws from this same source, so an added or removed draw anywhere changes the rest
   * of the run for a given seed.
   */
  private readonly chance: Chance;
  private readonly service: LossyService;
  private readonly seller: Seller;

  /**
   * Set once the colleague's quote exists. From then on goOn adds no random items, so the draft
   * isn't altered after that quote was made from it.
   */
  private isFinished = false;

  constructor(
    seed: number,
    /** A colleague creates the quote on another computer, once everything else exists. */
    private readonly hasColleague = false,
  ) {
    this.chance = seededChance(seed);
    this.service = new LossyService(smallShop(), this.chance);
    this.seller = new Seller(this.service, "FRONT-DESK");
  }

  /**
   * The panel's switch to the list of quotes counts as the end of the job; goOn and restart do
   * nothing from then on.
   */
  get isDone(): boolean {
    return this.seller.app.search.mode === "quotes";
  }

  /** Number of records created in Zoho. */
  get made() {
    // Customers are filtered by name, while leads, deals and quotes are counted in full.
    const { leads, deals } = this.service.zoho.of(CRM);
    const customers = this.service.zoho.of(Contacts).all.filter(isAnn);
    const quotes = this.service.zoho.of(Documents).all("quotes");
    return { leads: leads.length, customers: customers.length, deals: deals.length, quotes: quotes.length };
  }

  /** Loads the lists before requests start to fail. */
  async begin(): Promise<void> {
    this.service.isWell = true;
    this.seller.app.quoteActions.showQuoteComposer();
    await vi.advanceTimersByTimeAsync(10_000);
    this.service.isWell = false;
  }

  /**
   * The disturbances come before the user's action, so goOn meets the state that they left behind.
   */
  async step(): Promise<void> {
    const { chance } = this;
    if (chance.happens(0.1)) await this.restart(chance.happens(0.5));
    if (chance.happens(0.1)) this.workInOffice();
    if (this.hasColleague) this.finishElsewhere();
    this.goOn();
    await vi.advanceTimersByTimeAsync(chance.one(PAUSES));
  }

  /**
   * Stops after 25 actions even if the job is still unfinished, so the caller has to look at
   * isDone.
   */
  async end(): Promise<void> {
    this.service.isWell = true;
    await vi.advanceTimersByTimeAsync(60_000);
    for (let steps = 0; !this.isDone && steps < 25; steps += 1) {
      this.goOn();
      await vi.advanceTimersByTimeAsync(40_000);
    }
  }

  /**
   * Takes at most one kind of action, and none while a creation is running.
   */
  private goOn(): void {
    const { chance, seller } = this;
    const { quote } = seller.state;
    if (this.isDone || !quote || quote.newCustomer?.creating) return;
    const { recovery = null, typed } = quote.newCustomer ?? {};
    this.diary.push([recovery?.note, quote.notice?.text, JSON.stringify(this.made)].join(" | "));
    if (!typed?.lastName) {
      seller.send("startNewCustomerQuote");
      seller.send("updateNewCustomer", ANN);
    } else if (
      quote.lines.length === 0 ||
      (!quote.createdCurrent && !this.isFinished && !seller.app.quote.isBusy && chance.happens(0.15))
    ) {
      // An empty quote gets its first item here. Later, about 15% of the turns add another one, as
      // long as the quote isn't created, busy or finished by the colleague.
      seller.send("selectItem", lineID(chance.one(["B30_WS", "W3030_WS", "TK8_WS"])));
      seller.send("addSelectedToQuote");
    } else if (recovery?.button && !recovery.asks) seller.send("takeWayOut");
    else if (recovery?.asks && chance.happens(0.4)) seller.send(this.isThere ? "findSeenStep" : "retryCheckedStep");
    else {
      // Also reached when a question stays unanswered, so the user may ask for creation again
      // despite it. The second send imitates a double click, which must not create a second
      // record.
      seller.send("createOrOpenQuoteDraft");
      if (chance.happens(0.3)) seller.send("createOrOpenQuoteDraft");
    }
  }

  private finishElsewhere(): void {
    const { zoho, person } = this.service;
    const { quote } = this.seller.app;
    const { customer = null, converted, pendingStep } = quote.newCustomer.current?.progress ?? {};
    // Waits until customer and deal are confirmed and no step is open. A quote that exists
    // already, whoever made it, ends the colleague's part.
    if (this.made.quotes > 0 || quote.isBusy || pendingStep || !customer || !converted?.dealID) return;
    const draft = quote.lines.applyBooksMappings({ ...quote.draft, customer, crmDealID: converted.dealID });
    const sent = parseJSONObject(stringifyJSON(createEstimatePayload(draft)));
    // Calls the route's handler directly instead of sending a request through the lossy service.
    estimateRoutes["books POST estimates"]?.({ zoho, person, origin: "", query: {}, ids: {}, body: sent });
    this.isFinished = this.made.quotes > 0;
    this.diary.push("A colleague makes the quote.");
  }

  /** True if Zoho has the record whose creation is unconfirmed. */
  private get isThere(): boolean {
    // Lets the user answer the panel's question truthfully. Conversion is judged by the accounts
    // in the CRM, since made has no count for it. Without a pending step the lookup gives
    // undefined, and the result is false.
    const { leads, customers, deals, quotes } = this.made;
    const seen = new Map<string | null | undefined, boolean>([
      [STEPS.lead, leads > 0],
      [STEPS.conversion, this.service.zoho.of(CRM).accounts.length > 0],
      [STEPS.deal, deals > 0],
      [STEPS.customer, customers > 0],
      [STEPS.quote, quotes > 0],
    ]);
    return seen.get(this.seller.app.quote.newCustomer.current?.progress.pendingStep) === true;
  }

  /**
   * A quit announces the ending and leaves 30 seconds for it; a kill does neither. The final begin
   * reloads the lists and then turns the losses on again.
   */
  private async restart(isQuit: boolean): Promise<void> {
    if (this.isDone) return;
    this.diary.push(isQuit ? "quits" : "is killed");
    if (isQuit) this.seller.app.quotes.ending();
    await vi.advanceTimersByTimeAsync(isQuit ? 30_000 : 0);
    this.seller.restart();
    await vi.advanceTimersByTimeAsync(20_000);
    await this.begin();
  }

  private workInOffice(): void {
    const [crm, contacts] = [this.service.zoho.of(CRM), this.service.zoho.of(Contacts)];
    const lead = crm.leads.find(({ $converted }) => !$converted);
    const id = JSONValue.string(contacts.all.find(isAnn)?.contact_id);
    // The deed is drawn and logged before it is known whether a fitting lead or customer exists,
    // so a diary entry may stand for no change.
    const deed = this.chance.one(["converts the lead", "makes a deal too", "deletes the lead", "renames the customer"]);
    this.diary.push(`The office ${deed}.`);
    // The new name still starts with "Ann Lee", so made keeps counting this customer.
    if (deed === "renames the customer" && id) contacts.change(id, { contact_name: "Ann Lee-Smith" });
    else if (lead && deed === "deletes the lead") crm.leads = crm.leads.filter(each => each !== lead);
    else if (lead && deed !== "renames the customer")
      convert(crm, lead, deed === "makes a deal too" ? { Deal_Name: "By hand", Amount: 1 } : null);
  }
}

const isAnn = ({ contact_name }: JSONObject) => String(contact_name).startsWith("Ann Lee");
