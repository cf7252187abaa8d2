import type { QuoteCustomerState } from "../../core/quote/quoteView";
import { joinPresent } from "../../core/values/text";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { NewCustomerFields } from "../newCustomers/newCustomerFields";
import { send } from "../panel/send";
import { ButtonKeys, Section } from "./section";

const TITLE = "Customer · Zoho Books";
const HOW = "In Customers, select the customer for this quote and press Alt+Enter.";
const ONE_CURRENCY =
  "The Inventory catalog, Books organization, and selected customer must use the same currency. Creation is blocked so catalog prices are not silently relabeled.";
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
        {quote.currencyWarning && <p className="caption warning">{ONE_CURRENCY}</p>}
      </Section>
    );
  }
  return (
    <Section title={TITLE} class="quote-customer" disabled={quote.customerDisabled}>
      <Known quote={quote} />
    </Section>
  );
}

/** The buttons stand where they will be once the customer has been matched. */
function Known({ quote }: CustomerProps) {
  const customer = quote.resolvingCustomer ? null : quote.customer;
  const isNobody = !customer && !quote.resolvingCustomer;
  const kind = isNobody ? "secondary" : "plain";
  return (
    <div className="quote-person">
      {quote.resolvingCustomer ? (
        <Matching />
      ) : customer ? (
        <Person {...customer} warns={quote.currencyWarning} />
      ) : (
        <Nobody />
      )}
      <Button
        kind={kind}
        small
        label={quote.chooseCustomerLabel}
        title={`${HOW} ${ONLY_ONE}`}
        class="choose-customer"
        onClick={() => send("switchMode", "customers")}
      >
        <Icon name="person.crop.circle.badge.magnifyingglass" />
        <span>{quote.chooseCustomerLabel}</span>
      </Button>
      <Button
        kind={kind}
        small
        title="New customer · Ctrl+Shift+N"
        class="start-new-customer"
        onClick={() => send("startNewCustomerQuote")}
      >
        <Icon name="person.badge.plus" />
        <span>
          New customer
          {isNobody && <ButtonKeys keys="Ctrl+Shift+N" />}
        </span>
      </Button>
      {!isNobody && (
        <Button
          kind="plain"
          small
          label="Clear customer"
          class={customer ? "" : "unseen"}
          onClick={() => send("clearCustomer")}
        >
          Clear
        </Button>
      )}
    </div>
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

interface PersonProps extends NonNullable<QuoteCustomerState["customer"]> {
  /** Of the currency. It has the details' place, and the foot says what to do. */
  readonly warns: boolean;
}

function Person({ name, company, caption, warns }: PersonProps) {
  const known = joinPresent([company, caption], " · ");
  const details = warns ? ONE_CURRENCY : known;
  return (
    <>
      <Icon name="person.crop.circle.fill" size={24} class="accent" />
      <p className="person-name selectable" title={name}>
        {name}
      </p>
      <p className={classes("caption quote-person-details", warns && "warning")} title={details}>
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
