import { type CRMConversion, type CRMMatch, convertCRMLead, KnownInCRM } from "../../core/newCustomers/crmConversion";
import { CRMDeal, createCRMDeal } from "../../core/newCustomers/crmDeal";
import {
  crmAccountName,
  crmDealAmount,
  findCRMDeal,
  findCRMLead,
  isOpenCRMLead,
  readCRMLead,
} from "../../core/newCustomers/crmFinds";
import { existingBooksCustomerForCRMAccount } from "../../core/newCustomers/crmImport";
import { type CRMLeadInput, createCRMLead } from "../../core/newCustomers/crmLead";
import { DuplicateInCRM, MissingInCRM } from "../../core/newCustomers/crmWrite";
import { isStarted, notHappened, STEPS } from "../../core/newCustomers/newCustomer";
import { NewCustomerForm } from "../../core/newCustomers/newCustomerForm";
import { normalizedName } from "../../core/quote/books/customerIdentity";
import { calendarDate } from "../../core/values/calendarDate";
import { Format } from "../../core/values/format";
import { trim } from "../../core/values/text";
import { certainlyFailed } from "../../core/zoho/crmRequestError";
import { clock } from "../http/runtime";
import { NeedsPerson } from "./creationDecision";
import { CreationPart } from "./creationPart";

const DAY = 86_400_000;
/** CRM fields that may have to be unique, with the name that messages use for each. */
const UNIQUE = new Map([
  ["Email", "email"],
  ["Phone", "phone number"],
]);

/** Creates the new customer in the CRM: a lead, which is converted to an account, a contact and a deal. */
export class CustomerInCRM extends CreationPart {
  async make(): Promise<{ readonly accountID: string; readonly dealID: string }> {
    if (!isStarted(this.customer)) {
      await this.refuseKnown();
      if (this.agreed?.kind === "match") await this.resumeEarlier(this.agreed.match);
    }
    const lead = this.progress.lead ?? (await this.makeLead());
    const converted = this.progress.converted ?? (await this.convert(lead.id));
    const dealID = converted.dealID ?? (await this.makeDeal(lead.id, converted)).id;
    return { accountID: converted.accountID, dealID };
  }

  /**
   * First day on which the CRM may have created the lead. Empty if unknown. One day early on purpose, because Zoho may
   * use another time zone.
   */
  private get since(): string {
    return this.progress.since ?? (isStarted(this.customer) ? "" : calendarDate(clock.now() - DAY));
  }

  /**
   * Throws if Zoho already has the customer, before anything is created. Zoho itself would report this only later, when
   * the form is locked.
   */
  private async refuseKnown(): Promise<void> {
    if (this.agreed?.kind === "match") return;
    const { name, knownPeople } = this.quote.newCustomer;
    const person = NewCustomerForm.leadInput(this.customer.form);
    const { inBooks, ...known } = await this.steps.ask("Looking in Zoho", () => knownPeople.find(person));
    const isNameTaken = inBooks !== null && !inBooks.isVendor;
    const inCRM = this.attempts.wasTried ? null : known.inCRM; // After an earlier attempt, the match may be the app's own record.
    if (!isNameTaken && !inCRM) return;
    knownPeople.forget(); // The user may change the records in Zoho before the next attempt.
    if (isNameTaken) throw this.nameTaken(name, inBooks, "add something to the name.");
    if (inCRM) throw this.matchQuestion(inCRM, "change the");
  }

  /** Reuses the lead and deal that an earlier attempt to create this customer has left in Zoho. */
  private async resumeEarlier({ accountID }: CRMMatch): Promise<void> {
    const left = await this.steps.ask("Looking in Zoho", () => this.leftIn(accountID).catch(() => null));
    if (!left) return;
    await this.steps.settle({ lead: left.lead, since: this.since });
    await this.steps.settle({ converted: await this.withDeal(left.conversion) });
  }

  private async leftIn(accountID: string | null) {
    const { source } = this;
    const lead = await findCRMLead(source, NewCustomerForm.leadInput(this.customer.form), this.since);
    const conversion = lead && (await readCRMLead(source, lead.id))?.conversion;
    if (!conversion?.dealID || conversion.accountID !== accountID) return null;
    if ((await crmAccountName(source, accountID)) === null) return null;
    if ((await crmDealAmount(source, conversion.dealID)) === null) return null;
    const isInBooks = (await existingBooksCustomerForCRMAccount(source, accountID, this.name)) !== null;
    return isInBooks ? null : { lead, conversion };
  }

  private makeLead() {
    const { since } = this;
    const beside = { since: since || null };
    const input = NewCustomerForm.leadInput(this.customer.form);
    this.attempts.remember(this.name);
    const step = this.steps.reach({
      title: STEPS.lead,
      find: () => this.findLead(input, since),
      make: () => createCRMLead(this.source, input).catch(error => this.takeDuplicate(error, input)),
      landed: lead => ({ lead, ...beside }),
      beside,
    });
    return step.catch(error => {
      this.refuseMissing(error, `create the lead ${this.name}`);
      const what = error instanceof DuplicateInCRM && UNIQUE.get(error.field);
      if (!what) throw error;
      const text = `Zoho CRM already has somebody with this ${what}. Change or remove it, then create the customer again.`;
      throw new NeedsPerson(text, null);
    });
  }

  /**
   * Finds the customer's lead in the CRM. If the user reports having seen it there, a lead with the same name but
   * another email counts too.
   */
  private async findLead(person: CRMLeadInput, since: string) {
    const lead = await findCRMLead(this.source, person, since);
    if (lead || this.agreed?.kind !== "seen") return lead;
    return findCRMLead(this.source, { ...person, email: "", phone: "" }, "");
  }

