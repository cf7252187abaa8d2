/*
 * Answers the sales order routes: one lists the paid quotes with the number of their open checks,
 * the other checks or changes a single quote. `act` finds the quote, lets `change` try what is
 * asked, marks the quote as checked and returns a new view, even after a refusal. The answers to
 * checks are kept in `PaidQuotes`, customers in `Contacts` and quotes in `Documents`, and every
 * view is worked out from them anew. A client that wants to change something has to send the
 * fingerprint of the view it saw.
 */
import { createHash } from "node:crypto";
import { documentLines } from "../../../core/documents/documentReader";
import { OVERRIDE_GROUP_ONLY } from "../../../core/salesOrders/overrideReason";
import { SHOP_ROUTES } from "../../../core/shop/shopRoutes";
import { type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { sameIgnoringCase } from "../../../core/values/text";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import { isActive } from "../zoho/zohoAnswers";
import { Books } from "../zoho/zohoBooks";
import { Contacts } from "../zoho/zohoCustomers";
import { Documents } from "../zoho/zohoDocuments";
import { DELIVERY_METHODS, orderChecks, orderCustomer } from "./orderChecks";
import { PaidQuotes } from "./paidQuotes";

export const SALES_ORDERS = `GET ${SHOP_ROUTES.salesOrderChecks}`;
/** Tests add a query such as "?action=submit" to match only one action. */
export const SALES_ORDER = `POST ${SHOP_ROUTES.salesOrderChecks}`;

export const salesOrderRoutes: Routes = {
  [SALES_ORDERS]: { scope: "sales.orders", answer: pipeline },
  [SALES_ORDER]: { scope: "sales.orders", answer: act },
};

function pipeline(request: RouteRequest): Answer {
  const quotes = request.zoho.of(PaidQuotes);
  const entries = quotes.all.map(quote => {
    const { checkedAt } = quotes.review(quote);
    const { estimateId, estimateNumber, customerName, state, salesOrder } = viewRow(request, quote);
    // A quote that nobody has checked reports no errors or warnings, whatever its checks would
    // find. Its `updatedAt` is then the date of the deposit.
    const open = checkedAt === null ? [] : openChecks(request, quote);
    return {
      ...{ estimateId, estimateNumber, customerName, state },
      errors: open.filter(({ level }) => level === "error").length,
      warnings: open.filter(({ level }) => level === "warning").length,
      salesOrderNumber: objectValue(salesOrder)?.number,
      updatedAt: checkedAt ?? Date.parse(String(quotes.deposit(quote)?.date)),
    };
  });
  return { organizationId: request.person.booksOrganizationId, entries, canOverride: request.person.canOverride };
}

function act(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const { action, choices, acknowledged } = body;
  // Searches all quotes and not just the paid ones, so a quote without a deposit can be checked
  // too.
  const quote = zoho
    .of(Documents)
    .all("quotes")
    .find(each => isAsked(each, body));
  if (!quote) return new Refusal(404, { error: "Zoho Books has no such quote.", code: "not_found" });
  // A plain "check" only looks and needs no fingerprint. Once it brings choices or
  // acknowledgements, it is a change and has to pass the same tests as the others.
  const isChange = action !== "check" || choices !== undefined || acknowledged !== undefined;
  const problem = isChange ? change(request, quote) : null;
  // Comes after `change` and before `viewRow`, so that the view no longer says "unchecked". This
  // happens for a refused change as well.
  zoho.of(PaidQuotes).change(quote, { checkedAt: Date.now() });
  const salesOrder = viewRow(request, quote);
  return problem === null ? { salesOrder } : new Refusal(409, { error: problem, code: "refused", salesOrder });
}

function isAsked({ estimate_id, estimate_number }: JSONObject, { estimateId, estimateNumber }: JSONObject): boolean {
  // An ID decides alone, even if a number is sent with it.
  if (estimateId !== undefined) return estimate_id === estimateId;
  return sameIgnoringCase(fieldText(estimate_number), fieldText(estimateNumber));
}

/** Returns the reason if the change is refused. `fingerprint` shows whether the user has seen the current quote. */
function change(request: RouteRequest, quote: JSONObject): string | null {
  const { zoho, person, body } = request;
  const quotes = zoho.of(PaidQuotes);
  const { overrides } = quotes.review(quote);
  // Comes before anything is written, so a refused change leaves the quote and customer as they
  // were.
  if (body.fingerprint !== fingerprint(request, quote)) return "This quote has changed. Look through its checks again.";
  // Once there is an order, every change is refused, also a second submit with a current
  // fingerprint.
  if (quotes.order(quote)) return "This quote's sales order has been made.";
  switch (body.action) {
    case "check":
      // What is sent replaces the earlier choices or acknowledgements as a whole. What isn't sent
      // isn't written.
      if (body.choices) quotes.change(quote, { choices: objectValue(body.choices) ?? {} });
      if (Array.isArray(body.acknowledged)) quotes.change(quote, { acknowledged: body.acknowledged });
      return null;
    case "contact":
      // The fingerprint covers the customer too, but this action also has to name the version of
      // the customer it edits.
      if (body.version !== version(zoho.of(Contacts), quote)) return "The customer has changed. Look at them again.";
      changeContact(zoho.of(Contacts), quote, body);
      return null;
    case "override": {
      if (!person.canOverride) return OVERRIDE_GROUP_ONLY;
      const override = { by: person.rep?.name, reason: body.reason, at: Date.now() };
      // Overrides are kept by check. The others stay, and a second one for the same check replaces
      // the first.
      quotes.change(quote, { overrides: { ...overrides, [fieldText(body.checkId)]: override } });
      return null;
    }
    case "submit":
      // Stricter than the state "ready", because warnings count here as well until they are
      // acknowledged.
      if (openChecks(request, quote).length > 0) return "The checks have found something to do first.";
      quotes.submit(quote);
      return null;
    default:
      return "The stand-in doesn't know that.";
  }
}

/**
 * Addresses belong to the contact itself, the other fields to its primary person. "shipping"
 * writes `shipping_address`, while "phone" sets `phone` on the primary person and leaves the other
 * people as they are.
 */
function changeContact(contacts: Contacts, { customer_id }: JSONObject, { field, value }: JSONObject): void {
  const id = fieldText(customer_id);
  const isAddress = field === "billing" || field === "shipping";
  const people = objectArray(contacts.find(id)?.contact_persons) ?? [];
  const withValue = (person: JSONObject) =>
    person.is_primary_contact ? { ...person, [String(field)]: value } : person;
  contacts.change(id, isAddress ? { [`${field}_address`]: value } : { contact_persons: people.map(withValue) });
}

/** Errors that nobody has overridden, and warnings that nobody has acknowledged. */
function openChecks({ zoho }: RouteRequest, quote: JSONObject): readonly JSONObject[] {
  const { acknowledged } = zoho.of(PaidQuotes).review(quote);
  // Overriding settles errors only and acknowledging settles warnings only. Checks of other levels
  // are left out.
  return orderChecks(zoho, quote).filter(
    ({ id, level, override }) =>
      (level === "error" && !override) || (level === "warning" && !acknowledged.includes(id)),
  );
}

function viewRow(request: RouteRequest, quote: JSONObject): JSONObject {
  const { zoho, person } = request;
  const quotes = zoho.of(PaidQuotes);
  const [{ choices, acknowledged, checkedAt }, order] = [quotes.review(quote), quotes.order(quote)];
  const customer = orderCustomer(zoho, quote);
  // `fingerprint` and the customer's `version` are what the client sends back with a change.
  // `salesOrder` and `submittedAt` have no value until there is an order.
  return {
    organizationId: person.booksOrganizationId,
    estimateId: quote.estimate_id,
    estimateNumber: quote.estimate_number,
    customerName: quote.customer_name,
    state: stateOf(request, quote),
    result: { checks: orderChecks(zoho, quote), fingerprint: fingerprint(request, quote), checkedAt },
    ...{ choices, acknowledged, canOverride: person.canOverride, deliveryMethods: DELIVERY_METHODS },
    customer: customer && { ...customer, version: version(zoho.of(Contacts), quote) },
    quote: {
      total: quote.total,
      currency: quote.currency_code,
      lines: documentLines(quote).filter(line => !line.category).length,
    },
    taxes: zoho
      .of(Books)
      .taxes.filter(isActive)
      .map(({ tax_id: id, tax_name: name, tax_percentage: percentage }) => ({ id, name, percentage })),
    salesOrder: order && { id: order.salesorder_id, number: order.salesorder_number },
    submittedAt: order && Date.parse(String(order.created_time ?? order.date)),
  };
}

function stateOf(request: RouteRequest, quote: JSONObject): string {
  const quotes = request.zoho.of(PaidQuotes);
  const { checkedAt, isUncertain } = quotes.review(quote);
  // The order of these tests matters: an order that exists settles a submit that was uncertain,
  // and both count before the checks.
  if (quotes.order(quote)) return "submitted";
  if (isUncertain) return "uncertain";
  if (checkedAt === null) return "unchecked";
  // Warnings alone don't block, so a quote can be "ready" with a warning still to acknowledge.
  return openChecks(request, quote).some(({ level }) => level === "error") ? "blocked" : "ready";
}

/** Changes whenever the quote, its customer or the answers to its checks change. */
function fingerprint({ zoho }: RouteRequest, quote: JSONObject): string {
  const { choices, acknowledged, overrides } = zoho.of(PaidQuotes).review(quote);
  // `checkedAt` is left out, so checking a quote again doesn't make an earlier view outdated.
  return hash([quote, version(zoho.of(Contacts), quote), choices, acknowledged, overrides]);
}

function version(contacts: Contacts, { customer_id }: JSONObject): string {
  return hash(contacts.find(fieldText(customer_id)));
}

function hash(value: unknown): string {
  // Keeps 16 hex digits, or 64 bits, which is plenty for telling one state of a record from
  // another.
  return createHash("sha256").update(stringifyJSON(value)).digest("hex").slice(0, 16);
}
