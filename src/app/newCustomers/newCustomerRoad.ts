import { checkCancellation } from "../../core/http/http";
import { type CRMConversion, convertCRMLead, KnownInCRM } from "../../core/newCustomers/crmConversion";
import { CRMDeal, createCRMDeal } from "../../core/newCustomers/crmDeal";
import { findCRMDeal, findCRMLead, isOpenCRMLead, readCRMLead } from "../../core/newCustomers/crmFinds";
import {
  booksCustomerForCRMAccount,
  booksNamesake,
  existingBooksCustomerForCRMAccount,
  importCRMAccount,
  UnusableCustomer,
} from "../../core/newCustomers/crmImport";
import { type CRMLeadInput, createCRMLead } from "../../core/newCustomers/crmLead";
import { DuplicateInCRM } from "../../core/newCustomers/crmWrite";
import { UnlinkedEstimate, verifyEstimateCRMDeal } from "../../core/newCustomers/estimateDeal";
import { isStarted, type NewCustomerQuoteProgress, notHappened, STEPS } from "../../core/newCustomers/newCustomer";
import { NewCustomerForm } from "../../core/newCustomers/newCustomerForm";
import type { BooksQuoteCustomer, CreatedEstimate } from "../../core/quote/booksRecords";
import { assignNewCustomer } from "../../core/quote/followingChoices";
import { refusedField } from "../../core/quote/goneChoice";
import { calendarDate } from "../../core/values/calendarDate";
import { TessanError } from "../../core/values/errors";
import { CRMRequestError, isUndone } from "../../core/zoho/crmRequestError";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import { draftBlocker } from "../quote/creationBlocker";
import type { QuoteModel, QuoteSurroundings } from "../quote/quoteModel";
import { withProgress } from "./newCustomerQuote";
import { RoadEnd } from "./wayOut";

const DAY = 86_400_000;
/** What the CRM may take only once of what is on the form. */
const UNIQUE = new Map([
  ["Email", "email"],
  ["Phone", "phone number"],
]);
const ENDING = "Tessan was about to close, so it stopped here.";

type Progress = NewCustomerQuoteProgress;

interface RoadEvents extends Pick<QuoteSurroundings, "onCustomerMade" | "hasCustomerNamed"> {
  /** Gets the title of each step as it begins. */
  onStep(title: string): void;
  /** The app is about to end. */
  isEnding(): boolean;
}

/** Something that Zoho is to have once. */
interface Step<Result> {
  readonly title: string;
  /** What it has of it already, whoever has made that. */
  find(): Promise<Result | null>;
  make(): Promise<Result>;
  landed(result: Result): Partial<Progress>;
  /** What is noted with the step before it is sent. */
  readonly beside?: Partial<Progress>;
}

/**
 * Makes the customer and their quote: a lead in the CRM, its account, contact and deal, the customer in Books, and the
 * quote. What is there already is never made again, and whatever may be there is looked for first: after a write without an
 * answer, and when somebody may have gone on by hand. No write goes before the one before it is settled on the disk.
 */
export class NewCustomerRoad {
  private readonly source: ZohoSource;
  /** Some of it was tried before, for this quote or another one, or is somebody else's work. */
  private isAgain: boolean;

  constructor(
    private readonly quote: QuoteModel,
    private readonly zoho: ZohoAccess,
    signal: AbortSignal,
    private readonly events: RoadEvents,
  ) {
    this.source = { ...zoho, signal, now: clock.now };
    this.isAgain =
      isStarted(this.customer) || [this.name, this.nameWithEmail].some(name => quote.newCustomer.wasTried(name));
  }

  /** Gives the quote in Books once that has confirmed the deal. It fails with a sentence, and goes on from there. */
  async run(): Promise<CreatedEstimate> {
    if (!isStarted(this.customer)) await this.refuseNamesake();
    const lead = this.progress.lead ?? (await this.makeLead());
    const converted = this.progress.converted ?? (await this.convert(lead.id));
    const dealID = converted.dealID ?? (await this.makeDeal(lead.id, converted)).id;
    const { accountID } = converted;
    const { customerID } = this.progress.importedAccount ?? (await this.bringToBooks(accountID));
    this.tellOfCustomer(customerID);
    const customer = this.progress.customer ?? (await this.readCustomer(accountID));
    this.assign(customer, dealID);
    const estimate = this.progress.estimate ?? (await this.createQuote(accountID, dealID));
    this.quote.edits.overrule({ sourceCustomerID: this.progress.customer?.id ?? null }); // Whoever chooses them from now on has them already.
    return this.verify(estimate, dealID);
  }

