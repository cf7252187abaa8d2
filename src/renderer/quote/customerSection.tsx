/*
 * Shows who the quote is for, and separately the buttons that change it. The section has four
 * looks: a form for a new customer, a match in progress, the customer, or a hint on how to choose
 * one. Both parts read the same quote state and keep none themselves; a button sends a message,
 * and the new state then changes the section and the buttons together.
 */
import type { QuoteCustomerState } from "../../core/quote/quoteView";
import { joinPresent } from "../../core/values/text";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { NewCustomerFields } from "../newCustomers/newCustomerFields";
import { send } from "../panel/send";
import { ButtonKeys, Section } from "./section";

const TITLE = "Customer · Zoho Books";
/**
 * Shown in the section when there is no customer, and also in the tooltip of the button that
 * chooses one.
 */
const HOW = "In Customers, select the customer for this quote and press Alt+Enter.";
const ONLY_ONE = "Only that customer is matched in Zoho Books; the full Books customer directory is not downloaded.";

interface CustomerProps {
  readonly quote: QuoteCustomerState;
}

export function CustomerSection({ quote }: CustomerProps) {
  const { newCustomer, customer, resolvingCustomer, currencyWarning } = quote;
  // The form takes the place of the whole section, even if a customer is set or being matched.
  if (newCustomer) {
    return (
      <Section title={TITLE} class="quote-customer quote-rows new-customer">
        <NewCustomerFields form={newCustomer} isBusy={quote.customerDisabled} />
      </Section>
    );
  }
  // Matching is tested before the customer, so that an earlier customer isn't shown as the quote's
  // while a match is in progress.
  return (
    <Section title={TITLE} class="quote-customer">
      {resolvingCustomer ? <Matching /> : customer ? <Person {...customer} warns={currencyWarning} /> : <Nobody />}
    </Section>
  );
}

/** Buttons to choose, add or clear the customer. They are in the composer's header, so that they never move. */
export function CustomerButtons({ quote }: CustomerProps) {
  // A match in progress counts as having somebody: the buttons already turn plain, and "New
  // customer" drops its key hint. The Clear button still waits for an actual customer.
  const isNobody = !quote.customer && !quote.resolvingCustomer;
  const kind = isNobody ? "secondary" : "plain";
  // False becomes undefined here, so that React leaves the attribute out.
  return (
    <fieldset className="customer-buttons" aria-label="Customer" aria-disabled={quote.customerDisabled || undefined}>
      <Button
        kind={kind}
        small
        label={quote.chooseCustomerLabel}
        title={`${HOW} ${ONLY_ONE}`}
        onClick={() => send("switchMode", "customers")}
      >
        <Icon name="person.crop.circle.badge.magnifyingglass" />
        <span>{quote.chooseCustomerLabel}</span>
      </Button>
      <Button kind={kind} small title="New customer · Ctrl+Shift+N" onClick={() => send("startNewCustomerQuote")}>
        <Icon name="person.badge.plus" />
        <span>
          New customer
          {isNobody && <ButtonKeys keys="Ctrl+Shift+N" />}
        </span>
      </Button>
      {quote.customer ? (
        <Button kind="plain" small label="Clear customer" title="Clear customer" onClick={() => send("clearCustomer")}>
          Clear
        </Button>
      ) : (
        // Keeps the space of the Clear button, so that a second click can't hit another button.
        <span className="button plain small unseen">Clear</span>
      )}
    </fieldset>
  );
}

function Matching() {
  return (
    <div className="quote-person">
      <Spinner title="Matching" />
      <p className="caption one-line">Matching the selected customer in Zoho Books…</p>
    </div>
  );
}

/**
 * Has the same fields as the customer in the state, so that `CustomerSection` can spread that
 * object into `Person`.
 */
interface PersonProps extends NonNullable<QuoteCustomerState["customer"]> {
  /** True if the customer's currency doesn't match the quote's. */
  readonly warns: boolean;
}

function Person({ name, company, caption, warns }: PersonProps) {
  // With a currency warning the company is left out, so the caption stands alone on its single
  // line and in the warning style. Otherwise the company comes first, as in "company · caption".
  const details = warns ? caption : joinPresent([company, caption], " · ");
  return (
    <div className="quote-person" title={`${name} · ${details}`}>
      <Icon name="person.crop.circle.fill" size={20} class="accent" />
      <p className="person-name one-line selectable">{name}</p>
      <p className={classes("caption one-line quote-person-details", warns && "warning")}>{details}</p>
    </div>
  );
}

function Nobody() {
  return (
    <div className="quote-person nobody">
      <Icon name="person.crop.circle" size={20} class="caption" />
      <p className="caption one-line">{HOW}</p>
    </div>
  );
}
