/*
 * Lets a test edit a customer as somebody at the panel would, against a service in memory. The
 * records go into the service first, then a customer is looked up and the editor opened on it.
 * Typing goes through the same intents that the main process uses, and the state is read back from
 * the app and the editor together. Opening and saving start work that goes on by itself, so both
 * wait until it has settled.
 */
import { setImmediate as nextTurn } from "node:timers/promises";
import type { AppModel } from "../app/appModel";
import { clock } from "../app/http/runtime";
import { CustomerEditModel } from "../app/records/customerEditModel";
import { customerEditState } from "../app/records/customerEditState";
import { EditAccess } from "../app/records/editAccess";
import type { Customer } from "../core/customers/customer";
import type { CustomerEditState, TypedCustomer } from "../core/records/customers/customerEditView";
import type { EditableCustomer } from "../core/records/customers/editableCustomer";
import { customerWithEdit } from "../core/records/customers/shownCustomer";
import type { JSONObject } from "../core/values/json";
import { customerEditIntents } from "../main/records/customerEditIntents";
import { lookUp, officeModelAt } from "./office";
import { MemoryService } from "./service/memoryService";
import { ZohoRecords } from "./service/zoho";
import { CRM } from "./service/zohoCRM";
import { Contacts, zohoContact } from "./service/zohoCustomers";

export const [MAPLE, YARD] = [
  { address: "482 Maple Street", city: "Columbus", state: "OH", zip: "43215", country: "U.S.A." },
  { attention: "Site office", address: "7 Mill Road", street2: "Gate 2", city: "Dublin", state: "OH", zip: "43017" },
] as const;

/** Ann Smith is in the CRM too, with a deal. Bob Lee has nothing but his name. */
export function annAndBob(changes: JSONObject = {}): ZohoRecords {
  const zoho = new ZohoRecords();
  // The two digits in line end the phone number, and the first name in lower case begins the email
  // address, so each person can be told apart by either.
  const person = (id: string, first_name: string, line: string, is_primary_contact = false) => {
    const reached = { email: `${first_name.toLowerCase()}@smith.example`, phone: `(614) 555-01${line}`, mobile: "" };
    return { contact_person_id: id, first_name, last_name: "Smith", ...reached, is_primary_contact };
  };
  // The changes are spread last and replace whole fields: a caller that passes contact_persons
  // gets just those, not Ann and Joe as well.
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

/** Somebody who edits a customer at the panel. */
export class CustomerEditing {
  readonly editor: CustomerEditModel;
  readonly send: ReturnType<typeof customerEditIntents>;

  constructor(readonly app: AppModel) {
    const { customers, serviceAccess } = app;
    // Reads the selected customer when it is called, not when the editor is made, so it follows a
    // later selection. With nobody selected it shows nothing and returns null.
    const show = (saved: EditableCustomer): Customer | null => {
      const shown = customers.selected && customerWithEdit(customers.selected, saved, clock.now());
      // biome-ignore lint/complexity/useLiteralKeys: it is for the model's own subclasses
      if (shown) customers["showSaved"](shown);
      return shown;
    };
    this.editor = new CustomerEditModel(app, new EditAccess(serviceAccess), show);
    this.send = customerEditIntents(this.editor);
  }

  /** With the editor open on the customer that this text finds. */
  static async of(text: string, service = new MemoryService(annAndBob())): Promise<CustomerEditing> {
    // The lookup has to come first, since open() throws if it left no customer selected.
    const at = new CustomerEditing(await lookUp(officeModelAt(service), "customers", text));
    await at.open();
    return at;
  }

  /**
   * Worked out anew at each read. A state kept from before typing or saving doesn't follow what
   * comes after, so read it again.
   */
  get sheet(): CustomerEditState {
    const state = customerEditState(this.app, this.editor);
    if (!state) throw new Error("The editor is closed.");
    return state;
  }

  get customer(): TypedCustomer {
    const { customer } = this.sheet;
    if (!customer) throw new Error("The customer hasn't been read.");
    return customer;
  }

  async open(): Promise<void> {
    const { selected } = this.app.customers;
    if (!selected) throw new Error("No customer is selected.");
    this.editor.open(selected);
    await this.settled();
  }

  type(fields: { readonly [field: string]: string }): void {
    // Sends one intent for each field, in the order in which the object lists them.
    for (const [field, text] of Object.entries(fields)) this.send.updateCustomerEdit(field, text);
  }

  /** Presses Save, and waits for what comes of it. */
  async save(): Promise<void> {
    this.editor.save();
    await this.settled();
  }

  /** Done when nothing is read or saved. */
  async settled(): Promise<void> {
    // Gives up a turn before it first looks at the flags, so that work which was only just started
    // can raise them. The turn after the loop lets what waited for the end of that work run before
    // the test goes on.
    do await nextTurn();
    while (this.editor.isLoading || this.editor.isSaving);
    await nextTurn();
  }
}
