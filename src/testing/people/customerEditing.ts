import type { CustomerEditState, TypedCustomer } from "../../core/records/customers/customerEditView";
import type { JSONObject } from "../../core/values/json";
import { MemoryService } from "../service/memoryService";
import { ZohoRecords } from "../service/zoho/zoho";
import { CRM } from "../service/zoho/zohoCRM";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { AtPanel } from "./atPanel";
import { editorAtRest, lookUp, officeModelAt } from "./office";

export const [MAPLE, YARD] = [
  { address: "482 Maple Street", city: "Columbus", state: "OH", zip: "43215", country: "U.S.A." },
  { attention: "Site office", address: "7 Mill Road", street2: "Gate 2", city: "Dublin", state: "OH", zip: "43017" },
] as const;

/** Test data: Ann Smith has a CRM account and a deal. Bob Lee has only a name. */
export function annAndBob(changes: JSONObject = {}): ZohoRecords {
  const zoho = new ZohoRecords();
  const person = (id: string, first_name: string, line: string, is_primary_contact = false) => {
    const reached = { email: `${first_name.toLowerCase()}@smith.example`, phone: `(614) 555-01${line}`, mobile: "" };
    return { contact_person_id: id, first_name, last_name: "Smith", ...reached, is_primary_contact };
  };
  const ann = zohoContact("201", "Ann Smith", {
    company_name: "Smith Interiors",
    zcrm_account_id: "55",
    contact_persons: [person("2011", "Ann", "01", true), person("2012", "Joe", "02")],
    ...{ billing_address: MAPLE, shipping_address: YARD },
    ...changes,
  });
  zoho.of(Contacts).all = [ann, zohoContact("202", "Bob Lee")];
  zoho.of(CRM).accounts = [{ id: "55", Account_Name: "Ann Smith" }];
  zoho.of(CRM).deals = [{ id: "56", Deal_Name: "Ann Smith" }];
  return zoho;
}

export class CustomerEditing extends AtPanel {
  /** Opens the editor of the customer found by `text`. */
  static async of(text: string, service = new MemoryService(annAndBob())): Promise<CustomerEditing> {
    const at = new CustomerEditing(await lookUp(officeModelAt(service), "customers", text));
    await at.open();
    return at;
  }

  get sheet(): CustomerEditState {
    const { editor } = this.state;
    if (editor?.editor !== "customer") throw new Error("The editor is closed.");
    return editor;
  }

  get customer(): TypedCustomer {
    const { customer } = this.sheet;
    if (!customer) throw new Error("The customer hasn't been read.");
    return customer;
  }

  async open(): Promise<void> {
    this.send.editSelected();
    await this.settled();
  }

  async reopen(): Promise<void> {
    this.send.reopenEdit();
    await this.settled();
  }

  type(fields: { readonly [field: string]: string }): void {
    for (const [field, text] of Object.entries(fields)) this.send.updateCustomerEdit(field, text);
  }

  async save(): Promise<void> {
    this.send.saveEdit();
    await this.settled();
  }

  settled(): Promise<void> {
    return editorAtRest(this.app.editors.current.customer);
  }
}
