import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, JSONValue, objectArray } from "../../../core/values/json";
import { ZOHO_WRITE, type ZohoRecords } from "./zoho";
import { isActive, refused, success } from "./zohoAnswers";
import { Books, isForSales } from "./zohoBooks";
import { CRM } from "./zohoCRM";
import { booksContacts } from "./zohoCustomers";
import { Documents } from "./zohoDocuments";
import type { ZohoRoutes } from "./zohoRelay";

export const CREATE_ESTIMATE = `${ZOHO_WRITE}?path=estimates`;

const LONGEST_REFERENCE = 100;

class Invalid extends Error {}

interface Line {
  readonly row: JSONObject;
  readonly total: Decimal;
  readonly tax: JSONObject | undefined;
}

export const estimateRoutes: ZohoRoutes = {
  "books POST estimates": ({ zoho, query, body }) => {
    try {
      const status = query.send === "true" ? "sent" : "draft";
      const estimate = estimateOf(zoho, body, { ...zoho.of(Documents).next("quotes"), status });
      zoho.of(Documents).add("quotes", estimate);
      return success({ message: "The estimate has been created.", estimate }, 201);
    } catch (error) {
      if (error instanceof Invalid) return refused(error.message);
      throw error;
    }
  },
};

function estimateOf(zoho: ZohoRecords, body: JSONObject, head: JSONObject): JSONObject {
  const books = zoho.of(Books);
  const customer = named(booksContacts(zoho), "contact_id", body.customer_id);
  if (customer?.contact_type !== "customer") throw invalid("customer_id");
  const location = named(books.locations, "location_id", body.location_id);
  const salesLists = books.priceLists.filter(isForSales).map(({ row }) => row);
  const priceList = named(salesLists, "pricebook_id", body.pricebook_id);
  if (priceList?.currency_code && priceList.currency_code !== customer.currency_code) throw invalid("pricebook_id");
  const lines = objectArray(body.line_items)?.map(sent => lineOf(books, sent));
  if (!lines?.length) throw new Invalid("An estimate needs at least one line item.");
  if (String(body.reference_number ?? "").length > LONGEST_REFERENCE) throw invalid("reference_number");
  const { discount, discount_type, is_discount_before_tax, is_inclusive_tax, pricebook_id, zcrm_potential_id } = body;
  if (zcrm_potential_id !== undefined && !zoho.of(CRM).deals.some(({ id }) => id === zcrm_potential_id)) {
    throw invalid("zcrm_potential_id");
  }
  return {
    ...head,
    date: new Date().toLocaleDateString("sv"), // YYYY-MM-DD in the computer's time zone
    customer_id: customer.contact_id,
    customer_name: customer.contact_name,
    currency_code: customer.currency_code,
    location_id: location?.location_id,
    location_name: location?.location_name,
    pricebook_name: priceList?.name,
    reference_number: body.reference_number ?? "",
    ...{ discount, discount_type, is_discount_before_tax, is_inclusive_tax, pricebook_id, zcrm_potential_id },
    line_items: lines.map(({ row }, place) => ({ line_item_id: `${head.estimate_id}${1_000 + place}`, ...row })),
    ...totals(lines, body),
  };
}

function lineOf(books: Books, sent: JSONObject): Line {
  const item = named(books.items, "item_id", sent.item_id);
  const tax = named(books.taxes, "tax_id", sent.tax_id);
  const exemption = named(books.exemptions, "tax_exemption_id", sent.tax_exemption_id);
  if (tax && exemption) throw new Invalid("A line item can't have both a tax and an exemption.");
  const name = sent.name || item?.name;
  if (!name) throw invalid("name");
  const [quantity, rate] = [amount(sent.quantity, "quantity"), amount(sent.rate, "rate")];
  if (quantity.isZero()) throw invalid("quantity");
  const total = rate.times(quantity).rounded(2, "plain");
  const row = {
    ...{ tax_id: "", tax_exemption_id: "" },
    ...sent,
    name,
    sku: item?.sku,
    item_total: total,
    tax_name: tax?.tax_name,
    tax_percentage: tax?.tax_percentage,
    tax_exemption_code: exemption?.tax_exemption_code,
  };
  return { row, total, tax };
}

/** Each tax is calculated once, on the sum of its lines after discount. Shipping isn't taxed. */
function totals(lines: readonly Line[], body: JSONObject): JSONObject {
  const sum = (some: readonly Line[]) => Decimal.sum(some.map(({ total }) => total));
  const subtotal = sum(lines);
  const discount = discountOf(subtotal, body);
  const taxedShare = (part: Decimal) =>
    body.is_discount_before_tax === true && !discount.isZero()
      ? part.minus(discount.times(part).dividedBy(subtotal))
      : part;
  const taxes = [...new Set(lines.map(({ tax }) => tax))]
    .filter(tax => tax !== undefined)
    .map(tax => {
      const taxed = taxedShare(sum(lines.filter(line => line.tax === tax)));
      return { tax_name: tax.tax_name, tax_amount: percent(taxed, amount(tax.tax_percentage, "tax_id")) };
    });
  const taxTotal = Decimal.sum(taxes.map(({ tax_amount }) => tax_amount));
  const shipping = amount(body.shipping_charge ?? 0, "shipping_charge");
  return {
    sub_total: subtotal,
    discount_total: discount,
    taxes,
    tax_total: taxTotal,
    shipping_charge: shipping,
    total: subtotal.minus(discount).plus(taxTotal).plus(shipping).rounded(2, "plain"),
  };
}

function discountOf(subtotal: Decimal, { discount, discount_type }: JSONObject): Decimal {
  if (discount === undefined) return Decimal.zero;
  if (discount_type !== "entity_level") throw invalid("discount_type");
  const text = JSONValue.string(discount) ?? "";
  const value = amount(text.replace(/%$/, ""), "discount");
  const off = text.endsWith("%") ? percent(subtotal, value) : value;
  if (off.gt(subtotal)) throw new Invalid("The discount can't be more than the subtotal.");
  return off;
}

function percent(whole: Decimal, percentage: Decimal): Decimal {
  return whole.times(percentage).dividedBy(Decimal.hundred).rounded(2, "plain");
}

function amount(value: unknown, field: string): Decimal {
  const number = JSONValue.number(value);
  if (!number || number.isNegative()) throw invalid(field);
  return number;
}

/** Record with this ID. Throws if the record is missing or inactive. */
function named(records: readonly JSONObject[], key: string, id: unknown): JSONObject | undefined {
  if (id === undefined) return undefined;
  const found = records.find(record => record[key] === id);
  if (!found || !isActive(found)) throw invalid(key === "contact_id" ? "customer_id" : key);
  return found;
}

function invalid(field: string): Invalid {
  return new Invalid(`Invalid value passed for ${field}.`);
}
