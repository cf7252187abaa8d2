/*
 * Shows what saving an edit will change: a table of old and new amounts if there are any, then an
 * optional warning and a note. It displays ready-made texts and has no button or state of its own,
 * so confirming happens elsewhere.
 */
import type { AmountRow, ChangedAmounts, EditConfirmation } from "../../core/records/editorView";
import { Amount } from "../controls/controls";
import { Icon } from "../controls/icons";

/** Changes that the user has to confirm before saving. */
export function AmountConfirmation({ confirmation }: { readonly confirmation: EditConfirmation }) {
  const { amounts, warning, note } = confirmation;
  // The title also labels the section and opens the hidden news text, which adds the spoken form
  // of the amounts if they are present.
  const title = amounts ? "Confirm the amounts" : "Confirm the changes";
  return (
    <section className="amount-confirmation" aria-label={title}>
      <h3 className="section-label">{title}</h3>
      <p hidden data-news>
        {amounts ? `${title}. ${amounts.spoken}` : title}
      </p>
      {amounts && <Amounts {...amounts} />}
      {warning && (
        <p className="warning" data-news="problem">
          <Icon name="exclamationmark.triangle" size={14} /> {warning}
        </p>
      )}
      <p className="caption">{note}</p>
    </section>
  );
}

/**
 * `empty` is shown above the table, not instead of it, so the total row appears even without other
 * rows.
 */
function Amounts({ rows, empty, total }: ChangedAmounts) {
  return (
    <>
      {empty && <p className="caption">{empty}</p>}
      <table>
        <tbody className="lines-between">
          {rows.map((row, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two removed lines may read the same
            <Row key={place} {...row} />
          ))}
        </tbody>
        <tfoot>
          <Row {...total} />
        </tfoot>
      </table>
    </>
  );
}

/**
 * `new` is a reserved word and can't be a variable name, hence `amount`. Rows and total share this
 * layout.
 */
function Row({ label, old, new: amount }: AmountRow) {
  return (
    <tr>
      <th scope="row">{label}</th>
      <td className="figure">
        <Amount text={old} />
      </td>
      <td aria-label="to">→</td>
      <td className="figure">
        <Amount text={amount} />
      </td>
    </tr>
  );
}