  private get customer() {
    const { newCustomer } = this.quote.state;
    if (!newCustomer) throw new Error("The quote's customer is in Zoho.");
    return newCustomer;
  }

  private get progress(): Progress {
    return this.customer.progress;
  }

  private get name(): string {
    return NewCustomerForm.displayName(this.customer.form);
  }

  private get nameWithEmail(): string {
    return `${this.name} ${this.customer.form.email}`;
  }

  /** Nothing of the road is older. Zoho's day may be another than here. */
  private get since(): string {
    return this.progress.since ?? calendarDate(clock.now() - DAY);
  }

  /** What the person has decided. */
  private get agreed() {
    return this.quote.newCustomer.agreed;
  }

  /** Books would take the customer only after the CRM has them, and then nobody could change their name any more. */
  private async refuseNamesake(): Promise<void> {
    const { name } = this;
    if (!this.events.hasCustomerNamed(name)) return;
    const namesake = await this.step("Looking in Zoho Books", () => booksNamesake(this.source, name));
    if (namesake) throw nameTaken(name, namesake, "add something to the name.");
  }

  /** Also when the app was ended before it could. */
  private tellOfCustomer(id: string): void {
    const { email, phone } = this.customer.form;
    const { name } = this;
    this.events.onCustomerMade(id, { name, company: name, contactName: name, email, phone });
  }

  private makeLead() {
    const input = NewCustomerForm.leadInput(this.customer.form);
    const isSeen = this.agreed?.kind === "seen";
    const person = isSeen ? { ...input, email: "", phone: "" } : input;
    this.quote.newCustomer.remember(this.name);
    const step = this.reach({
      title: STEPS.lead,
      find: () => findCRMLead(this.source, person, isSeen ? "" : this.since),
      make: () => createCRMLead(this.source, input).catch(error => this.takeDuplicate(error, input)),
      landed: lead => ({ lead }),
      beside: { since: this.since },
    });
    return step.catch(error => {
      const what = error instanceof DuplicateInCRM && UNIQUE.get(error.field);
      if (!what) throw error;
      const text = `Zoho CRM already has somebody with this ${what}. Change or remove it, then create the customer again.`;
      throw new RoadEnd(text, null);
    });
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
    const step = this.reach({
      title: STEPS.conversion,
      find: () => this.conversionOf(leadID),
      make: () => convertCRMLead(this.source, leadID, deal, closingDate, match),
      landed: converted => ({ converted }),
      beside,
    });
    return step.catch(error => this.refuseKnown(error, leadID));
  }

  /** What somebody may have made of the lead by hand. */
  private async conversionOf(leadID: string): Promise<CRMConversion | null> {
    const lead = await readCRMLead(this.source, leadID);
    if (lead) return lead.converted;
    await this.settle({ ...notHappened(this.progress), lead: null });
    throw new RoadEnd("Zoho CRM no longer has the lead. Create the customer again: Tessan makes a new one.", null);
  }

  private refuseKnown(error: unknown, leadID: string): never {
    if (!(error instanceof KnownInCRM)) throw error;
    const { match } = error;
    this.quote.newCustomer.rememberOnly(this.nameWithEmail, this.name); // Without the email it may be somebody else.
    if (match) {
      const text = `Zoho CRM already has ${match.name || this.name}. Use them, or start a different new customer with another name or email.`;
      throw new RoadEnd(text, { kind: "match", match });
    }
    throw new RoadEnd(
      `Zoho CRM already has several customers like ${this.name}. Convert lead ${leadID} there into the right one, then continue here.`,
      null,
    );
  }

  private makeDeal(leadID: string, converted: CRMConversion) {
    const { deal, closingDate, beside } = this.newDeal();
    return this.reach({
      title: STEPS.deal,
      find: () => this.dealOf(leadID, converted.accountID, deal.name),
      make: () => createCRMDeal(this.source, deal, closingDate, converted),
      landed: ({ id }) => ({ converted: { ...converted, dealID: id } }),
      beside,
    });
  }

  /** The account may be older than the lead, and have deals over something else. */
  private async dealOf(leadID: string, accountID: string, name: string) {
    const { createdAt = "" } = (await readCRMLead(this.source, leadID)) ?? {};
    const isOldLead = createdAt < this.since;
    return findCRMDeal(this.source, accountID, name, isOldLead ? this.since : createdAt);
  }

  private newDeal() {
    const { form } = this.customer;
    const { dealAmount } = this.quote.newCustomer;
    const closingDate = CRMDeal.closingDate(NewCustomerForm.isWalkIn(form), clock.now());
    return { deal: NewCustomerForm.dealInput(form, dealAmount), closingDate, beside: { closingDate, dealAmount } };
  }

