import type { QuoteCustomerState } from "../../core/quote/quoteView";
import { joinPresent } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { Section } from "./section";

const HOW = "In Customers, select the customer for this quote and press Alt+Enter.";
const ONLY_ONE = "Only that customer is matched in Zoho Books; the full Books customer directory is not downloaded.";

export function CustomerSection({ quote }: { readonly quote: QuoteCustomerState }) {
  const customer = quote.resolvingCustomer ? null : quote.customer;
  return (
    <Section title="Customer · Zoho Books" class="quote-customer" disabled={quote.customerDisabled}>
      <div className="quote-person">
        {quote.resolvingCustomer ? <Matching /> : customer ? <Person {...customer} /> : <Nobody />}
        <Button kind={customer ? "plain" : "secondary"} small onClick={() => send("switchMode", "customers")}>
          {quote.chooseCustomerLabel}
        </Button>
        {customer && (
          <Button kind="plain" small label="Clear customer" onClick={() => send("clearCustomer")}>
            Clear
          </Button>
        )}
      </div>
      {quote.currencyWarning && (
        <p className="caption warning">
          The Inventory catalog, Books organization, and selected customer must use the same currency. Creation is
          blocked so catalog prices are not silently relabeled.
        </p>
      )}
    </Section>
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
      <p className="caption quote-person-hint" title={`${HOW} ${ONLY_ONE}`}>
        {HOW}
      </p>
    </>
  );
}
