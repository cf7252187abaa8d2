import { type CRMConversion, type CRMMatch, convertCRMLead, KnownInCRM } from "../../core/newCustomers/crmConversion";
import { CRMDeal, createCRMDeal } from "../../core/newCustomers/crmDeal";
import {
  crmAccountName,
  findCRMDeal,
  findCRMLead,
  isDealInCRM,
  isOpenCRMLead,
  readCRMLead,
} from "../../core/newCustomers/crmFinds";
import {
  type BooksNamesake,
  booksCustomerForCRMAccount,
  booksNamesake,
  existingBooksCustomerForCRMAccount,
  importCRMAccount,
  UnusableCustomer,
} from "../../core/newCustomers/crmImport";
import { type CRMLeadInput, createCRMLead } from "../../core/newCustomers/crmLead";
import { DuplicateInCRM } from "../../core/newCustomers/crmWrite";
import { UnlinkedEstimate, verifyEstimateCRMDeal } from "../../core/newCustomers/estimateDeal";
import {
  isStarted,
  type NewCustomerQuoteProgress,
  NO_DEAL,
  notHappened,
  STEPS,
} from "../../core/newCustomers/newCustomer";
import { NewCustomerForm } from "../../core/newCustomers/newCustomerForm";
import type { BooksQuoteCustomer, CreatedEstimate } from "../../core/quote/booksRecords";
import { normalizedName } from "../../core/quote/customerIdentity";
import { assignNewCustomer } from "../../core/quote/followingChoices";
import { refusedField } from "../../core/quote/goneChoice";
import { calendarDate } from "../../core/values/calendarDate";
import { TessanError } from "../../core/values/errors";
import { isUndone } from "../../core/zoho/crmRequestError";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import { draftBlocker } from "../quote/creationBlocker";
import type { QuoteModel, QuoteSurroundings } from "../quote/quoteModel";
import { RoadEnd } from "./wayOut";
import { type StepEvents, ZohoSteps } from "./zohoSteps";

const DAY = 86_400_000;
/** What the CRM may take only once of what is on the form. */
const UNIQUE = new Map([
  ["Email", "email"],
  ["Phone", "phone number"],
]);

interface RoadEvents extends StepEvents, Pick<QuoteSurroundings, "onCustomerMade"> {}

/**
 * Makes the customer and their quote: a lead in the CRM, its account, contact and deal, the customer in Books, and the
 * quote. What is there already is never made again. Where only a person can go on it ends with a `RoadEnd`.
 */
export class NewCustomerRoad {
  private readonly steps: ZohoSteps;
  private readonly source: ZohoSource;

  constructor(
    private readonly quote: QuoteModel,
    zoho: ZohoAccess,
    signal: AbortSignal,
    private readonly events: RoadEvents,
  ) {
    const isAgain = isStarted(this.customer) || this.wasTried;
    this.steps = new ZohoSteps(quote, zoho, signal, events, isAgain);
    this.source = this.steps.source;
  }

  /** Gives the quote in Books once that has confirmed the deal. It fails with a sentence, and goes on from there. */
  async run(): Promise<CreatedEstimate> {
    if (!isStarted(this.customer)) await this.refuseKnown();
    const lead = this.progress.lead ?? (await this.makeLead());
    const converted = this.progress.converted ?? (await this.convert(lead.id));
    const dealID = converted.dealID ?? (await this.makeDeal(lead.id, converted)).id;
    const { accountID } = converted;
    const { customerID } = this.progress.importedAccount ?? (await this.bringToBooks(accountID));
    this.tellOfCustomer(customerID);
    const customer = this.progress.customer ?? (await this.readCustomer(accountID));
    this.assign(customer, dealID);
    const before = this.progress.estimate;
    const estimate = before ?? (await this.createQuote(accountID, dealID));
    this.quote.edits.overrule({ sourceCustomerID: this.progress.customer?.id ?? null }); // Whoever chooses them from now on has them already.
    return this.verify(estimate, dealID, before !== null);
  }

  private get customer() {
    const { newCustomer } = this.quote.state;
    if (!newCustomer) throw new Error("The quote's customer is in Zoho.");
    return newCustomer;
  }

  private get progress(): NewCustomerQuoteProgress {
    return this.customer.progress;
  }

  private get name(): string {
    return this.quote.newCustomer.name;
  }

  /** Without the email it may be somebody else. */
  private get names(): readonly [name: string, withEmail: string] {
    return [this.name, `${this.name} ${this.customer.form.email}`];
  }

