/*
 * Turns the state of the app model into plain data for the Customers pane. customersPane gathers
 * the list, the reason for an empty list and the selected customer's detail, and it is computed
 * afresh from the model at each call. Customers from the directory and those read in detail share
 * one type, so `isDetail` decides what may be said about a missing address and the age of the
 * data.
 */
import { type Customer, type CustomerPerson, customerIsActive } from "../../core/customers/customer";
import type {
  ContactField,
  CustomerAddress,
  CustomerDetail,
  CustomerRow,
  CustomersPane,
  CustomerUse,
  EmptyCustomers,
} from "../../core/customers/customersView";
import type { FilteredOut } from "../../core/panel/resultsView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import {
  filteredOut,
  isFilling,
  noMatch,
  noneInZoho,
  numberOffers,
  recordReading,
  remedy,
  resultsFooter,
  resultsNews,
  syncNews,
} from "../panel/resultsState";
import { editOffer } from "../records/editOffer";
import type { CustomerModel } from "./customerModel";

export function customersPane(app: AppModel): CustomersPane {
  const { query, includeInactive, results, selected, searchTurn, count, isLoading, hasDirectory, canSync } =
    app.customers;
  // Computed first because the empty state takes its title and button from it. It can also be set
  // while rows remain, such as when "Ann Smith" is hidden but "Ann Smithson" is listed.
  const hidden = filteredOut(app.customers, "customers", app.customers.filteredOut?.name, "Show inactive customers");
  const empty = results.length === 0 ? emptyCustomers(app, hidden) : null;
  const filters = includeInactive ? "With inactive customers" : "Without inactive customers";
  // The footer stays blank while loading or without a directory, so that no count is given before
  // it is known. `detail` can be null even if there are rows, because a search may leave all of
  // them unselected.
  return {
    header: query === "" ? "Customers" : "Matches",
    includeInactive,
    filteredOut: hidden,
    rows: results.map(customer => customerRow(app, customer)),
    searchTurn,
    empty,
    ...resultsNews(app.customers, filters, hidden, empty),
    syncNews: syncNews(app.customers),
    footer:
      isLoading || !hasDirectory
        ? ""
        : resultsFooter(results.length, count === 1 ? "1 customer" : `${count} customers`),
    syncDisabled: !canSync,
    detail: selected && customerDetail(app, selected),
  };
}

function customerRow({ customers, quote }: AppModel, customer: Customer): CustomerRow {
  const { id, name, email, phone, mobile } = customer;
  const company = otherCompany(customer);
  // Missing values are empty strings, so `||` moves on to the next one where `??` would stop.
  // Phone 555-0101 and mobile 555-0102 without an email give 555-0101.
  const contact = email || phone || mobile;
  // Compares with the customer the quote already has, so the row isn't marked while matching in
  // Books is still running.
  const quoteCustomer = id === quote.state.sourceCustomerID;
  const inactive = !customerIsActive(customer);
  return {
    id,
    name,
    company,
    contact,
    quoteCustomer,
    inactive,
    selected: id === customers.selectedID,
    accessibility: joinPresent(
      [name, company, contact, quoteCustomer ? "Selected for the quote" : "", inactive ? "Inactive" : ""],
      ", ",
    ),
  };
}

/**
 * Picks one reason for the empty list, in this order: a filter hides the matches, the list is
 * loading, access is missing, nothing matches.
 */
function emptyCustomers(app: AppModel, hidden: FilteredOut | null): EmptyCustomers {
  const { customers } = app;
  const isBusy = !hidden && isFilling(customers);
  // Missing access alone isn't enough. If only a customer's detail was refused, the loaded
  // directory can still be searched.
  const isDenied = customers.needsAccess && !customers.hasDirectory;
  const whyNone = isDenied ? "Enable customer search" : noMatch(customers, "customers");
  return {
    isBusy,
    symbol: isBusy ? "arrow.triangle.2.circlepath" : "person.crop.circle.badge.magnifyingglass",
    title: hidden?.text ?? (isBusy ? "Loading customers…" : whyNone),
    message: hidden ? null : emptyMessage(customers),
    showAll: hidden?.showAll ?? null,
    action: hidden ? null : remedy(customers),
    numberModes: numberOffers(app),
  };
}

