import type { Choice } from "../../core/controls/choice";
import type { CRMPipeline } from "../../core/newCustomers/crmPipelines";
import { isStarted, type NewCustomer, type NewCustomerQuoteProgress, STEPS } from "../../core/newCustomers/newCustomer";
import type { NewCustomerQuoteForm } from "../../core/newCustomers/newCustomerForm";
import type { NewCustomerFormState, NewCustomerRecovery } from "../../core/newCustomers/newCustomerView";
import type { CreatedEstimate } from "../../core/quote/books/booksRecords";
import { Format } from "../../core/values/format";
import type { QuoteModel } from "../quote/quoteModel";
import { CAMPAIGN_NOT_CHOSEN, type CustomerFormModel } from "./customerFormModel";
import type { DealChoices } from "./dealChoices";

const WAYS_OUT = {
  none: { button: null, asks: false },
  match: { button: "Use that customer", asks: false },
  customers: { button: "Find in Customers", asks: false },
  unlinked: { button: "Open it all the same", asks: false },
  answer: { button: "I checked Zoho…", asks: true },
  seen: { button: null, asks: false },
} as const;

/** State of the form for a new customer. Null unless the quote is for one. */
export function newCustomerState(quote: QuoteModel): NewCustomerFormState | null {
  const { newCustomer: model, currencyCode } = quote;
  const { current, dealChoices } = model;
  if (!current) return null;
  const { form, progress } = current;
  const { firstName, lastName, email, phone, dealName, stage } = form;
  return {
    typed: { firstName, lastName, email, phone, dealName, amount: model.form.dealAmount, stage },
    offered: model.offered,
    focusRequest: model.focusRequest,
    started: model.isStarted,
    creating: quote.creation.isCreating,
    switchLabel: "Existing customer",
    identityDisabled: !model.form.canChangePerson,
    dealDisabled: !model.form.canChangeDeal,
    currency: currencyCode,
    campaignID: form.campaignChosen || form.campaignID ? (form.campaignID ?? "") : CAMPAIGN_NOT_CHOSEN,
    campaignOptions: campaignOptions(form, dealChoices),
    campaignError: dealChoices.campaignError,
    pipelineID: form.pipelineID ?? "",
    pipelineOptions: pipelineOptions(dealChoices.pipelines),
    previousPipeline: form.pipeline && !form.pipelineID ? `“${form.pipeline}” is no longer in Zoho CRM.` : null,
    syncingPipelines: dealChoices.isSyncing,
    refreshPipelinesDisabled: !dealChoices.canSync,
    pipelineError: dealChoices.notice,
    closingDate: closingDate(model.form),
    ...made(progress, model.previousQuote),
    status: model.attempts.status,
    recovery: recovery(quote, current),
  };
}

/** Choices of the campaign menu. Includes the chosen campaign even if the CRM no longer lists it. */
function campaignOptions(form: NewCustomerQuoteForm, { campaigns }: DealChoices): readonly Choice[] {
  const { campaignID, campaignName, campaignChosen } = form;
  const listed = (campaigns ?? []).map(({ id, name }) => ({ value: id, title: name }));
  const isListed = listed.some(({ value }) => value === campaignID);
  return [
    ...(campaignChosen || campaignID ? [] : [{ value: CAMPAIGN_NOT_CHOSEN, title: "Not chosen" }]),
    { value: "", title: "None" },
    ...(campaignID && !isListed ? [{ value: campaignID, title: campaignName ?? campaignID }] : []),
    ...listed,
  ];
}

/** Choices of the pipeline menu. Pipelines with the same name also show the name of their layout in the CRM. */
function pipelineOptions(pipelines: readonly CRMPipeline[]): readonly Choice[] {
  const isAmbiguous = ({ displayName }: CRMPipeline) =>
    pipelines.filter(other => other.displayName === displayName).length > 1;
  const listed = pipelines.map(pipeline => ({
    value: pipeline.id,
    title: isAmbiguous(pipeline) ? `${pipeline.displayName} · ${pipeline.layoutName}` : pipeline.displayName,
  }));
  return [{ value: "", title: "None" }, ...listed];
}

/**
 * "The deal closes on Jan 2, 2027." Reads the date as noon, because daylight saving time could shift midnight to
 * another day.
 */
function closingDate({ closingDate: date }: CustomerFormModel): string {
  return date ? `The deal closes on ${Format.dateShort(new Date(`${date}T12:00`).getTime())}.` : "";
}

/**
 * Names the customer's records in Zoho, such as "CRM lead 123". `previousQuote` is the quote in Books before the user's
 * latest changes.
 */
function made(
  { lead, converted, estimate, linkVerified }: NewCustomerQuoteProgress,
  previousQuote: CreatedEstimate | null,
) {
  const known = estimate ?? previousQuote;
  const quote = known && `Books quote ${known.number || known.id}`;
  const note = previousQuote ? ", without your changes" : linkVerified ? "" : ", whose deal is not verified yet";
  const deal = converted?.dealID ? `, deal\u00a0${converted.dealID}` : "";
  return {
    lead: lead && `CRM lead ${lead.id}`,
    converted: converted && `CRM account\u00a0${converted.accountID}, contact\u00a0${converted.contactID}${deal}`,
    estimate: quote && `${quote}${note}`,
  };
}

function recovery(quote: QuoteModel, customer: NewCustomer): NewCustomerRecovery | null {
  const { attempts, previousQuote } = quote.newCustomer;
  const { needsPerson } = attempts;
  if (quote.isBusy) return null;
  if (needsPerson) return { note: needsPerson.message, isProblem: true, ...WAYS_OUT[needsPerson.way?.kind ?? "none"] };
  const { pendingStep } = customer.progress;
  if (!isStarted(customer) || quote.creation.inBooks() === "yes" || previousQuote) return null;
  const isAsked = pendingStep !== null && pendingStep !== STEPS.customer; // The app can look for an imported customer in Books itself.
  return {
    note: progressText(customer.progress),
    isProblem: pendingStep !== null,
    ...WAYS_OUT[isAsked ? "answer" : "none"],
  };
}

/** Tells the user which records Zoho has, and what the button "Continue" does next. */
function progressText({ pendingStep, lead, converted, importedAccount, estimate }: NewCustomerQuoteProgress): string {
  if (pendingStep === STEPS.lead) return "Zoho CRM may have the lead already. Continue looks for it first.";
  if (pendingStep === STEPS.customer) return "Zoho Books may have the customer already. Continue looks for them there.";
  if (pendingStep === STEPS.quote) return "Zoho Books may have the quote already. Continue looks for it first.";
  if (pendingStep) return "Zoho CRM may have the deal already. Continue looks for it first.";
  if (estimate) return `Zoho Books has quote ${estimate.number || estimate.id}. Continue checks its deal.`;
  if (importedAccount) return "Zoho Books has the customer. Continue makes the quote.";
  if (converted) return "Zoho CRM has the customer. Continue makes the rest.";
  return lead ? "Zoho CRM has the lead. Continue makes the rest." : "";
}
