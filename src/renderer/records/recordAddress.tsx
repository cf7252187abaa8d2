import type { AddressFields } from "../../core/records/addressFields";
import { RecordText } from "./recordEditSheet";

interface AddressProps {
  readonly part: "billing" | "shipping";
  readonly title: string;
  readonly address: AddressFields;
}

export function RecordAddress({ part, title, address }: AddressProps) {
  const line = (key: keyof AddressFields, label: string) => (
    <RecordText field={`${part}.${key}`} label={label} value={address[key]} />
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset inside one that is disabled says so again
    <div role="group" className="record-address" aria-label={title}>
      <h3 className="section-label">{title}</h3>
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