  /** For this quote, or for another one. */
  private get wasTried(): boolean {
    return this.names.some(name => this.quote.newCustomer.tries.has(name));
  }

  /** No lead of the customer is older. Empty when nobody knows any more. Zoho's day may be another than here. */
  private get since(): string {
    return this.progress.since ?? (isStarted(this.customer) ? "" : calendarDate(clock.now() - DAY));
  }

  /** What the person has decided. */
  private get agreed() {
    return this.quote.newCustomer.tries.agreed;
  }

  /** Zoho would say so itself, but not before it has begun with them. Then nobody could change what was typed any more. */
  private async refuseKnown(): Promise<void> {
    if (this.agreed?.kind === "match") return;
    const { name, knownPeople } = this.quote.newCustomer;
    const person = NewCustomerForm.leadInput(this.customer.form);
    const { inBooks, ...known } = await this.steps.ask("Looking in Zoho", () => knownPeople.find(person));
    const isNameTaken = inBooks !== null && !inBooks.isVendor;
    const inCRM = this.wasTried ? null : known.inCRM; // Whom the app has brought there itself it finds again.
    if (!isNameTaken && !inCRM) return;
    knownPeople.forget(); // Somebody may change them before the next try.
    if (isNameTaken) throw this.nameTaken(name, inBooks, "add something to the name.");
    if (inCRM) throw this.matched(inCRM, "change the");
  }

  private nameTaken(name: string, { customerID }: BooksNamesake, otherwise: string): RoadEnd {
    if (!customerID) {
      const text = `Zoho Books already has ${name}, but not as an active customer. Make them one there, or ${otherwise}`;
      return new RoadEnd(text, null);
    }
    this.events.onCustomerMade(customerID, { name }); // A colleague may have made them since the list was read.
    const text = `Zoho Books already has a customer named ${name}. Put them on this quote, or ${otherwise}`;
    return new RoadEnd(text, { kind: "customers", name });
  }

  /** Whoever types them in again gets a new lead, since the one that is there leads nowhere. */
  private leadLost(text: string): RoadEnd {
    this.quote.newCustomer.tries.forget(this.names);
    return new RoadEnd(`${text}, or start a different new customer.`, { kind: "customers" });
  }

  /** Also when the app was ended before it could. */
  private tellOfCustomer(id: string): void {
    const { email, phone } = this.customer.form;
    const { name } = this;
    this.events.onCustomerMade(id, { name, company: name, contactName: name, email, phone });
  }

  private makeLead() {
    const { since } = this;
    const beside = { since: since || null };
    const input = NewCustomerForm.leadInput(this.customer.form);
    this.quote.newCustomer.tries.remember(this.name);
    const step = this.steps.reach({
      title: STEPS.lead,
      find: () => this.findLead(input, since),
      make: () => createCRMLead(this.source, input).catch(error => this.takeDuplicate(error, input)),
      landed: lead => ({ lead, ...beside }),
      beside,
    });
    return step.catch(error => {
      const what = error instanceof DuplicateInCRM && UNIQUE.get(error.field);
      if (!what) throw error;
      const text = `Zoho CRM already has somebody with this ${what}. Change or remove it, then create the customer again.`;
      throw new RoadEnd(text, null);
    });
  }

  /** One that a person has seen there may have been changed since. */
  private async findLead(person: CRMLeadInput, since: string) {
    const lead = await findCRMLead(this.source, person, since);
    if (lead || this.agreed?.kind !== "seen") return lead;
    return findCRMLead(this.source, { ...person, email: "", phone: "" }, "");
  }

  /** Whoever has asked the company for something before may be a lead for long, and the CRM may take an e-mail only once. */
  private async takeDuplicate(error: unknown, person: CRMLeadInput): Promise<{ readonly id: string }> {
    if (!(error instanceof DuplicateInCRM)) throw error;
    const { recordID: id } = error;
    if (await isOpenCRMLead(this.source, id, person).catch(() => false)) return { id };
    throw error;
  }

  private convert(leadID: string): Promise<CRMConversion> {
    const { agreed } = this;
    const match = agreed?.kind === "match" ? agreed.match : null;
    const { deal, closingDate, beside } = this.newDeal();
    const step = this.steps.reach({
      title: STEPS.conversion,
      find: () => this.conversionOf(leadID),
      make: () => convertCRMLead(this.source, leadID, deal, closingDate, match),
      landed: converted => ({ converted }),
      beside,
    });
    return step.catch(error => this.refuseMatch(error, leadID));
  }

