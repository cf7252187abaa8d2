import { ADDRESS_KEYS, type AddressFields } from "../records/addressFields";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import {
  booksID,
  countOf,
  given,
  listOf,
  shownText,
  textUpTo,
  timeOf,
  unreadableCheck,
  wholeCharge,
  wholeID,
  wholeObject,
} from "./answerFields";
import { salesOrderCheck } from "./salesOrderCheck";
import { SalesOrderState } from "./salesOrderState";
import type { SalesOrderCustomer, SalesOrderTax, SalesOrderView } from "./salesOrderView";

const MOST_CHECKS = 1000;

/** Reads a quote's check results from a response. Throws if an important field is unreadable. */
export function salesOrderView(value: unknown): SalesOrderView {
  const answer = wholeObject(value);
  const result = wholeObject(answer.result);
  const choices = given(answer.choices, wholeObject);
  return {
    organizationID: wholeID(answer.organizationId),
    estimateID: wholeID(answer.estimateId),
    estimateNumber: shownText(answer.estimateNumber, 100),
    customerName: shownText(answer.customerName, 200),
    checks: checksOf(result),
    fingerprint: given(result.fingerprint, textUpTo(1000)) ?? "",
    checkedAt: timeOf(result.checkedAt),
    acknowledged: given(answer.acknowledged, listOf(textUpTo(200))) ?? [],
    choices: {
      deliveryMethod: given(choices?.deliveryMethod, textUpTo(200)) ?? "",
      shipmentDate: given(choices?.shipmentDate, textUpTo(10)) ?? "",
      shippingCharge: given(choices?.shippingCharge, wholeCharge),
      taxID: given(choices?.taxId, wholeID),
    },
    customer: given(answer.customer, customer),
    quote: given(answer.quote, quoteFacts),
    deliveryMethods: (given(answer.deliveryMethods, listOf(textUpTo(200))) ?? []).filter(method => method !== ""),
    taxes: Array.isArray(answer.taxes) ? answer.taxes.flatMap(tax) : [],
    ...outcome(answer),
    canOverride: answer.canOverride === true,
  };
}

function checksOf(result: JSONObject): SalesOrderView["checks"] {
  const checks = listOf(salesOrderCheck, MOST_CHECKS)(result.checks);
  if (new Set(checks.map(({ id }) => id)).size < checks.length) throw unreadableCheck();
  return checks;
}

/** Reads the quote's state and sales order. Throws if the quote is marked as submitted, but has no sales order. */
function outcome(answer: JSONObject) {
  const state = SalesOrderState.parse(answer.state);
  const order = given(answer.salesOrder, wholeObject);
  const [salesOrderID, salesOrderNumber] = [booksID(order?.id), shownText(order?.number, 100)];
  if (state === "submitted" && (salesOrderID === null || salesOrderNumber === "")) throw unreadableCheck();
  return { state, salesOrderID, salesOrderNumber, submittedAt: timeOf(answer.submittedAt) };
}

function customer(value: unknown): SalesOrderCustomer {
  const row = wholeObject(value);
  return {
    name: shownText(row.name, 200),
    email: textUpTo(254)(row.email),
    phone: textUpTo(100)(row.phone),
    billing: address(row.billing),
    shipping: address(row.shipping),
    version: given(row.version, textUpTo(100)) || null,
  };
}

/** Reads a customer's address. Throws if a line is unreadable, because saving the address would overwrite that line. */
function address(value: unknown): AddressFields {
  const row = wholeObject(value);
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, textUpTo(200)(row[key])])) as AddressFields;
}

/** Reads a quote's total, currency, shipping charge and number of lines. Null if the total or currency is unreadable. */
function quoteFacts(value: unknown): SalesOrderView["quote"] {
  const row = wholeObject(value);
  const shipping = given(row.shipping, wholeCharge);
  const [total, currency] = [JSONValue.number(row.total), fieldText(row.currency).toUpperCase()];
  return total && /^[A-Z]{3}$/.test(currency) ? { total, currency, shipping, lines: countOf(row.lines) } : null;
}

function tax(value: unknown): readonly SalesOrderTax[] {
  const { id, name, percentage } = objectValue(value) ?? {};
  const [taxID, percent] = [booksID(id), JSONValue.number(percentage)];
  return taxID && percent ? [{ id: taxID, name: shownText(name, 100), percentage: percent }] : [];
}
