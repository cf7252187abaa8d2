import { checkCancellation } from "../../core/http/http";
import { convertCRMLead } from "../../core/newCustomers/crmConversion";
import { CRMDeal } from "../../core/newCustomers/crmDeal";
import {
  booksCustomerForCRMAccount,
  existingBooksCustomerForCRMAccount,
  importCRMAccount,
} from "../../core/newCustomers/crmImport";
import { createCRMLead } from "../../core/newCustomers/crmLead";
import { verifyEstimateCRMDeal } from "../../core/newCustomers/estimateDeal";
import { type NewCustomerQuoteProgress, notHappened, STEPS } from "../../core/newCustomers/newCustomer";
import { NewCustomerForm } from "../../core/newCustomers/newCustomerForm";
import type { BooksQuoteCustomer, CreatedEstimate } from "../../core/quote/booksRecords";
import { assignNewCustomer } from "../../core/quote/followingChoices";
import { TessanError } from "../../core/values/errors";
import { isUndone } from "../../core/zoho/crmRequestError";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import { draftBlocker } from "../quote/creationBlocker";
import type { QuoteModel, QuoteSurroundings } from "../quote/quoteModel";
import { withProgress } from "./newCustomerQuote";

type Progress = NewCustomerQuoteProgress;

interface RoadEvents extends Pick<QuoteSurroundings, "onCustomerMade"> {
  /** Gets the title of each step as it begins. */
  onStep(title: string): void;
}

/**
 * Makes the customer and their quote: a lead in the CRM, its account, contact and deal, the customer in Books, and the
 * quote. What is there already is never made again. No write goes before the one before it is settled on the disk.
 */
export class NewCustomerRoad {
  private readonly source: ZohoSource;

  constructor(
    private readonly quote: QuoteModel,
    private readonly zoho: ZohoAccess,
    signal: AbortSignal,
    private readonly events: RoadEvents,
  ) {
    this.source = { ...zoho, signal, now: clock.now };
  }

  /** Gives the quote in Books once that has confirmed the deal. It fails with a sentence, and goes on from there. */
  async run(): Promise<CreatedEstimate> {
    const lead = this.progress.lead ?? (await this.makeLead());
    const { accountID, dealID } = this.progress.converted ?? (await this.convert(lead.id));
    const { customerID } = this.progress.importedAccount ?? (await this.bringToBooks(accountID));
    this.tellOfCustomer(customerID);
    const customer = this.progress.customer ?? (await this.readCustomer(customerID, accountID));
    this.assign(customer, dealID);
    const estimate = this.progress.estimate ?? (await this.createQuote());
    this.quote.edits.overrule({ sourceCustomerID: customer.id }); // Whoever chooses them from now on has them already.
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

  /** Also when the app was ended before it could. */
  private tellOfCustomer(id: string): void {
    const { email, phone } = this.customer.form;
    const { name } = this;
    this.events.onCustomerMade(id, { name, company: name, contactName: name, email, phone });
  }

  private makeLead() {
    const input = NewCustomerForm.leadInput(this.customer.form);
    return this.write(
      STEPS.lead,
      () => createCRMLead(this.source, input),
      lead => ({ lead }),
    );
  }

  private convert(leadID: string) {
    const { form } = this.customer;
    const closingDate = CRMDeal.closingDate(NewCustomerForm.isWalkIn(form), clock.now());
    const deal = NewCustomerForm.dealInput(form);
    return this.write(
      STEPS.conversion,
      () => convertCRMLead(this.source, leadID, deal, closingDate),
      converted => ({ converted }),
      { closingDate },
    );
  }

  /** After an import whose outcome is unknown, Books is only asked whether the customer has arrived. */
  private async bringToBooks(accountID: string) {
    if (this.progress.pendingStep !== STEPS.customer) {
      return this.write(
        STEPS.customer,
        () => importCRMAccount(this.source, accountID, this.name),
        importedAccount => ({ importedAccount }),
      );
    }
    const found = await this.step("Finding the customer in Books", () =>
      existingBooksCustomerForCRMAccount(this.source, accountID, this.name),
    );
    if (!found) throw TessanError.message(notInBooks(accountID));
    const importedAccount = { customerID: found.id, accountID };
    await this.settle({ importedAccount, pendingStep: null });
    return importedAccount;
  }

  private async readCustomer(customerID: string, accountID: string): Promise<BooksQuoteCustomer> {
    const customer = await this.step("Reading the Books customer", () =>
      booksCustomerForCRMAccount(this.source, customerID, accountID),
    );
    await this.settle({ customer });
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

  private async createQuote(): Promise<CreatedEstimate> {
    const { lines, draft, creation } = this.quote;
    const linked = lines.applyBooksMappings(draft);
    const estimate = await creation.sending.send(this.source, linked, create =>
      this.write(STEPS.quote, create, made => ({ estimate: made })),
    );
    if (!this.progress.estimate) await this.settle({ estimate }); // It was there from an earlier try.
    return estimate;
  }

  /** The quote is there, whatever comes of this, and is never created a second time for it. */
  private async verify({ id }: CreatedEstimate, dealID: string): Promise<CreatedEstimate> {
    const estimate = await this.step("Checking the quote's deal", () => verifyEstimateCRMDeal(this.source, id, dealID));
    await this.settle({ estimate, linkVerified: true }).catch(console.error); // The next start would check again.
    return estimate;
  }

  /**
   * The step is on the disk as pending before it is sent, and stays so until it is known what came of it. A cancelled
   * one changes nothing more here: by then the quote may be another's.
   */
  private async write<Result>(
    title: string,
    send: () => Promise<Result>,
    landed: (result: Result) => Partial<Progress>,
    beside: Partial<Progress> = {},
  ): Promise<Result> {
    const { checkpoint } = this.quote.newCustomer;
    const pending = { ...beside, pendingStep: title };
    await checkpoint.save(withProgress(this.quote.state, pending));
    checkCancellation(this.source.signal);
    this.quote.newCustomer.record(pending);
    const result = await this.quote.creation
      .watched(this.source.signal, () => this.step(title, send))
      .catch(async error => {
        if (isUndone(error)) await this.undo(title).catch(console.error);
        throw error;
      });
    await this.settle({ ...landed(result), pendingStep: null });
    return result;
  }

  private async step<Result>(title: string, ask: () => Promise<Result>): Promise<Result> {
    this.events.onStep(title);
    const answer = await ask();
    checkCancellation(this.source.signal);
    return answer;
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

function notInBooks(accountID: string): string {
  return `Zoho Books has no customer for CRM account ${accountID} yet, so nothing more was sent. Wait a minute and try again. If they don't arrive, import that account in Books.`;
}