  /** What somebody may have made of the lead by hand. */
  private async conversionOf(leadID: string): Promise<CRMConversion | null> {
    const lead = await readCRMLead(this.source, leadID);
    if (lead?.isConverted && !lead.conversion) {
      throw this.leadLost(
        `Lead ${leadID} was converted in Zoho CRM, but has no account there. Put its customer on this quote`,
      );
    }
    if (lead) return lead.conversion;
    await this.steps.settle({ ...notHappened(this.progress), lead: null });
    throw new RoadEnd("Zoho CRM no longer has the lead. Create the customer again: Tessan makes a new one.", null);
  }

  /** Somebody has come to the CRM since it was searched, or the search doesn't show them yet. */
  private refuseMatch(error: unknown, leadID: string): never {
    if (!(error instanceof KnownInCRM)) throw error;
    const [name, withEmail] = this.names;
    this.quote.newCustomer.tries.forget([name]);
    this.quote.newCustomer.tries.remember(withEmail);
    if (error.match) throw this.matched(error.match, "start a different new customer with another");
    throw new RoadEnd(
      `Zoho CRM already has several customers like ${name}. Convert lead ${leadID} there into the right one, then continue here.`,
      null,
    );
  }

  /** To the CRM a namesake is the same one, whatever their e-mail. */
  private matched(match: CRMMatch, otherwise: string): RoadEnd {
    const known = match.name || this.name;
    const what = normalizedName(known) === normalizedName(this.name) ? "name" : "email";
    const who = match.detail ? `${known} (${match.detail})` : known;
    return new RoadEnd(`Zoho CRM already has ${who}. Use them, or ${otherwise} ${what}.`, { kind: "match", match });
  }

  private makeDeal(leadID: string, converted: CRMConversion) {
    const { deal, closingDate, beside } = this.newDeal();
    return this.steps.reach({
      title: STEPS.deal,
      find: () => this.dealOf(leadID, converted.accountID, deal.name),
      make: () => createCRMDeal(this.source, deal, closingDate, converted),
      landed: ({ id }) => ({ converted: { ...converted, dealID: id } }),
      beside,
    });
  }

  /** The account may be older than the lead, and have deals over something else. So may the lead be. */
  private async dealOf(leadID: string, accountID: string, name: string) {
    const { createdAt = "" } = (await readCRMLead(this.source, leadID)) ?? {};
    const isOldLead = createdAt < this.since;
    return findCRMDeal(this.source, accountID, name, isOldLead ? this.since : createdAt);
  }

  private newDeal() {
    const { form } = this.customer;
    const { nextDealAmount: dealAmount } = this.quote.newCustomer;
    const closingDate = CRMDeal.closingDate(NewCustomerForm.isWalkIn(form), clock.now());
    return { deal: NewCustomerForm.dealInput(form, dealAmount), closingDate, beside: { closingDate, dealAmount } };
  }

  private bringToBooks(accountID: string) {
    const step = this.steps.reach({
      title: STEPS.customer,
      find: () => this.findInBooks(accountID),
      make: () => importCRMAccount(this.source, accountID, this.name),
      landed: importedAccount => ({ importedAccount }),
    });
    return step.catch(async error => {
      if (!(isUndone(error) && error.outcome === "rejected")) throw error;
      const accountName = await crmAccountName(this.source, accountID).catch(() => "");
      if (accountName === null) {
        throw this.leadLost(
          `Zoho CRM no longer has the account of ${this.name}. Put them on this quote if they are in Customers`,
        );
      }
      const name = accountName || this.name; // Whoever was in the CRM before may be called otherwise there.
      const namesake = await booksNamesake(this.source, name).catch(() => null);
      throw namesake
        ? this.nameTaken(name, namesake, `rename account ${accountID} in Zoho CRM, then continue here.`)
        : error;
    });
  }

  private async findInBooks(accountID: string) {
    const found = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(error => {
      if (!(error instanceof UnusableCustomer)) throw error;
      throw new RoadEnd(error.message, error.isChoice ? { kind: "customers" } : null); // An import would make another one.
    });
    return found && { customerID: found.id, accountID };
  }