  private bringToBooks(accountID: string) {
    const step = this.reach({
      title: STEPS.customer,
      find: () => this.findInBooks(accountID),
      make: () => importCRMAccount(this.source, accountID, this.name),
      landed: importedAccount => ({ importedAccount }),
    });
    return step.catch(async error => {
      const isRefused = isUndone(error) && error.outcome === "rejected";
      const namesake = isRefused ? await booksNamesake(this.source, this.name).catch(() => null) : null;
      if (!namesake) throw error;
      throw nameTaken(this.name, namesake, `rename account ${accountID} in Zoho CRM, then continue here.`);
    });
  }

  private async findInBooks(accountID: string) {
    const found = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(error => {
      throw error instanceof UnusableCustomer ? new RoadEnd(error.message, null) : error; // An import would make another one.
    });
    return found && { customerID: found.id, accountID };
  }

  /** The office may have merged them into another customer since. */
  private async readCustomer(accountID: string): Promise<BooksQuoteCustomer> {
    const { customerID = "" } = this.progress.importedAccount ?? {};
    const read = () => booksCustomerForCRMAccount(this.source, customerID, accountID);
    const customer = await this.step("Reading the Books customer", read).catch(async error => {
      const other = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(() => undefined);
      if (other === undefined || other?.id === customerID) throw error;
      if (other) return other;
      const text = `Zoho Books no longer has ${this.name}. If they were merged into another customer, put that one on this quote.`;
      throw new RoadEnd(text, { kind: "customers" });
    });
    await this.settle({ customer, importedAccount: { customerID: customer.id, accountID } });
    return customer;
  }

  /** With the customer Books may have other taxes or another currency for the quote than it was made with. */
  private assign(customer: BooksQuoteCustomer, dealID: string): void {
    const { edits, state, choices } = this.quote;
    if (state.draft.customer?.id !== customer.id || state.draft.crmDealID !== dealID) {
      const assigned = assignNewCustomer(state, customer, choices.current);
      edits.overrule({ ...assigned, draft: { ...assigned.draft, crmDealID: dealID } });
    }
    const blocker = this.progress.estimate ? null : draftBlocker(this.quote);
    if (blocker) throw TessanError.message(blocker);
  }

  private async createQuote(accountID: string, dealID: string): Promise<CreatedEstimate> {
    try {
      return await this.sendQuote();
    } catch (error) {
      const before = this.progress.customer?.id;
      this.quote.newCustomer.remember(`${STEPS.quote} ${before}`);
      if (refusedField(error) !== "customer") throw error;
      const customer = await this.readCustomer(accountID);
      if (customer.id === before) throw error;
      this.assign(customer, dealID);
      return this.sendQuote();
    }
  }

  private async sendQuote(): Promise<CreatedEstimate> {
    const { lines, draft, creation, newCustomer } = this.quote;
    const linked = lines.applyBooksMappings(draft);
    const isAgain = newCustomer.wasTried(`${STEPS.quote} ${this.progress.customer?.id}`);
    if (isAgain || this.progress.pendingStep === STEPS.quote) {
      creation.sending.remember(linked, this.agreed?.kind === "seen");
    }
    const estimate = await creation.sending.send(this.source, linked, create =>
      this.write({ title: STEPS.quote, make: create, landed: made => ({ estimate: made }) }),
    );
    if (!this.progress.estimate) await this.settle({ estimate, pendingStep: null }); // It was there from an earlier try.
    return estimate;
  }

  /** The quote is there, whatever comes of this, and is never created a second time for it. */
  private async verify(made: CreatedEstimate, dealID: string): Promise<CreatedEstimate> {
    const isUnlinked = this.agreed?.kind === "unlinked";
    const check = () => verifyEstimateCRMDeal(this.source, made.id, dealID);
    const estimate = isUnlinked
      ? made
      : await this.step("Checking the quote's deal", check).catch(error => this.unverified(error, made));
    await this.settle({ estimate, linkVerified: true }).catch(console.error); // The next start would check again.
    return estimate;
  }

  private async unverified(error: unknown, { id, number }: CreatedEstimate): Promise<never> {
    if (error instanceof UnlinkedEstimate) throw new RoadEnd(error.message, { kind: "unlinked" });
    if (!(error instanceof ZohoFailure && error.isMissing)) throw error;
    await this.settle({ estimate: null });
    throw new RoadEnd(`Zoho Books no longer has quote ${number || id}. Continue to create it again.`, null);
  }

