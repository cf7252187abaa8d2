import type { CSSProperties } from "react";
import type { QuoteLineState, QuoteLinesState } from "../../core/quote/quoteView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { moveBetweenLines, useChangedLine } from "./currentLine";
import { Line } from "./line";
import { ButtonKeys, Section } from "./section";
import { Shortage, StockStatus } from "./stock";

const COLUMNS = ["Qty", "Rate", "Amount"];

const CONVERSIONS = [
  {
    mode: "assembled",
    label: "Assembled",
    keys: "Ctrl+Alt+A",
    title: "Convert non-accessory WS items to their exact WSx counterparts; keep accessory items unchanged",
  },
  {
    mode: "unassembled",
    label: "Unassembled",
    keys: "Ctrl+Alt+U",
    title: "Convert every WSx item to its exact WS counterpart, keeping quantities and using replacement prices",
  },
] as const;

export function LineSection({ quote }: { readonly quote: QuoteLinesState }) {
  const { lines } = quote;
  const list = useChangedLine(lines);
  const hasLines = lines.length > 0;
  return (
    <Section
      title="Items"
      class="quote-lines"
      style={columnLengths(lines)}
      disabled={quote.linesDisabled}
      aside={hasLines && <Heads quote={quote} />}
    >
      {hasLines ? (
        <>
          <ul ref={list} className="lines-between line-above line-below" data-arrows onKeyDown={moveBetweenLines}>
            {lines.map(({ stock, ...line }, place) => (
              <Line key={line.id} {...line} {...stock} isFirst={place === 0} isLast={place === lines.length - 1} />
            ))}
          </ul>
          <Conversions quote={quote} />
        </>
      ) : (
        <NoLines />
      )}
    </Section>
  );
}

/**
 * Number of characters of the longest figure in each column. Every line has its own layout, so this keeps the columns
 * aligned.
 */
function columnLengths(lines: readonly QuoteLineState[]): CSSProperties {
  const longest = (field: "quantity" | "rate" | "total") => Math.max(0, ...lines.map(line => line[field].length));
  return {
    "--quantity-length": longest("quantity"),
    "--rate-length": longest("rate"),
    "--amount-length": longest("total"),
  } as CSSProperties;
}

function Heads({ quote: { stockHeader, stockBanner } }: { readonly quote: QuoteLinesState }) {
  return (
    <>
      <div className="quote-stock">
        <Shortage banner={stockBanner} />
        {stockHeader && <StockStatus header={stockHeader} />}
      </div>
      {COLUMNS.map(column => (
        <p key={column} className="caption figure" aria-hidden>
          {column}
        </p>
      ))}
    </>
  );
}

function Conversions({ quote }: { readonly quote: QuoteLinesState }) {
  return (
    <div className="button-row">
      {CONVERSIONS.map(({ mode, label, keys, title }) => (
        <Button
          key={mode}
          small
          title={title}
          locked={quote[`${mode}Disabled`]}
          onClick={() => send("convertQuoteAssembly", mode)}
        >
          <span>
            {label}
            <ButtonKeys keys={keys} />
          </span>
        </Button>
      ))}
      <p className="caption">{quote.linkSummary}</p>
    </div>
  );
}

function NoLines() {
  return (
    <div className="empty">
      <Icon name="cart.badge.plus" size={22} />
      <h4>Select an item and press Alt+Enter to add it.</h4>
      <p className="caption">Adding the same item again increments its quantity.</p>
    </div>
  );
}
