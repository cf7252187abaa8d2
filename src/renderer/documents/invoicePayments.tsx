import type { InvoicePayments as PaymentsState } from "../../core/documents/documentsView";
import { IconButton, Spinner } from "../controls/controls";
import { Section } from "../panel/detail";
import { send } from "../panel/send";

export function InvoicePayments({ payments }: { readonly payments: PaymentsState }) {
  const { applied, empty, asOf, syncing, syncDisabled, notice } = payments;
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
    <Section title="Payments" aside={refresh}>
      {empty && <p className="caption">{empty}</p>}
      {applied.length > 0 && (
        <ul className="figure-rows lines-between selectable">
          {applied.map(({ id, number, details, received, unused }) => (
            <li key={id}>
              <strong className="document-number">{number}</strong>
              <span className="figure">{received}</span>
              <span className="caption">{details}</span>
              <span className="caption figure">{unused}</span>
            </li>
          ))}
        </ul>
      )}
      {notice && <p className="caption warning selectable">{notice}</p>}
    </Section>
  );
}
