import type { PackageSheetState, QuoteChoiceRow } from "../../core/quotePackage/packageView";
import { Amount, Checkbox, classes, IconButton } from "../controls/controls";
import { ToldChange } from "../controls/toldChange";
import { Whose } from "../controls/whose";
import { Section } from "../panel/detail";
import { send } from "../panel/send";

/** Lets the user choose which quotes to combine, and move them up or down. */
export function QuoteChoices({ sheet: { quotes, needsMore, order } }: { readonly sheet: PackageSheetState }) {
  return (
    <Section title="Quotes">
      <ul className="package-rows">
        {quotes.map(quote => (
          <QuoteChoice key={quote.id} quote={quote} />
        ))}
      </ul>
      <ToldChange text={order} />
      {needsMore && <p className="caption">Tick at least one more of the customer's quotes.</p>}
    </Section>
  );
}

function QuoteChoice({ quote }: { readonly quote: QuoteChoiceRow }) {
  const { id, number, details, total, position, isAnchor, canMoveUp, canMoveDown } = quote;
  const label = (
    <span className="package-label">
      <strong className="document-number">{number}</strong>
      <span className="spoken">{total}</span>
      <span className="caption one-line" title={details}>
        {details}
      </span>
    </span>
  );
  return (
    <li>
      <Checkbox
        checked={position !== null}
        label={label}
        class={isAnchor ? "package-anchor" : ""}
        disabled={isAnchor}
        onChange={() => send("toggleQuoteInPackage", id)}
      />
      <span className="figure selectable">
        <Amount text={total} />
      </span>
      <span className={classes("package-place", position === null && "unseen")}>
        <span className="caption">{position}</span>
        <Whose name={number}>
          <IconButton
            symbol="chevron.up"
            size={14}
            title="Earlier in the package"
            locked={!canMoveUp}
            onClick={() => send("moveQuoteInPackage", id, -1)}
          />
          <IconButton
            symbol="chevron.down"
            size={14}
            title="Later in the package"
            locked={!canMoveDown}
            onClick={() => send("moveQuoteInPackage", id, 1)}
          />
        </Whose>
      </span>
    </li>
  );
}
