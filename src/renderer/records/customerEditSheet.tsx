/*
 * Shows the form for editing a customer: names, primary contact, and billing and shipping
 * addresses. The fields hold no state here. Their values come from the editor state, and typed
 * text is sent off under a field name through `type`, which the plain fields and both address
 * groups share.
 */
import type { CustomerEditState, TypedCustomer } from "../../core/records/customers/customerEditView";
import { Checkbox } from "../controls/controls";
import { send } from "../panel/send";
import { AddressGroup } from "./addressGroup";
import { EditorField } from "./editorFields";
import { EditorSheet } from "./editorSheet";

/**
 * Without a customer in the editor state, the sheet appears with no fields.
 */
export function CustomerEditSheet({ editor }: { readonly editor: CustomerEditState }) {
  return (
    <EditorSheet editor={editor} reopens="Read the customer from Zoho again.">
      {editor.customer && <Fields {...editor.customer} />}
    </EditorSheet>
  );
}

/**
 * While shipping is the same as billing, the shipping fields are left out entirely and only the
 * checkbox remains. The address groups get no `quoteID`, so a picked street is requested with null
 * in its place.
 */
function Fields({ fields, shippingSameAsBilling, crmCaption }: TypedCustomer) {
  const { name, company, billing, shipping } = fields;
  return (
    <>
      {crmCaption && <p className="caption">{crmCaption}</p>}
      <div className="editor-row">
        <CustomerText field="name" label="Display name" value={name} placeholder="Shown on quotes and invoices" />
        <CustomerText field="company" label="Company" value={company} />
      </div>
      <Contact {...fields} />
      <div className="editor-row customer-addresses">
        <div className="address-group">
          <h3 className="section-label">Billing address</h3>
          <AddressGroup part="billing" title="Billing address" address={billing} onType={type} />
        </div>
        <div className="address-group">
          <Checkbox
            checked={shippingSameAsBilling}
            label="Shipping address is the same as billing"
            onChange={isSame => send("setCustomerShippingSame", isSame)}
          />
          {!shippingSameAsBilling && (
            <AddressGroup part="shipping" title="Shipping address" address={shipping} onType={type} />
          )}
        </div>
      </div>
    </>
  );
}

/** Sends the text that the user has typed into a field. `field` is a name such as "phone" or "billing.city". */
function type(field: string, text: string): void {
  // Address groups build the name from part and key, so the city in the billing group arrives as
  // "billing.city". Contact fields use a plain name. The receiver must know exactly these names.
  send("updateCustomerEdit", field, text);
}

interface CustomerTextProps {
  /**
   * Name under which typed text is sent. It isn't passed on to the input, and a typing error in it
   * isn't caught by the compiler, because it is a plain string.
   */
  readonly field: string;
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
}

/**
 * Binds an input to its field name, so that callers need no handler of their own.
 */
function CustomerText({ field, ...props }: CustomerTextProps) {
  return <EditorField {...props} onChange={text => type(field, text)} />;
}

/**
 * A `mobile` of null removes the input, whereas an empty string shows an empty one. The check must
 * therefore compare with null: testing for truth would hide the input as soon as the user clears
 * it.
 */
function Contact({ firstName, lastName, email, phone, mobile }: TypedCustomer["fields"]) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset inside one that is disabled says so again
    <div role="group" className="address-group" aria-label="Primary contact">
      <h3 className="section-label">Primary contact</h3>
      <div className="editor-row">
        <CustomerText field="firstName" label="First name" value={firstName} />
        <CustomerText field="lastName" label="Last name" value={lastName} />
      </div>
      <div className="editor-row">
        <CustomerText field="email" label="Email" value={email} placeholder="name@example.com" />
        <div className="editor-row">
          <CustomerText field="phone" label="Phone" value={phone} />
          {mobile !== null && <CustomerText field="mobile" label="Mobile" value={mobile} />}
        </div>
      </div>
    </div>
  );
}
