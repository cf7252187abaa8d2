import { type Customer, customerCopySummary, customerURL } from "../../core/customers/customer";
import { readCustomerDetail, readCustomers } from "../../core/customers/customerReads";
import { ACTIVE, CUSTOMER_SEARCH } from "../../core/customers/customerSearch";
import { demoCustomers } from "../../core/customers/demoCustomers";
import type { DirectoryKind } from "../directory/directoryKind";
import { DirectoryModel, type DirectorySurroundings } from "../directory/directoryModel";

const CUSTOMERS: DirectoryKind<Customer> = {
  name: "customers",
  search: CUSTOMER_SEARCH,
  readAll: readCustomers,
  readDetail: readCustomerDetail,
  demo: demoCustomers,
  address: ({ region, organizationID }, { id }) => customerURL(region, organizationID, id),
  summary: customer => [customerCopySummary(customer), "Customer details"],
  identifier: ({ email }) => [email, "Email"],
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

  protected get group(): string {
    return this.listsAll ? "" : ACTIVE;
  }
}