  /** Gives what Zoho has of it, and has it made only if that is nothing. */
  private async reach<Result>(step: Step<Result>): Promise<Result> {
    const isInDoubt = this.progress.pendingStep === step.title;
    const before = isInDoubt || this.isAgain ? await this.lookFor(step, isInDoubt) : null;
    if (before) return before;
    if (isInDoubt) await this.giveUp(step.title);
    return this.write(step).catch(async error => {
      const after = mayBeThere(step.title, error) ? await this.lookFor(step, false) : null;
      if (!after) throw error;
      return after;
    });
  }

  /** Where it isn't in doubt, Zoho may as well be asked to make it: a look that fails says nothing. */
  private async lookFor<Result>({ find, landed }: Step<Result>, isInDoubt: boolean): Promise<Result | null> {
    const found = await this.step("Looking in Zoho", find).catch(error => {
      checkCancellation(this.source.signal);
      const isHidden = error instanceof TessanError && error.kind === "accessDenied" && this.agreed?.kind === "seen";
      if (error instanceof RoadEnd || (isInDoubt && !isHidden)) throw error;
      return null;
    });
    if (!found) return null;
    this.isAgain = true;
    await this.settle({ ...landed(found), pendingStep: null });
    return found;
  }

  /** The step in doubt isn't in Zoho. Books may get a customer from the CRM late, so only a person has them imported again. */
  private async giveUp(title: string): Promise<void> {
    const { name } = this;
    if (this.agreed?.kind === "seen") {
      const text = "Tessan doesn't find it in Zoho. Finish the customer there, then put them on this quote.";
      throw new RoadEnd(text, { kind: "customers" });
    }
    if (title === STEPS.customer) {
      const text = `Zoho Books doesn't have ${name} yet. Look again in a minute. If they still aren't there, say so.`;
      throw new RoadEnd(text, { kind: "answer" });
    }
    if (title !== STEPS.conversion && this.quote.newCustomer.mayStillLand) {
      throw TessanError.message("Zoho CRM may still get this step, so it isn't sent again for half a minute.");
    }
    await this.settle(notHappened(this.progress));
  }

  /**
   * The step is on the disk as pending before it is sent, and stays so until it is known what came of it. A cancelled
   * one changes nothing more here: by then the quote may be another's.
   */
  private async write<Result>({ title, make, landed, beside }: Omit<Step<Result>, "find">): Promise<Result> {
    const { newCustomer, creation } = this.quote;
    const pending = { ...beside, pendingStep: title };
    this.checkTime();
    await newCustomer.checkpoint.save(withProgress(this.quote.state, pending));
    checkCancellation(this.source.signal);
    newCustomer.record(pending);
    const result = await creation
      .watched(this.source.signal, () => this.step(title, make))
      .catch(async error => {
        if (isUndone(error)) await this.undo(title).catch(console.error);
        else newCustomer.inDoubt();
        throw error;
      });
    await this.settle({ ...landed(result), pendingStep: null });
    return result;
  }

  private async step<Result>(title: string, ask: () => Promise<Result>): Promise<Result> {
    this.checkTime();
    this.events.onStep(title);
    const answer = await ask();
    checkCancellation(this.source.signal);
    return answer;
  }

  /** Nothing is begun that the app wouldn't see the end of. */
  private checkTime(): void {
    if (this.events.isEnding()) throw CRMRequestError.unsent(ENDING);
  }

  /** The step wrote nothing. Where the composer has another quote by now, only the disk still knows of it. */
  private undo(title: string): Promise<void> {
    const { checkpoint } = this.quote.newCustomer;
    if (this.source.signal.aborted) return checkpoint.stepUndone(this.zoho, title);
    return this.settle(notHappened(this.progress));
  }

  /** It counts even if it can't be saved. Then no further write goes before that is mended. */
  private async settle(changes: Partial<Progress>): Promise<void> {
    const { newCustomer } = this.quote;
    newCustomer.record(changes);
    await newCustomer.checkpoint.save(this.quote.state);
    checkCancellation(this.source.signal);
  }
}

/** An import has looked for its customer itself, and so has a conversion for others. */
function mayBeThere(title: string, error: unknown): boolean {
  if (!(error instanceof CRMRequestError) || error instanceof KnownInCRM) return false;
  return error.outcome === "rejected" || (error.outcomeUncertain && title !== STEPS.customer);
}

/** Only an active customer can take the quote over. */
function nameTaken(name: string, { isActiveCustomer }: { readonly isActiveCustomer: boolean }, otherwise: string) {
  return isActiveCustomer
    ? new RoadEnd(`Zoho Books already has a customer named ${name}. Put them on this quote, or ${otherwise}`, {
        kind: "customers",
      })
    : new RoadEnd(
        `Zoho Books already has ${name}, but not as an active customer. Make them one there, or ${otherwise}`,
        null,
      );
}
