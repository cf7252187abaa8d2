/*
 * Edits one customer by filling in the steps that `EditorModel` leaves open. Data goes from `read`
 * into a `CustomerForm`, through `check` to `write`, and from there through `saved` into the app's
 * customers and the quote. In demo mode the reading and writing steps make no request, and the
 * full data is remembered by customer record. Picked addresses may still be on their way, so they
 * hold back a save and are dropped when another view is shown.
 */
import type { Customer } from "../../../core/customers/customer";
import { addressesOver } from "../../../core/records/addressesOver";
import type { CustomerFields } from "../../../core/records/customers/customerFields";
import { CustomerForm, type CustomerView, checkedCustomer } from "../../../core/records/customers/customerForm";
import { customerForEditing, type SavedCustomer, saveCustomer } from "../../../core/records/customers/customerRequests";
import type { EditableCustomer } from "../../../core/records/customers/editableCustomer";
import { personOver, textsLeftOut } from "../../../core/records/customers/primaryContact";
import { customerWithEdit, editableFromDemo } from "../../../core/records/customers/shownCustomer";
import type { EditResult } from "../../../core/records/editorView";
import type { MergeInput } from "../../../core/records/typedOver";
import { deepEqual } from "../../../core/values/equal";
import { joinPresent } from "../../../core/values/text";
import { type AddressChange, AddressPicks } from "../../addresses/addressPicks";
import type { EditGrant } from "../editAccess";
import { type CheckedForm, EditorModel, type TypedForm } from "../editorModel";

/**
 * Used when the service sends no message of its own. The mapped type demands a text for each
 * status, so a new status doesn't compile without one.
 */
const CRM_OUTCOMES: { readonly [Status in SavedCustomer["crmStatus"]]: string } = {
  synced: "The linked Zoho CRM records were updated too.",
  unchanged: "Zoho CRM had nothing to change.",
  partial: "Only some of the linked Zoho CRM records were updated. Check them in Zoho CRM.",
  skipped: "Zoho CRM wasn't changed.",
};

/** Edits a customer, with their primary contact and their addresses. */
export class CustomerEditModel extends EditorModel<Customer, CustomerForm, CustomerFields> {
  /**
   * The callbacks go through this model, so that a picked address changes the form in the same way
   * as typing does.
   */
  readonly addresses = new AddressPicks(
    {
      edit: change => this.edit(form => withAddresses(form, change)),
      fillIn: change => this.fillIn(form => withAddresses(form, change)),
      refuse: message => this.refuse(message),
    },
    this.app.addresses,
  );
  /** Full data of customers edited in demo mode. Demo customers themselves lack some of the fields. */
  private readonly demoCustomers = new WeakMap<Customer, EditableCustomer>();

  override get canSave(): boolean {
    return super.canSave && !this.addresses.isPending;
  }

  /**
   * Can be called while `canSave` is false, so the pending address is looked at again. If it holds
   * the save, the user gets a message and nothing is sent.
   */
  override save(): void {
    if (!this.addresses.holdsSave()) super.save();
  }

  /** Changes a field of the form, such as "phone" or "billing.city". */
  update(field: string, text: string): void {
    this.edit(form => CustomerForm.type(form, field, text));
    this.addresses.type(field, text);
  }

  setShippingSameAsBilling(isSame: boolean): void {
    // The separate shipping address isn't lost: choosing "same" and taking it back brings it up
    // again.
    this.edit(form => CustomerForm.setShippingSame(form, isSame));
  }

  protected nameOf({ name, id }: Customer) {
    return { what: "Customer", name, id };
  }

  protected grantFor(): EditGrant {
    return "customers";
  }

  protected async read(target: Customer, signal: AbortSignal): Promise<CustomerView> {
    if (this.isDemo) {
      // There is no CRM in the demo, and `save` stays null, by which `outcome` recognizes a demo
      // save.
      return { customer: this.demoCustomer(target), crmLinked: false, crmMessage: "", blocked: null, save: null };
    }
    const answer = await this.access.ask("customers", ({ client, zoho }) =>
      customerForEditing(client, zoho.organizationID, target.id, signal),
    );
    // The editor may have read something newer than the panel shows, so the panel is brought up to
    // date at once, without waiting for a save.
    this.tellPane(answer.customer);
    return { ...answer, blocked: null, save: null };
  }

  protected override withoutPending(form: CustomerForm): TypedForm<CustomerForm> {
    const { form: fields, notice } = this.addresses.withoutPending(form.fields);
    return { form: { ...form, fields }, notice };
  }

