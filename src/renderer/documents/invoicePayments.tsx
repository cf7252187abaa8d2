import type { ReactNode } from "react";
import type { PaymentRow, InvoicePayments as PaymentsState } from "../../core/documents/documentsView";
import type { PaymentOffers } from "../../core/records/payments/paymentEditView";
import { Button, classes, IconButton, Spinner } from "../controls/controls";
import { Warning } from "../controls/warning";
import { Section } from "../panel/detail";
import { send } from "../panel/send";
import { Changes } from "../shop/changes";

export function InvoicePayments({ payments }: { readonly payments: PaymentsState }) {
  const { howToPay, isUnread, applied, empty, isUnsure, asOf, syncing, syncDisabled, notice, offers } = payments;
  const refresh = (
    <>
      {syncing && <Spinner mini title="Reading payments received" />}
      {asOf}
      <IconButton
        symbol="arrow.clockwise"
        size={14}
        title="Read payments received from Zoho Books again"
        disabled={syncDisabled}
        onClick={() => send("syncPayments")}
      />
    </>
  );
  return (
    <Section id="payments" title="Payments" aside={refresh}>
      {howToPay && <p>{howToPay}</p>}
      <Payments rows={applied}>
        {({ id, number }) => <EditButton offers={offers} id={id} number={number} isAdding={false} />}
      </Payments>
      {empty && <p className={classes("caption", isUnsure && "unseen")}>{empty}</p>}
      {offers.available.length > 0 && (
        <>
          <h4 className="caption unused-payments">Unused payments from this customer</h4>
          <Payments rows={offers.available}>
            {({ id, number, isLocked }) => !isLocked && <EditButton offers={offers} id={id} number={number} isAdding />}
          </Payments>
        </>
      )}
      {offers.unconfirmed && (
        <p className="caption warning selectable" data-news>
          {offers.unconfirmed}
        </p>
      )}
      <Warning text={notice} />
      <Changes facts={isUnread ? null : applied.map(({ name }) => name)} />
    </Section>
  );
}

interface PaymentsProps {
  readonly rows: readonly PaymentRow[];
  /** Creates the button at the end of a row. */
  readonly children: (row: PaymentRow) => ReactNode;
}

function Payments({ rows, children }: PaymentsProps) {
  if (rows.length === 0) return null;
  return (
    <ul className="figure-rows payment-rows lines-between selectable">
      {rows.map(row => (
        <li key={row.id}>
          <strong className="document-number">{row.number}</strong>
          <span className="figure">{row.received}</span>
          <span className="caption">{row.details}</span>
          <span className="caption figure">{row.unused}</span>
          {children(row)}
        </li>
      ))}
    </ul>
  );
}

interface EditButtonProps {
  readonly offers: PaymentOffers<PaymentRow>;
  readonly id: string;
  readonly number: string;
  readonly isAdding: boolean;
}

function EditButton({ offers, id, number, isAdding }: EditButtonProps) {
  return (
    <Button
      small
      title={isAdding ? offers.applyTitle : offers.editTitle}
      label={isAdding ? `Apply ${number}` : `Edit ${number}`}
      locked={offers.disabled}
      onClick={() => send("editInvoicePayment", id, isAdding ? offers.invoiceID : null)}
    >
      {isAdding ? "Apply…" : "Edit…"}
    </Button>
  );
}
