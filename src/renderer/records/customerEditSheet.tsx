import type { CustomerEditState, TypedCustomer } from "../../core/records/customers/customerEditView";
import { Checkbox } from "../controls/controls";
import { send } from "../panel/send";
import { CustomerAddress, CustomerText } from "./customerFields";
import { EditorSheet } from "./editorSheet";

export function CustomerEditSheet({ editor }: { readonly editor: CustomerEditState }) {
  return <EditorSheet editor={editor}>{editor.customer && <Fields {...editor.customer} />}</EditorSheet>;
}

function Fields({ fields, shippingSameAsBilling, crmCaption }: TypedCustomer) {
  const { name, company, firstName, lastName, email, phone, mobile, billing, shipping } = fields;
  return (
    <>
      {crmCaption && <p className="caption">{crmCaption}</p>}
      <div className="editor-row">
        <CustomerText field="name" label="Display name" value={name} placeholder="Shown on quotes and invoices" />
        <CustomerText field="company" label="Company" value={company} />
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset inside one that is disabled says so again */}
      <div role="group" className="record-address" aria-label="Primary contact">
        <h3 className="section-label">Primary contact</h3>
        <div className="editor-row">
          <CustomerText field="firstName" label="First name" value={firstName} />
          <CustomerText field="lastName" label="Last name" value={lastName} />
        </div>
        <div className="editor-row">
          <CustomerText field="email" label="Email" value={email} placeholder="name@example.com" />
          <CustomerText field="phone" label="Phone" value={phone} />
          {mobile !== null && <CustomerText field="mobile" label="Mobile" value={mobile} />}
        </div>
      </div>
      <div className="editor-row customer-addresses">
        <CustomerAddress part="billing" title="Billing address" address={billing} />
        {!shippingSameAsBilling && <CustomerAddress part="shipping" title="Shipping address" address={shipping} />}
      </div>
      <Checkbox
        checked={shippingSameAsBilling}
        label="Shipping address is the same as billing"
        // @ts-expect-error: the panel's intents don't have it yet
        onChange={isSame => send("setCustomerShippingSame", isSame)}
      />
    </>
  );
}
