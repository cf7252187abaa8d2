import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import type { PaymentEditState, PaymentFields, PaymentInvoiceRow } from "../../core/records/payments/paymentEditView";
import { Amount, Dropdown, IconButton } from "../controls/controls";
import { TextField } from "../controls/fields";
import { ToldChange } from "../controls/toldChange";
import { Section } from "../panel/detail";
import { send } from "../panel/send";
import { EditorField, EditorText, Labelled } from "./editorFields";
import { EditorSheet } from "./editorSheet";

const ADD_INVOICE = "Apply this payment to another open invoice of this customer";
const NO_INVOICE = "None of this customer's open invoices in Tessan's invoice directory can take this payment.";
const HINT = "0 takes the payment off that invoice. To move it, lower one invoice and add or raise another.";

export function PaymentEditSheet({ editor }: { readonly editor: PaymentEditState }) {
  const { payment } = editor;
  return (
    <EditorSheet editor={editor}>
      {payment && (
        <>
          <div className="editor-row payment-head">
            <PaymentText field="date" label="Payment date" value={payment.date} placeholder="YYYY-MM-DD" />
            <PaymentText
              field="mode"
              label="Payment mode"
              value={payment.mode}
              placeholder="Cash, Check, Bank Transfer…"
            />
            <PaymentText field="reference" label="Reference" value={payment.reference} />
          </div>
          <Invoices payment={payment} />
          <EditorText label="Notes" value={payment.notes} onChange={text => send("updatePaymentEdit", "notes", text)} />
        </>
      )}
    </EditorSheet>
  );
}

interface PaymentTextProps {
  readonly field: "date" | "mode" | "reference";
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
}

function PaymentText({ field, ...props }: PaymentTextProps) {
  return <EditorField {...props} onChange={text => send("updatePaymentEdit", field, text)} />;
}

function Invoices({ payment }: { readonly payment: PaymentFields }) {
  const { invoices, unused, amounts } = payment;
  const section = useRef<HTMLDivElement>(null);
  const count = useRef(invoices.length);

  // Focuses the amount of a newly added invoice. After removing an invoice, focuses the menu, because the focused
  // button has disappeared.
  useLayoutEffect(() => {
    const next = invoices.length > count.current ? "li:nth-last-child(2) input" : "select";
    if (invoices.length !== count.current) section.current?.querySelector<HTMLElement>(next)?.focus();
    count.current = invoices.length;
  }, [invoices.length]);

  return (
    <Section title="Applied to invoices">
      <div ref={section} className="payment-invoices">
        {invoices.length === 0 && <p className="caption">This payment isn't applied to any invoice yet.</p>}
        <ul className="lines-between">
          {invoices.map(invoice => (
            <Invoice key={invoice.invoiceID} invoice={invoice} />
          ))}
          <li>
            <span className="caption">Left unused</span>
            <span className="figure payment-unused">
              <Amount text={unused} />
            </span>
          </li>
        </ul>
        <ToldChange text={`Left unused ${unused}.`} />
        <AddInvoice payment={payment} />
        <div className="record-totals">
          <p className="caption">{HINT}</p>
          <p className="caption selectable">{amounts}</p>
        </div>
      </div>
    </Section>
  );
}

function Invoice({ invoice }: { readonly invoice: PaymentInvoiceRow }) {
  const { invoiceID, label, note, applied, isAdded } = invoice;
  return (
    <li className="figure-row">
      <code className="one-line" title={label}>
        {label}
      </code>
      <span className="caption figure">{note}</span>
      <TextField
        isFigure
        label={`${isAdded ? "Apply" : "Applied"} to ${label}`}
        value={applied}
        onChange={text => send("updatePaymentEdit", `applied.${invoiceID}`, text)}
      />
      {isAdded && (
        <IconButton
          symbol="xmark.circle.fill"
          size={14}
          title={`Take ${label} off again`}
          onClick={() => send("removePaymentInvoice", invoiceID)}
        />
      )}
    </li>
  );
}

function AddInvoice({ payment }: { readonly payment: PaymentFields }) {
  const { choices, choicesNote, isNoneOpen, invoices } = payment;
  const title = isNoneOpen ? NO_INVOICE : (choicesNote ?? ADD_INVOICE);
  return (
    <div className="payment-add" title={title} onKeyDownCapture={openMenu}>
      <Labelled label="Add invoice">
        <Dropdown
          key={invoices.length} // Clears the choice after an invoice has been added.
          title="Add invoice"
          showsTitle={false}
          value=""
          options={[{ value: "", title: isNoneOpen ? "No open invoices" : "Choose an invoice…" }, ...choices]}
          disabled={choices.length === 0}
          onChange={invoiceID => send("addPaymentInvoice", invoiceID)}
        />
      </Labelled>
      {choicesNote && <p className="caption">{choicesNote}</p>}
    </div>
  );
}

/**
 * Makes the arrow keys open the menu. Without this they would choose an entry in the closed menu, and so add an invoice
 * at once.
 */
function openMenu(event: KeyboardEvent): void {
  const { target, key } = event;
  if (!(target instanceof HTMLSelectElement) || target.matches(":open")) return;
  if (key !== "ArrowDown" && key !== "ArrowUp") return;
  event.preventDefault();
  target.showPicker();
}
