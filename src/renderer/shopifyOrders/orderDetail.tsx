/*
 * Renders one Shopify order as a focusable section with its total, facts, payments and refunds.
 * The section takes the focus when it mounts and handles Tab itself through `goRound`. Payments
 * and refunds share the row layout of `MoneyLines`. An empty list of payments is replaced by a
 * sentence, while an empty list of refunds drops its whole section.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import type { ShopifyMoneyLine, ShopifyOrderDetail } from "../../core/shopifyOrders/shopifyOrdersView";
import { Amount } from "../controls/controls";
import { Section } from "../panel/detail";
import { StateBadge } from "../shop/stateBadge";

export function OrderDetail({
  order: { name, total, facts, payments, refunds },
}: {
  readonly order: ShopifyOrderDetail;
}) {
  const detail = useRef<HTMLDivElement>(null);

  // The empty dependency list makes this run on mount only, so a later render with newer order
  // data leaves the focus where the user has moved it.
  useLayoutEffect(() => detail.current?.focus(), []);

  return (
    <section
      ref={detail}
      className="stack loose shopify-order"
      aria-label={`Order ${name}, ${total}`}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
      tabIndex={0}
      onKeyDown={goRound}
    >
      <p>
        <span className="caption">Total</span>{" "}
        <strong className="title selectable">
          <Amount text={total} />
        </strong>
      </p>
      <dl className="document-fields">
        {facts.map(({ label, value }) => (
          <div key={label}>
            <dt className="caption">{label}</dt>
            <dd className="selectable">{value}</dd>
          </div>
        ))}
      </dl>
      <Section title="Payments">
        {payments.length > 0 ? <MoneyLines lines={payments} /> : <p className="caption">No payments yet.</p>}
      </Section>
      {refunds.length > 0 && (
        <Section title="Refunds">
          <MoneyLines lines={refunds} />
        </Section>
      )}
      <p className="caption">
        Read-only. Refunds made in Shopify admin wait in the Plandrel's review queue to be recorded in Zoho Books.
      </p>
    </section>
  );
}

/** Makes Tab continue with the sheet's first button, because the order is the sheet's last element. */
function goRound({ key, shiftKey, currentTarget }: KeyboardEvent<HTMLElement>): void {
  // The default action of Tab isn't prevented: the focus goes to the article first, and the
  // browser then moves on from there. This needs an enclosing `article` that can take the focus.
  // Shift+Tab is left out, so it goes backwards as usual.
  if (key === "Tab" && !shiftKey) currentTarget.closest("article")?.focus();
}

function MoneyLines({ lines }: { readonly lines: readonly ShopifyMoneyLine[] }) {
  return (
    <ul className="figure-rows lines-between selectable">
      {lines.map(({ id, title, amount, when, state, tone, note }) => (
        <li key={id}>
          <p>
            <strong>{title}</strong> <StateBadge tone={tone} title={state} /> <span className="caption">{when}</span>
          </p>
          <span className="figure">
            <Amount text={amount} />
          </span>
          {note && <p className="caption warning section-details">{note}</p>}
        </li>
      ))}
    </ul>
  );
}
