import type {
  ContactField,
  CustomerAddress,
  CustomersPane,
  CustomerDetail as DetailState,
} from "../../core/customers/customersView";
import { Button, Card, IconButton } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Whose } from "../controls/whose";
import { Action, addSelectedToQuote, Detail, DetailHead, NothingSelected, Section, ToCome } from "../panel/detail";
import { send } from "../panel/send";
import { EditButton } from "../records/editButton";

export function CustomerDetail({ customers }: { readonly customers: CustomersPane }) {
  const { detail } = customers;
  if (!detail) {
    const text = "Select a customer to see their details";
    return <NothingSelected results={customers} symbol="person.text.rectangle" text={text} />;
  }
  return (
    <Detail
      id={detail.id}
      reading={detail}
      noun="customer"
      settingsLabel={detail.needsAccess ? "Update connection access" : null}
      buttons={<Buttons detail={detail} />}
    >
      <DetailHead
        label="CUSTOMER"
        status={detail.inactive && <b className="warning">INACTIVE</b>}
        title={detail.name}
        isPerson
        openTitle="Open customer in Zoho · Ctrl+Enter"
        openDisabled={detail.openDisabled}
      >
        <p className="detail-subtitle one-line selectable" title={detail.company}>
          {detail.company}
        </p>
      </DetailHead>

      <Card class="contact-card" tint="var(--accent)">
        {detail.fields.map(field => (
          <Contact key={field.label} field={field} />
        ))}
      </Card>

      <div className="addresses">
        {detail.addresses.map(address => (
          <Address key={address.label} address={address} />
        ))}
      </div>

      {detail.isPartial && <ToCome />}
      {detail.people.length > 0 && (
        <Section title="Contact people">
          <ul className="contact-people lines-between">
            {detail.people.map(({ key, name, fields }) => (
              <li key={key}>
                <h4 className="selectable">{name}</h4>
                <div>
                  <Whose name={name}>
                    {fields.map(field => (
                      <Contact key={field.label} field={field} />
                    ))}
                  </Whose>
                </div>
              </li>
            ))}
          </ul>
        </Section>
      )}
    </Detail>
  );
}

function Buttons({ detail }: { readonly detail: DetailState }) {
  return (
    <>
      <Action
        kind="primary"
        symbol={detail.useIsQuoteCustomer ? "checkmark.circle.fill" : "cart.badge.plus"}
        text={detail.useLabel}
        title="Use selected customer for the quote · Alt+Enter"
        disabled={detail.useDisabled}
        onClick={addSelectedToQuote}
      />
      <Action
        givesWay
        symbol="doc.on.doc"
        text="Copy customer details"
        title="Copy customer details · Enter"
        onClick={() => send("copySelection")}
      />
      <EditButton offer={detail.edit} />
    </>
  );
}

function Contact({ field: { label, value, symbol } }: { readonly field: ContactField }) {
  return (
    <div className="contact">
      <Icon name={symbol} size={16} class="accent" />
      <span className="caption">{label}</span>
      {value ? <strong className="selectable">{value}</strong> : <p>Not provided</p>}
      {value && (
        <IconButton
          symbol="doc.on.doc"
          size={14}
          title={`Copy ${label.toLowerCase()}`}
          onClick={() => send("copyField", value, label)}
        />
      )}
    </div>
  );
}

function Address({ address: { label, value, placeholder } }: { readonly address: CustomerAddress }) {
  const copy = `Copy ${label.toLowerCase()}`;
  return (
    <Section
      title={label}
      aside={
        value && (
          <Button kind="plain" small title={copy} label={copy} onClick={() => send("copyField", value, label)}>
            <Icon name="doc.on.doc" /> <span>Copy</span>
          </Button>
        )
      }
    >
      {placeholder ? <p className="caption">{placeholder}</p> : <p className="written">{value}</p>}
    </Section>
  );
}