/**
 * The order matters: a filled directory gets the search tip even during a reload. Only after that
 * does an empty directory differ from one that was never loaded.
 */
function emptyMessage(customers: CustomerModel): string | null {
  if (customers.count > 0) return "Try part of a name, email, or phone number.";
  if (isFilling(customers)) return null;
  return customers.hasDirectory ? noneInZoho("customers") : "Load your customer directory to start searching.";
}

function customerDetail(app: AppModel, customer: Customer): CustomerDetail {
  const missing = missingAddress(customer, app.customers.isRefreshing);
  const address = (label: string, value: string): CustomerAddress => ({
    label,
    value,
    placeholder: value ? null : missing,
  });
  // The customer's own contact fields are kept even if empty, while those of the people are
  // filtered. People are keyed by their position in the list, so a key is unique only within this
  // customer.
  return {
    id: customer.id,
    inactive: !customerIsActive(customer),
    name: customer.name,
    company: otherCompany(customer),
    fields: [{ label: "Contact", value: customer.contactName, symbol: "person" }, ...waysToReach(customer)],
    addresses: [
      address("Billing address", customer.billingAddress),
      address("Shipping address", customer.shippingAddress),
    ],
    people: customer.people.map((person, place) => ({
      key: String(place),
      name: person.name || "Contact person",
      fields: waysToReach(person).filter(field => field.value),
    })),
    edit: editOffer(app, "customer", "Zoho Books and the linked Zoho CRM records"),
    needsAccess: app.customers.needsAccess,
    ...customerUse(app, customer),
    ...recordReading(app, app.customers, freshness(app, customer)),
  };
}

/**
 * The quote's own customer keeps the label "Quote customer" even while another is being matched,
 * but the button is disabled until matching ends. An inactive customer can't be used even if it is
 * already the quote's.
 */
function customerUse({ quote }: AppModel, customer: Customer): CustomerUse {
  const { isResolvingCustomer } = quote.customer;
  const isTheirs = customer.id === quote.state.sourceCustomerID;
  const offer = isResolvingCustomer ? "Matching in Books…" : "Use for quote";
  return {
    useLabel: isTheirs ? "Quote customer" : offer,
    useIsQuoteCustomer: isTheirs,
    useDisabled: isResolvingCustomer || quote.isBusy || !customerIsActive(customer),
  };
}

/**
 * Avoids showing the same text twice. The comparison is exact, so a company that differs only in
 * case is still shown.
 */
function otherCompany({ name, company }: Customer): string {
  return company === name ? "" : company;
}

function waysToReach({ email, phone, mobile }: Customer | CustomerPerson): ContactField[] {
  return [
    { label: "Email", value: email, symbol: "envelope" },
    { label: "Phone", value: phone, symbol: "phone" },
    { label: "Mobile", value: mobile, symbol: "iphone" },
  ];
}

/**
 * An address is called missing only after a detail read. Until then the text says that it is
 * loading or how to load it. A customer already read in detail keeps "Not provided" during a
 * refresh.
 */
function missingAddress({ isDetail }: Customer, isRefreshing: boolean): string {
  if (isDetail) return "Not provided";
  return isRefreshing ? "Loading address…" : "Refresh customer to load address";
}

/**
 * The demo is checked first, so that its customers never get a time that suggests real records.
 */
function freshness({ connection }: AppModel, { isDetail, fetchedAt }: Customer): string {
  if (connection.isDemo) return "Fictional demo customer. These are not your Zoho records.";
  return `${isDetail ? "Customer checked" : "Directory snapshot"}: ${Format.dateTime(fetchedAt)}`;
}