  /** Uses the customer's older lead if the CRM refuses a second one with the same email or phone. */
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
    return step.catch(async error => {
      this.refuseMissing(error, `convert lead ${leadID} with a deal`);
      if (match && certainlyFailed(error)) await this.refuseGone(match);
      return this.refuseMatch(error, leadID);
    });
  }

  /**
   * Tells the user if the CRM requires a missing field. `byHand` is what they can do in the CRM instead: "create the
   * lead Ann Lee".
   */
  private refuseMissing(error: unknown, byHand: string): void {
    if (!(error instanceof MissingInCRM)) return;
    const field = error.field.replaceAll("_", " ");
    const text = `Zoho CRM wants “${field}” as well. Fill it in here, or if this form doesn't have it, ${byHand} in Zoho CRM. Then go on here.`;
    throw new NeedsPerson(text, null);
  }

  /** Tells the user if the CRM account that they chose to use was deleted or merged into another one. */
  private async refuseGone({ name, accountID }: CRMMatch): Promise<void> {
    const isGone = accountID && (await crmAccountName(this.source, accountID).catch(() => "")) === null;
    if (isGone) throw new NeedsPerson(`Zoho CRM no longer has ${name}. Continue to look for them again.`, null);
  }

  /** Account, contact and deal of a lead that was converted already, perhaps by hand. Null if the lead is still open. */
  private async conversionOf(leadID: string): Promise<CRMConversion | null> {
    const lead = await readCRMLead(this.source, leadID);
    if (lead?.isConverted && !lead.conversion) {
      throw this.leadLost(
        `Lead ${leadID} was converted in Zoho CRM, but has no account there. Put its customer on this quote`,
      );
    }
    if (lead) return lead.conversion && this.withDeal(lead.conversion);
    const listed = await findCRMLead(this.source, NewCustomerForm.leadInput(this.customer.form), this.since);
    if (listed?.id === leadID) {
      throw this.leadLost(
        `Zoho CRM doesn't say what has become of lead ${leadID}. Put its customer on this quote if they are in Customers`,
      );
    }
    await this.steps.settle({ ...notHappened(this.progress), lead: null });
    throw new NeedsPerson("Zoho CRM no longer has the lead. Create the customer again: Tessan makes a new one.", null);
  }

  /**
   * Tells the user if the amount of an existing deal differs from the one in this form. The deal itself is never
   * changed.
   */
  private async withDeal(conversion: CRMConversion): Promise<CRMConversion> {
    const { dealID } = conversion;
    const amount = dealID && (await crmDealAmount(this.source, dealID).catch(() => null));
    const wanted = NewCustomerForm.amount(this.quote.newCustomer.form.dealAmount);
    if (!amount || !wanted || amount.eq(wanted)) return conversion;
    await this.steps.settle({ converted: conversion, pendingStep: null, dealAmount: Format.amountText(amount) });
    const [theirs, ours] = [amount, wanted].map(each => this.quote.price(each));
    const text = `Somebody has made the deal already, over ${theirs}. If it should be ${ours}, change it in Zoho CRM. Continue makes the rest.`;
    throw new NeedsPerson(text, null);
  }

  /**
   * Throws an error after a lead couldn't be converted. If the CRM already has the customer, the message tells the user
   * what to do.
   */
  private refuseMatch(error: unknown, leadID: string): never {
    const byHand = `Convert lead ${leadID} there into the right one, then continue here.`;
    if (error instanceof DuplicateInCRM) {
      const what = UNIQUE.get(error.field) ?? error.field;
      throw new NeedsPerson(`Zoho CRM already has somebody with this ${what}. ${byHand}`, null);
    }
    if (!(error instanceof KnownInCRM)) throw error;
    const [name, withEmail] = this.attempts.names;
    this.attempts.forget([name]);
    this.attempts.remember(withEmail);
    if (error.match) throw this.matchQuestion(error.match, "start a different new customer with another");
    throw new NeedsPerson(`${error.message} ${byHand}`, null);
  }

  /** Asks the user whether to use the existing customer or to change the new customer's name or email. */
  private matchQuestion(match: CRMMatch, otherwise: string): NeedsPerson {
    const known = match.name || this.name;
    const what = normalizedName(known) === normalizedName(this.name) ? "name" : "email";
    const who = match.detail ? `${known} (${match.detail})` : known;
    return new NeedsPerson(`Zoho CRM already has ${who}. Use them, or ${otherwise} ${what}.`, { kind: "match", match });
  }

  private makeDeal(leadID: string, converted: CRMConversion) {
    const { deal, closingDate, beside } = this.newDeal();
    const step = this.steps.reach({
      title: STEPS.deal,
      find: () => this.dealOf(leadID, converted.accountID, deal.name),
      make: () => createCRMDeal(this.source, deal, closingDate, converted),
      landed: ({ id }) => ({ converted: { ...converted, dealID: id } }),
      beside,
    });
    return step.catch(error => {
      this.refuseMissing(error, `create the deal “${trim(deal.name)}” for account ${converted.accountID}`);
      throw error;
    });
  }

  /** Finds the deal that belongs to this lead. Ignores older deals of the account, which are for other sales. */
  private async dealOf(leadID: string, accountID: string, name: string) {
    const { createdAt = "" } = (await readCRMLead(this.source, leadID)) ?? {};
    const isOldLead = createdAt < this.since;
    return findCRMDeal(this.source, accountID, name, isOldLead ? this.since : createdAt);
  }

  private newDeal() {
    const { form } = this.customer;
    const { nextDealAmount: dealAmount } = this.quote.newCustomer.form;
    const closingDate = CRMDeal.closingDate(NewCustomerForm.isWalkIn(form), clock.now());
    return { deal: NewCustomerForm.dealInput(form, dealAmount), closingDate, beside: { closingDate, dealAmount } };
  }
}