  /** Merges the user's changes into the newly read customer. Keeps a shipping address that the user has typed. */
  protected override typedOver({ typed, before, now }: MergeInput<CustomerForm>): CustomerForm {
    const fields = { typed: typed.fields, before: before.fields, now: now.fields };
    const form = super.typedOver({ typed, before, now });
    // Suppose the user typed a separate shipping address while a colleague made Zoho's equal to
    // the billing address. The merged form could then say "same as billing", which would replace
    // the typed address. This keeps the choice off.
    const hasOwnShipping = !typed.shippingSameAsBilling && !deepEqual(typed.fields.shipping, before.fields.shipping);
    // The addresses are spread last, so their own merge wins over whatever the general merge made
    // of them.
    return {
      ...form,
      fields: { ...personOver(form.fields, { typed, before, now }), ...addressesOver(fields) },
      shippingSameAsBilling: form.shippingSameAsBilling && !hasOwnShipping,
    };
  }

  protected override newsOf({ typed, before, now }: MergeInput<CustomerForm>, seen: CustomerForm): string {
    const { fields, shippingSameAsBilling } = typed;
    // With "same as billing", the billing address is what was sent as shipping, whatever the form
    // still holds there. If "9 Mill Road" was saved for both, comparing the old shipping text with
    // Zoho's would report the user's own change as somebody else's.
    const sent = shippingSameAsBilling ? { ...typed, fields: { ...fields, shipping: fields.billing } } : typed;
    const forms = { typed: sent, before, now };
    // Adds the texts typed for a person who is no longer the primary contact, as they aren't
    // carried over to the new one.
    return joinPresent([super.newsOf(forms, seen), textsLeftOut(forms)], ", ");
  }

  /**
   * A picked address that is still on its way belongs to the form being replaced, and must not
   * land in the new one.
   */
  protected override show(view: CustomerView): void {
    this.addresses.forget();
    super.show(view);
  }

  protected formOf(view: CustomerView): CustomerForm {
    return CustomerForm.of(view);
  }

  protected check(form: CustomerForm): CheckedForm<CustomerFields> {
    return checkedCustomer(form);
  }

  /**
   * No change of a customer has to be confirmed, so `confirmed` passes its input on as it is.
   */
  protected changesToConfirm(): null {
    return null;
  }

  protected confirmed(input: CustomerFields): CustomerFields {
    return input;
  }

  /**
   * Sends the customer as read along with the new fields. A save that rests on an old version can
   * thus be told from a current one.
   */
  protected async write(_: Customer, { read }: CustomerForm, fields: CustomerFields): Promise<CustomerView> {
    const { customer } = read;
    if (this.isDemo) return { ...read, customer: { ...customer, fields } };
    const save = await this.access.ask("customers", ({ client, zoho }) =>
      saveCustomer(client, zoho.organizationID, customer, fields),
    );
    return { ...read, customer: save.customer, save };
  }

  protected override outdated({ id }: Customer, settlingTime: number): void {
    this.app.customers.changedInZoho(id, {}, settlingTime);
  }

  /**
   * `applyEdit` gives the record now shown. The demo data is stored under that very object,
   * because the `WeakMap` goes by identity and the next edit starts from it.
   */
  protected saved(_: Customer, { customer }: CustomerView): void {
    const shown = this.app.customers.applyEdit(customer);
    if (!shown) return;
    this.app.quote.customer.customerEdited(shown);
    if (this.isDemo) this.demoCustomers.set(shown, customer);
  }

  protected outcome({ save }: CustomerView): EditResult {
    if (!save) return { text: "Saved in the demo only. Nothing was sent to Zoho Books.", isPartial: false };
    const { crmStatus, crmMessage } = save;
    return {
      text: `Saved in Zoho Books. ${crmMessage || CRM_OUTCOMES[crmStatus]}`,
      isPartial: crmStatus === "partial",
    };
  }

  /** Updates the customer shown in the panel if the data just read for editing differs. */
  private tellPane(customer: EditableCustomer): void {
    const { customers } = this.app;
    const shown = customers.record(customer.id);
    // The edited record is built with the time of the shown one, so that the time alone never
    // counts as a difference. Records without details are left alone.
    if (!shown?.isDetail || deepEqual(customerWithEdit(shown, customer, shown.fetchedAt), shown)) return;
    customers.applyEdit(customer);
    customers.changedInZoho(customer.id);
  }

  private demoCustomer(customer: Customer): EditableCustomer {
    // The first edit in the demo has nothing stored yet, and starts from the demo customer in the
    // connection's currency.
    return this.demoCustomers.get(customer) ?? editableFromDemo(customer, this.app.connection.currency);
  }
}

/**
 * `change` gets the current fields and those first read, and returns just the ones to replace.
 */
function withAddresses({ fields, ...form }: CustomerForm, change: AddressChange): CustomerForm {
  return { ...form, fields: { ...fields, ...change(fields, form.read.customer.fields) } };
}
