import { crmAccountName } from "../../core/newCustomers/crmFinds";
import {
  booksCustomerForCRMAccount,
  booksNamesake,
  existingBooksCustomerForCRMAccount,
  importCRMAccount,
  UnusableCustomer,
} from "../../core/newCustomers/crmImport";
import { STEPS } from "../../core/newCustomers/newCustomer";
import type { BooksQuoteCustomer } from "../../core/quote/books/booksRecords";
import { certainlyFailed } from "../../core/zoho/crmRequestError";
import { NeedsPerson } from "./creationDecision";
import { CreationPart } from "./creationPart";

/** Creates the customer in Zoho Books by importing their account from the CRM. */
export class CustomerInBooks extends CreationPart {
  async make(accountID: string): Promise<BooksQuoteCustomer> {
    if (!this.progress.importedAccount) this.tellOfCustomer((await this.bringToBooks(accountID)).customerID);
    return this.progress.customer ?? (await this.readCustomer(accountID));
  }

  private tellOfCustomer(id: string): void {
    const { email, phone } = this.customer.form;
    const { name } = this;
    this.events.onCustomerMade(id, { name, company: name, contactName: name, email, phone });
  }

  private bringToBooks(accountID: string) {
    const step = this.steps.reach({
      title: STEPS.customer,
      find: () => this.findInBooks(accountID),
      make: () => importCRMAccount(this.source, accountID, this.name),
      landed: importedAccount => ({ importedAccount }),
    });
    return step.catch(async error => {
      if (!(certainlyFailed(error) && error.outcome === "rejected")) throw error;
      throw (await this.whyRefused(accountID)) ?? error;
    });
  }

  /** Looks for the reason why Books can't import the CRM account. Null if none is found. */
  private async whyRefused(accountID: string): Promise<NeedsPerson | null> {
    const accountName = await crmAccountName(this.source, accountID).catch(() => "");
    if (accountName === null) {
      return this.leadLost(
        `Zoho CRM no longer has the account of ${this.name}. Put them on this quote if they are in Customers`,
      );
    }
    const name = accountName || this.name; // A CRM account that existed before may have a different name.
    const namesake = await booksNamesake(this.source, name).catch(() => null);
    return namesake && this.nameTaken(name, namesake, `rename account ${accountID} in Zoho CRM, then continue here.`);
  }

  private async findInBooks(accountID: string) {
    const found = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(error => {
      if (!(error instanceof UnusableCustomer)) throw error;
      throw new NeedsPerson(error.message, error.isChoice ? { kind: "customers" } : null); // Importing would create a second customer.
    });
    if (found) return { customerID: found.id, accountID };
    const isInDoubt = this.progress.pendingStep === STEPS.customer;
    const end = isInDoubt ? await this.whyRefused(accountID) : null;
    if (end?.way) throw end; // The user has to decide, for example if a colleague created the customer by hand.
    return null;
  }

  /** Reads the imported customer from Books, or the customer they were merged into. */
  async readCustomer(accountID: string): Promise<BooksQuoteCustomer> {
    const { customerID = "" } = this.progress.importedAccount ?? {};
    const read = () => booksCustomerForCRMAccount(this.source, customerID, accountID);
    const customer = await this.steps.ask("Reading the Books customer", read).catch(async error => {
      const other = await existingBooksCustomerForCRMAccount(this.source, accountID, this.name).catch(() => undefined);
      if (other === undefined || other?.id === customerID) throw error;
      if (other) return other;
      this.events.onCustomerGone();
      const text = `Zoho Books no longer has ${this.name}. Put the customer they were merged into on this quote, or start a different new customer.`;
      throw new NeedsPerson(text, { kind: "customers" });
    });
    await this.steps.settle({ customer, importedAccount: { customerID: customer.id, accountID } });
    if (customer.id === customerID) this.tellOfCustomer(customerID); // An earlier run may have ended before it reported the customer.
    return customer;
  }
}
