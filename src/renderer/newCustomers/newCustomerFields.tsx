import { type Ref, useLayoutEffect, useRef, useState } from "react";
import type { NewCustomerText } from "../../core/newCustomers/newCustomerForm";
import type { NewCustomerFormState } from "../../core/newCustomers/newCustomerView";
import { Button, Spinner } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { send } from "../panel/send";
import { Menu, Offer, Problem, TotalRow, Waiting } from "../quote/chargeRows";

const MAKES =
  "Creates a CRM lead, converts it to an account, contact, and deal, then opens the linked draft quote in Books.";
const KEEPS = "Keeps the quote items. Existing Zoho records remain unchanged.";

/** Last handled `focusRequest`. Global, because the form is removed whenever the quote pane closes. */
let answeredRequest = 0;

interface FormProps {
  readonly form: NewCustomerFormState;
}

interface FieldsProps extends FormProps {
  /** True while the quote's customer can't be replaced. */
  readonly isBusy: boolean;
}

export function NewCustomerFields({ form, isBusy }: FieldsProps) {
  return (
    <>
      <Head form={form} isBusy={isBusy} />
      <Person form={form} />
      <Deal form={form} />
    </>
  );
}

/** Heading of the form, with buttons. While the customer is being created, shows the running step instead of the buttons. */
function Head({ form: { started, creating, switchLabel, status }, isBusy }: FieldsProps) {
  return (
    <div className="new-customer-head" title={MAKES}>
      <Icon name="person.badge.plus" size={20} class="accent" />
      <h4 className="person-name">New customer</h4>
      <div className="new-customer-doing">{status && <Waiting text={status} />}</div>
      <p hidden data-news>
        {creating && "Creating the customer and the quote…"}
      </p>
      {!creating && (
        <div className="new-customer-others" onClickCapture={ignoreSecondClick}>
          {started && (
            <Button kind="plain" small title={KEEPS} locked={isBusy} onClick={() => send("differentNewCustomer")}>
              Different new customer
            </Button>
          )}
          <Button kind="plain" small title={KEEPS} onClick={() => send("findExistingCustomer")}>
            {switchLabel}
          </Button>
        </div>
      )}
    </div>
  );
}

function Person({ form }: FormProps) {
  const { focusRequest } = form;
  const isLocked = form.creating || form.identityDisabled;
  const firstName = useRef<HTMLInputElement>(null);

  // Focuses the form only on request, because a user who returns to it may be typing a search.
  useLayoutEffect(() => {
    if (focusRequest <= answeredRequest) return;
    answeredRequest = focusRequest;
    queueMicrotask(() => firstName.current?.focus()); // Runs after the search and the composer have set the focus.
  }, [focusRequest]);

  return (
    <>
      <TotalRow label="Name" hint="The CRM account will use the customer's full name." locked={isLocked}>
        <FormText
          form={form}
          name="firstName"
          label="Customer first name"
          placeholder="First name"
          locked={isLocked}
          inputRef={firstName}
        />
        <FormText form={form} name="lastName" label="Customer last name" placeholder="Last name" locked={isLocked} />
      </TotalRow>
      <TotalRow label="Contact" locked={isLocked}>
        <FormText form={form} name="email" placeholder="Email (optional)" locked={isLocked} />
        <FormText form={form} name="phone" placeholder="Phone (optional)" locked={isLocked} />
      </TotalRow>
      <Offer
        text={form.offered}
        title="Take the name and phone of the quote picture"
        onTake={() => send("takeOfferedCustomer")}
      />
    </>
  );
}

interface FormTextProps extends FormProps {
  readonly name: NewCustomerText;
  readonly placeholder?: string;
  /** Name for screen readers. Defaults to the placeholder. */
  readonly label?: string;
  readonly locked: boolean;
  readonly onCommit?: () => void;
  readonly inputRef?: Ref<HTMLInputElement>;
  readonly isFigure?: boolean;
}

/** Text field that sends each typed letter at once, so that the next action uses the complete text. */
function FormText({ form, name, ...field }: FormTextProps) {
  const [shown, type] = useUntilAnswered(form.typed[name], text => send("updateNewCustomer", { [name]: text }));
  return <TextField {...field} value={shown} onChange={type} />;
}

function Deal({ form }: FormProps) {
  const [isOpen, setOpen] = useState(false);
  const isLocked = form.creating || form.dealDisabled;
  const hasProblem = !isLocked && Boolean(form.pipelineError ?? form.previousPipeline);

  // Opens the options if they have a problem, which must be solved before the deal can be created.
  useLayoutEffect(() => {
    if (hasProblem) setOpen(true);
  }, [hasProblem]);

  return (
    <>
      <TotalRow label="Deal" locked={isLocked}>
        <FormText form={form} name="dealName" placeholder="Deal name" locked={isLocked} />
        <span className="deal-amount">
          <span className="caption">Amount</span>
          <FormText
            form={form}
            name="amount"
            label="Deal amount"
            placeholder="0.00"
            isFigure
            locked={isLocked}
            onCommit={() => send("finishDealAmount")}
          />
          <span className="caption">{form.currency}</span>
        </span>
      </TotalRow>
      <TotalRow label="Campaign source" hint={form.closingDate} locked={isLocked}>
        <Menu
          title="Campaign source"
          value={form.campaignID}
          options={form.campaignOptions}
          onChange={id => send("selectCampaign", id)}
        />
        <Button kind="plain" small expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          CRM deal options <Icon name={isOpen ? "chevron.up" : "chevron.down"} size={12} />
        </Button>
      </TotalRow>
      <Problem text={form.campaignError} />
      {isOpen && <DealOptions form={form} isLocked={isLocked} />}
    </>
  );
}

function DealOptions({ form, isLocked }: FormProps & { readonly isLocked: boolean }) {
  return (
    <>
      <TotalRow label="Pipeline" locked={isLocked}>
        <Menu
          title="Pipeline"
          value={form.pipelineID}
          options={form.pipelineOptions}
          onChange={id => send("selectPipeline", id)}
        />
        <Button kind="plain" small locked={form.refreshPipelinesDisabled} onClick={() => send("refreshPipelines")}>
          Refresh pipelines {form.syncingPipelines && <Spinner mini title="Syncing CRM pipelines…" />}
        </Button>
      </TotalRow>
      {form.previousPipeline && <p className="caption row-note">{form.previousPipeline}</p>}
      <Problem text={form.pipelineError} />
      <TotalRow label="Stage" locked={isLocked}>
        <FormText form={form} name="stage" label="Stage" locked={isLocked} />
      </TotalRow>
      <p className="caption row-note">
        Use a stage configured for the selected pipeline. The default stage is Qualification.
      </p>
      <p className="caption row-note">{form.closingDate}</p>
    </>
  );
}
