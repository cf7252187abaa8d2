import type { Customer } from "../../../core/customers/customer";
import { addressesOver } from "../../../core/records/addressesOver";
import type { CustomerFields } from "../../../core/records/customers/customerFields";
import { CustomerForm, type CustomerView, checkedCustomer } from "../../../core/records/customers/customerForm";
import { customerForEditing, type SavedCustomer, saveCustomer } from "../../../core/records/customers/customerRequests";
import type { EditableCustomer } from "../../../core/records/customers/editableCustomer";
import { personOver, textsLeftOut } from "../../../core/records/customers/primaryContact";
import { editableFromDemo } from "../../../core/records/customers/shownCustomer";
import type { EditResult } from "../../../core/records/editorView";
import type { Retyped } from "../../../core/records/typedOver";
import { deepEqual } from "../../../core/values/equal";
import { joinPresent } from "../../../core/values/text";
import { AddressPicks } from "../../addresses/addressPicks";
import type { EditAccess, EditGrant } from "../editAccess";
import { type CheckedForm, EditorModel, type EditorSurroundings, type TypedForm } from "../editorModel";

const CRM_OUTCOMES: { readonly [Status in SavedCustomer["crmStatus"]]: string } = {
  synced: "The linked Zoho CRM records were updated too.",
  unchanged: "Zoho CRM had nothing to change.",
  partial: "Only some of the linked Zoho CRM records were updated. Check them in Zoho CRM.",
  skipped: "Zoho CRM wasn't changed.",
};

/** Edits a customer, with their primary contact and their addresses. */
export class CustomerEditModel extends EditorModel<Customer, CustomerForm, CustomerFields> {
  readonly addresses = new AddressPicks(
    change =>
      this.edit(({ fields, ...form }) => ({
        ...form,
        fields: { ...fields, ...change(fields, form.read.customer.fields) },
      })),
    message => this.refuse(message),
  );
  /** A demo's customer can't tell all that was saved with them. */
  private readonly demoCustomers = new WeakMap<Customer, EditableCustomer>();

  constructor(
    app: EditorSurroundings,
    access: EditAccess,
    /** Has a saved customer shown wherever they are in sight, and gives them as they are shown. */
    private readonly showSaved: (saved: EditableCustomer) => Customer | null,
  ) {
    super(app, access);
  }

  override get canSave(): boolean {
    return super.canSave && !this.addresses.isPending;
  }

  override save(): void {
    if (!this.addresses.holdsSave()) super.save();
  }

  /** "phone", or "billing.city". */
  update(field: string, text: string): void {
    this.edit(form => CustomerForm.type(form, field, text));
    this.addresses.type(field, text);
  }

  setShippingSameAsBilling(isSame: boolean): void {
    this.edit(form => CustomerForm.setShippingSame(form, isSame));
  }

  protected nameOf({ name, id }: Customer) {
    return { what: "Customer", name, id };
  }

  protected grantFor(): EditGrant {
    return "customers";
  }

  protected async read(target: Customer, signal: AbortSignal): Promise<CustomerView> {
    const answer = this.isDemo
      ? { customer: this.demoCustomer(target), crmLinked: false, crmMessage: "" }
      : await this.access.ask("customers", ({ client, zoho }) =>
          customerForEditing(client, zoho.organizationID, target.id, signal),
        );
    return { ...answer, blocked: null, save: null };
  }

  protected override resting(form: CustomerForm): TypedForm<CustomerForm> {
    const { form: fields, notice } = this.addresses.resting(form.fields);
    return { form: { ...form, fields }, notice };
  }

  /** Whoever typed a shipping address goes on with that, also when the record has the same address twice by now. */
  protected override typedOver({ typed, before, now }: Retyped<CustomerForm>): CustomerForm {
    const fields = { typed: typed.fields, before: before.fields, now: now.fields };
    const form = super.typedOver({ typed, before, now });
    const hasOwnShipping = !typed.shippingSameAsBilling && !deepEqual(typed.fields.shipping, before.fields.shipping);
    return {
      ...form,
      fields: { ...personOver(form.fields, { typed, before, now }), ...addressesOver(fields) },
      shippingSameAsBilling: form.shippingSameAsBilling && !hasOwnShipping,
    };
  }

  protected override newsOf(forms: Retyped<CustomerForm>, seen: CustomerForm): string {
    return joinPresent([super.newsOf(forms, seen), textsLeftOut(forms)], ", ");
  }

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

  protected changesToConfirm(): null {
    return null;
  }

  protected confirmed(input: CustomerFields): CustomerFields {
    return input;
  }

  protected async write(_: Customer, { read }: CustomerForm, fields: CustomerFields): Promise<CustomerView> {
    const { customer } = read;
    if (this.isDemo) return { ...read, customer: { ...customer, fields } };
    const save = await this.access.ask("customers", ({ client, zoho }) =>
      saveCustomer(client, zoho.organizationID, customer, fields),
    );
    return { ...read, customer: save.customer, save };
  }

  protected saved(_: Customer, { customer }: CustomerView): void {
    const shown = this.showSaved(customer);
    if (shown && this.isDemo) this.demoCustomers.set(shown, customer);
  }

  protected outcome({ save }: CustomerView): EditResult {
    if (!save) return { text: "Saved in the demo only. Nothing was sent to Zoho Books.", isPartial: false };
    const { crmStatus, crmMessage } = save;
    return {
      text: `Saved in Zoho Books. ${crmMessage || CRM_OUTCOMES[crmStatus]}`,
      isPartial: crmStatus === "partial",
    };
  }

  private demoCustomer(customer: Customer): EditableCustomer {
    return this.demoCustomers.get(customer) ?? editableFromDemo(customer, this.app.connection.currency);
  }
}
