import { type Customer, customerCopySummary, customerURL } from "../../core/customers/customer";
import { customer } from "../../core/customers/customerReader";
import { readChangedCustomers, readCustomerDetail, readCustomers } from "../../core/customers/customerReads";
import { ACTIVE, CUSTOMER_SEARCH } from "../../core/customers/customerSearch";
import { demoCustomers } from "../../core/customers/demoCustomers";
import type { EditableCustomer } from "../../core/records/customers/editableCustomer";
import { customerWithEdit } from "../../core/records/customers/shownCustomer";
import type { DirectoryKind } from "../directory/directoryKind";
import { DirectoryModel, type DirectorySurroundings } from "../directory/directoryModel";
import { isSavedCustomer } from "../directory/savedRows";
import { clock } from "../http/runtime";

const CUSTOMERS: DirectoryKind<Customer> = {
  name: "customers",
  isRow: isSavedCustomer,
  search: CUSTOMER_SEARCH,
  listed: ["name", "company", "email", "phone", "mobile", "status"],
  readAll: readCustomers,
  readChanged: readChangedCustomers,
  readDetail: readCustomerDetail,
  bare: (id, now) => customer({ contact_id: id, contact_type: "customer" }, now),
  demo: demoCustomers,
  address: ({ region, organizationID }, { id }) => customerURL(region, organizationID, id),
  summary: { label: "Customer details", text: customerCopySummary },
  identifier: { label: "Email", text: ({ email }) => email },
};

/** The search mode Customers. */
export class CustomerModel extends DirectoryModel<Customer> {
  readonly filterCycles = { primary: false, secondary: false };
  private listsAll = false;

  constructor(surroundings: DirectorySurroundings, notify: () => void) {
    super(CUSTOMERS, surroundings, notify);
  }

  get includeInactive(): boolean {
    return this.listsAll;
  }

  set includeInactive(isIncluded: boolean) {
    this.listsAll = isIncluded;
    this.updateResults();
  }

  override showAll(): void {
    this.listsAll = true;
    super.showAll();
  }

  /** Shows a customer as the editor has saved them. Null when there is no such customer here. */
  applyEdit(saved: EditableCustomer): Customer | null {
    const before = this.record(saved.id);
    if (!before) return null;
    const shown = customerWithEdit(before, saved, clock.now());
    this.showSaved(shown);
    return shown;
  }

  protected get group(): string {
    return this.listsAll ? "" : ACTIVE;
  }
}
