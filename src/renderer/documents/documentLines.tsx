import { memo } from "react";
import type { DetailList, LineRow } from "../../core/documents/documentsView";
import { Amount } from "../controls/controls";
import { Section } from "../panel/detail";

const COLUMNS = [
  { field: "quantity", label: "Qty" },
  { field: "rate", label: "Rate" },
  { field: "total", label: "Total" },
] as const;

export function DocumentLines({ lines: { rows, empty } }: { readonly lines: DetailList<LineRow> }) {
  if (empty) {
    return (
      <Section title="Line items">
        <p className="caption">{empty}</p>
      </Section>
    );
  }
  return (
    <section className="detail-section document-lines">
      <header>
        <h3 className="section-label">Line items</h3>
        {COLUMNS.filter(({ field }) => rows.some(row => row[field])).map(({ field, label }) => (
          <p key={field} className={`caption figure line-${field}`} aria-hidden>
            {label}
          </p>
        ))}
      </header>
      <ul className="lines-between selectable">
        {rows.map(row => (
          <Line key={row.id} {...row} />
        ))}
      </ul>
    </section>
  );
}

const Line = memo(function Line({ name, sku, description, quantity, unit, rate, total }: LineRow) {
  return (
    <li>
      <p className="written line-name">{name}</p>
      {sku && <code className="caption line-sku">{sku}</code>}
      {description && <p className="caption written line-description">{description}</p>}
      {quantity && (
        <p className="figure line-quantity">
          <span className="spoken">Qty </span>
          {quantity} <small>{unit}</small>
        </p>
      )}
      {rate && (
        <p className="figure line-rate">
          <span className="spoken">Rate </span>
          <Amount text={rate} />
        </p>
      )}
      {total && (
        <p className="figure line-total">
          <span className="spoken">Total </span>
          <Amount text={total} />
        </p>
      )}
    </li>
  );
});