  /** The office may have merged them into another customer since. */
  private async readCustomer(accountID: string): Promise<BooksQuoteCustomer> {
    const { customerID = "" } = this.progress.importedAccount ?? {};
    const read = () => booksCustomerForCRMAccount(this.source, customerID, accountID);
    const customer = await this.steps.ask("Reading the Books customer", read).catch(async error => {
      const other = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(() => undefined);
      if (other === undefined || other?.id === customerID) throw error;
      if (other) return other;
      const text = `Zoho Books no longer has ${this.name}. Put the customer they were merged into on this quote, or start a different new customer.`;
      throw new RoadEnd(text, { kind: "customers" });
    });
    await this.steps.settle({ customer, importedAccount: { customerID: customer.id, accountID } });
    return customer;
  }

  /**
   * With the customer Books may have other taxes or another currency for the quote than it was made with. One that Books may
   * have is only looked for: nobody could change it, nor sync what it is made of.
   */
  private assign(customer: BooksQuoteCustomer, dealID: string): void {
    const { edits, state, choices, newCustomer } = this.quote;
    if (state.draft.customer?.id !== customer.id || state.draft.crmDealID !== dealID) {
      const assigned = assignNewCustomer(state, customer, choices.current);
      edits.overrule({ ...assigned, draft: { ...assigned.draft, crmDealID: dealID } });
    }
    const blocker = newCustomer.holdsQuote ? null : draftBlocker(this.quote);
    if (blocker) throw TessanError.message(blocker);
  }

  private async createQuote(accountID: string, dealID: string): Promise<CreatedEstimate> {
    try {
      return await this.sendQuote();
    } catch (error) {
      const before = this.progress.customer?.id;
      this.quote.newCustomer.tries.remember(`${STEPS.quote} ${before}`);
      if (isUndone(error) && /potential|deal/i.test(error.message) && !(await this.isDealThere(dealID))) {
        const { converted } = this.progress;
        await this.steps.settle({ ...NO_DEAL, converted: converted && { ...converted, dealID: null } });
        throw new RoadEnd("Zoho CRM no longer has the deal. Continue to make it again.", null);
      }
      if (refusedField(error) !== "customer") throw error;
      const customer = await this.readCustomer(accountID);
      if (customer.id === before) throw error;
      this.assign(customer, dealID);
      return this.sendQuote();
    }
  }

  /** In doubt it is. */
  private isDealThere(dealID: string): Promise<boolean> {
    return isDealInCRM(this.source, dealID).catch(() => true);
  }

  private async sendQuote(): Promise<CreatedEstimate> {
    const { lines, draft, creation, newCustomer } = this.quote;
    const linked = lines.applyBooksMappings(draft);
    const isAgain = newCustomer.tries.has(`${STEPS.quote} ${this.progress.customer?.id}`);
    const isSeen = this.agreed?.kind === "seen" && this.progress.pendingStep === STEPS.quote;
    if (isAgain || this.progress.pendingStep === STEPS.quote) {
      creation.sending.remember(linked, this.progress.since, isSeen);
    }
    const estimate = await creation.sending.send(this.source, linked, create => {
      if (isSeen) throw new RoadEnd("Tessan doesn't find the quote in Zoho Books. Continue to create it.", null);
      return this.steps.write({ title: STEPS.quote, make: create, landed: made => ({ estimate: made }) });
    });
    if (!this.progress.estimate) await this.steps.settle({ estimate, pendingStep: null }); // It was there from an earlier try.
    return estimate;
  }

  /** The quote is there, whatever comes of this, and is never created a second time for it. */
  private async verify(made: CreatedEstimate, dealID: string, mayBeGone: boolean): Promise<CreatedEstimate> {
    const isUnlinked = this.agreed?.kind === "unlinked";
    const check = () => verifyEstimateCRMDeal(this.source, made.id, dealID);
    const estimate = isUnlinked
      ? made
      : await this.steps
          .ask("Checking the quote's deal", check)
          .catch(error => this.unverified(error, made, mayBeGone));
    await this.steps.settle({ estimate, linkVerified: true }).catch(console.error); // The next start would check again.
    return estimate;
  }

  /** Books may show a quote late that it has just made. */
  private async unverified(error: unknown, { id, number }: CreatedEstimate, mayBeGone: boolean): Promise<never> {
    if (error instanceof UnlinkedEstimate) throw new RoadEnd(error.message, { kind: "unlinked" });
    if (!(mayBeGone && error instanceof ZohoFailure && error.isMissing)) throw error;
    await this.steps.settle({ estimate: null });
    throw new RoadEnd(`Zoho Books no longer has quote ${number || id}. Continue to create it again.`, null);
  }
}
