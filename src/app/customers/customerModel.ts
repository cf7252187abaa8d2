import { type Customer, customerCopySummary, customerURL } from "../../core/customers/customer";
import { customer } from "../../core/customers/customerReader";
import { readChangedCustomers, readCustomerDetail, readCustomers } from "../../core/customers/customerReads";
import { ACTIVE, CUSTOMER_SEARCH } from "../../core/customers/customerSearch";
import { demoCustomers } from "../../core/customers/demoCustomers";
import type { DirectoryIndex } from "../../core/directory/directoryIndex";
import type { NamedCustomer } from "../../core/quote/whose";
import type { EditableCustomer } from "../../core/records/customers/editableCustomer";
import { customerWithEdit } from "../../core/records/customers/shownCustomer";
import { nameInNotice } from "../../core/values/text";
import type { DirectoryKind } from "../directory/directoryKind";
import { DirectoryModel, type DirectorySurroundings } from "../directory/directoryModel";
import { isSavedCustomer } from "../directory/savedRows";
import { clock } from "../http/runtime";

const CUSTOMERS: DirectoryKind<Customer> = {
  name: "customers",
  isRow: isSavedCustomer,
  search: CUSTOMER_SEARCH,
  firstGroup: ACTIVE,
  listed: ["name", "company", "email", "phone", "mobile", "status"],
  readAll: readCustomers,
  readChanged: readChangedCustomers,
  readDetail: readCustomerDetail,
  recordWithIDOnly: (id, now) => customer({ contact_id: id, contact_type: "customer" }, now),
  demo: demoCustomers,
  address: ({ region, organizationID }, { id }) => customerURL(region, organizationID, id),
  summary: { label: "Customer details", text: customerCopySummary },
  identifier: { label: "Email", text: ({ email }) => email },
};

/** Maximum number of search results that are compared to find customers of the same name. */
const SAME_NAMES = 50;

/** Customer list of the panel's Customers mode, with its search, filter and selection. */
export class CustomerModel extends DirectoryModel<Customer> {
  readonly filterCycles = { primary: false, secondary: false };
  /** Callback that gets the new names of renamed customers, by customer ID. */
  onRenamed: (names: ReadonlyMap<string, string>) => void = () => {};
  private distinctions: { readonly index: unknown; readonly known: Map<string, string> } = {
    index: null,
    known: new Map(),
  };

  constructor(surroundings: DirectorySurroundings, notify: () => void) {
    super(CUSTOMERS, surroundings, notify);
  }

  get includeInactive(): boolean {
    return this.group === "";
  }

  set includeInactive(isIncluded: boolean) {
    this.group = isIncluded ? "" : ACTIVE;
    this.updateResults();
  }

  /** Text that distinguishes a customer from others of the same name, such as the company. Empty if there is none. */
  distinctionOf({ id, name }: NamedCustomer): string {
    const { index, distinctions } = this;
    if (id === "") return "";
    if (distinctions.index !== index) this.distinctions = { index, known: new Map() };
    const { known } = this.distinctions;
    const distinction = known.get(id + name) ?? distinctionIn(index, { id, name });
    known.set(id + name, distinction);
    return distinction;
  }

  /**
   * Shows a customer's edited data without waiting for the next sync. Returns the updated customer, or null if the list
   * lacks the customer.
   */
  applyEdit(saved: EditableCustomer): Customer | null {
    const before = this.record(saved.id);
    if (!before) return null;
    const shown = customerWithEdit(before, saved, clock.now());
    this.showSaved(shown);
    return shown;
  }

  protected override accepted(rows: readonly Customer[], before: DirectoryIndex<Customer>): void {
    const names = rows.flatMap(({ id }) => {
      const [was, is] = [before.row(id)?.name, this.index.row(id)?.name];
      return was === undefined || is === undefined || was === is ? [] : [[id, is] as const];
    });
    if (names.length > 0) this.onRenamed(new Map(names));
  }
}

function distinctionIn(customers: DirectoryIndex<Customer>, { id, name }: NamedCustomer): string {
  const shown = nameInNotice(name);
  const others = customers
    .search(shown.replace("…", ""), SAME_NAMES)
    .filter(other => other.id !== id && nameInNotice(other.name) === shown);
  const texts = ({ company, mobile, phone, email }: Customer) => [company, mobile || phone, email];
  const isOwn = (text: string) => text !== "" && text !== name && !others.some(other => texts(other).includes(text));
  const own = others.length > 0 ? customers.row(id) : null;
  return (own && texts(own).find(isOwn)) ?? "";
}
