import type { ReactNode } from "react";
import type { AddressPart } from "../../core/addresses/addressesView";
import type { AddressFields, AddressKey } from "../../core/records/addressFields";
import { StreetInput } from "../addresses/streetInput";
import { request } from "../panel/send";
import { EditorField, Labelled } from "./editorFields";

interface AddressGroupProps {
  readonly part: AddressPart;
  readonly title: string;
  readonly address: AddressFields;
  /** `field` is a name such as "billing.city". */
  readonly onType: (field: string, text: string) => void;
  /** Quote whose address the user corrects before creating a sales order. Omitted in a record's editor. */
  readonly quoteID?: string;
  readonly suggests?: boolean;
  readonly labels?: { readonly street2: string; readonly zip: string };
  /** Content above the fields, such as a heading. */
  readonly children?: ReactNode;
}

const LABELS = { street2: "Street line 2", zip: "ZIP code" };

/** Input fields of a billing or shipping address. */
export function AddressGroup(props: AddressGroupProps) {
  const { part, title, address, onType, quoteID = null, suggests = true, labels = LABELS, children } = props;
  const type = (key: AddressKey) => (text: string) => onType(`${part}.${key}`, text);
  const line = (key: AddressKey, label: string) => (
    <EditorField label={label} value={address[key]} onChange={type(key)} />
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset inside one that is disabled says so again
    <div role="group" className="address-group" aria-label={title}>
      {children}
      {line("attention", "Attention")}
      {suggests ? (
        <Labelled label="Street">
          <StreetInput
            label="Street"
            value={address.address}
            onType={type("address")}
            onPick={(...picked) => request("pickStreet", quoteID, part, ...picked)}
          />
        </Labelled>
      ) : (
        line("address", "Street")
      )}
      {line("street2", labels.street2)}
      <div className="editor-row">
        {line("city", "City")}
        {line("state", "State")}
        {line("zip", labels.zip)}
      </div>
      {line("country", "Country")}
    </div>
  );
}
