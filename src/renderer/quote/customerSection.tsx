import type { QuoteCustomerState } from "../../core/quote/quoteView";
import { joinPresent } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { NewCustomerFields } from "../newCustomers/newCustomerFields";
import { send } from "../panel/send";
import { ButtonKeys, Section } from "./section";

const TITLE = "Customer · Zoho Books";
const HOW = "In Customers, select the customer for this quote and press Alt+Enter.";
const ONLY_ONE = "Only that customer is matched in Zoho Books; the full Books customer directory is not downloaded.";

interface CustomerProps {
  readonly quote: QuoteCustomerState;
}

export function CustomerSection({ quote }: CustomerProps) {
  const { newCustomer } = quote;
  if (newCustomer) {
    return (
      <Section title={TITLE} class="quote-customer quote-rows new-customer">
        <NewCustomerFields form={newCustomer} isBusy={quote.customerDisabled} />
        <CurrencyWarning quote={quote} />
      </Section>
    );
  }
  return (
    <Section title={TITLE} class="quote-customer" disabled={quote.customerDisabled}>
      <Known quote={quote} />
      <CurrencyWarning quote={quote} />
    </Section>
  );
}

function Known({ quote }: CustomerProps) {
  const customer = quote.resolvingCustomer ? null : quote.customer;
  const isNobody = !customer && !quote.resolvingCustomer;
  const kind = customer ? "plain" : "secondary";
  return (
    <div className="quote-person">
      {quote.resolvingCustomer ? <Matching /> : customer ? <Person {...customer} /> : <Nobody />}
      <Button kind={kind} small title={`${HOW} ${ONLY_ONE}`} onClick={() => send("switchMode", "customers")}>
        {quote.chooseCustomerLabel}
      </Button>
      <Button
        kind={kind}
        small
        title="New customer · Ctrl+Shift+N"
        class="start-new-customer"
        onClick={() => send("startNewCustomerQuote")}
      >
        {!isNobody && <Icon name="person.badge.plus" />}
        <span>
          New customer
          {isNobody && <ButtonKeys keys="Ctrl+Shift+N" />}
        </span>
      </Button>
      {customer && (
        <Button kind="plain" small label="Clear customer" onClick={() => send("clearCustomer")}>
          Clear
        </Button>
      )}
    </div>
  );
}

function CurrencyWarning({ quote }: CustomerProps) {
  return (
    quote.currencyWarning && (
      <p className="caption warning">
        The Inventory catalog, Books organization, and selected customer must use the same currency. Creation is blocked
        so catalog prices are not silently relabeled.
      </p>
    )
  );
}

function Matching() {
  return (
    <>
      <Spinner title="Matching" />
      <p className="caption quote-person-hint">Matching the selected customer in Zoho Books…</p>
    </>
  );
}

function Person({ name, company, caption }: NonNullable<QuoteCustomerState["customer"]>) {
  const details = joinPresent([company, caption], " · ");
  return (
    <>
      <Icon name="person.crop.circle.fill" size={24} class="accent" />
      <p className="person-name selectable" title={name}>
        {name}
      </p>
      <p className="caption quote-person-details" title={details}>
        {details}
      </p>
    </>
  );
}

function Nobody() {
  return (
    <>
      <Icon name="person.crop.circle" size={24} class="caption" />
      <p className="caption quote-person-hint quote-person-how">{HOW}</p>
    </>
  );
}
