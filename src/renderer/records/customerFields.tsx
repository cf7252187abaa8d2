import type { AddressFields, AddressKey } from "../../core/records/addressFields";
import { send } from "../panel/send";
import { EditorField } from "./editorFields";

interface CustomerTextProps {
  /** "phone", "billing.city" */
  readonly field: string;
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
}

export function CustomerText({ field, ...props }: CustomerTextProps) {
  return <EditorField {...props} onChange={text => send("updateCustomerEdit", field, text)} />;
}

interface CustomerAddressProps {
  readonly part: "billing" | "shipping";
  /** For assistive technology. */
  readonly title: string;
  readonly address: AddressFields;
}

export function CustomerAddress({ part, title, address }: CustomerAddressProps) {
  const line = (key: AddressKey, label: string) => (
    <CustomerText field={`${part}.${key}`} label={label} value={address[key]} />
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset inside one that is disabled says so again
    <div role="group" className="customer-part" aria-label={title}>
      {line("attention", "Attention")}
      {line("address", "Street")}
      {line("street2", "Street line 2")}
      <div className="editor-row">
        {line("city", "City")}
        {line("state", "State")}
        {line("zip", "ZIP code")}
      </div>
      {line("country", "Country")}
    </div>
  );
}
