import { type KeyboardEvent, memo } from "react";
import type { QuoteLineState } from "../../core/quote/quoteView";
import type { StockBadgeState } from "../../core/quote/stock/stockView";
import { Amount, IconButton } from "../controls/controls";
import { CommitField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { lineItemMenu, QuickLookButton } from "../quickLook/lineItem";
import { StockBadge } from "./stock";
import { isPricing, wholeQuoteKey } from "./typedFigures";

interface LineProps extends Omit<QuoteLineState, "stock">, StockBadgeState {
  readonly isFirst: boolean;
  readonly isLast: boolean;
}

const FIGURE = {
  isWorking: isPricing,
  isFinishedBy: ({ nativeEvent }: KeyboardEvent) => wholeQuoteKey(nativeEvent) !== null,
};

/** One line of the quote. Takes single values instead of an object, so that `memo` can skip lines that haven't changed. */
export const Line = memo(function Line(line: LineProps) {
  const { id, title, distinctTitle, name, quantity, rate, total } = line;
  return (
    <li
      className="quote-line figure-row"
      aria-label={line.spoken}
      data-level={line.level}
      {...lineItemMenu(line.itemID)}
    >
      <p className="quote-line-title">
        <strong className="one-line selectable" title={title}>
          {title}
        </strong>
        <LinkMark isLinked={line.linked} />
      </p>
      <div className="quote-line-details">
        <p className="caption one-line quote-line-name" title={name}>
          {line.otherRate !== null && <span className="warning">{line.otherRate}</span>}
          {line.otherRate !== null && name !== "" && " · "}
          {name}
        </p>
        <StockBadge {...line} />
      </div>
      <CommitField
        {...FIGURE}
        name="quantity"
        label={`Quantity of ${distinctTitle}`}
        placeholder="Quantity"
        value={quantity}
        onCommit={typed => send("setQuantity", id, typed)}
      />
      <CommitField
        {...FIGURE}
        name="rate"
        label={`Rate of ${distinctTitle}`}
        placeholder="Required"
        value={rate}
        onCommit={typed => send("setRate", id, typed)}
      />
      <p className="figure quote-line-amount">
        <Amount text={total} />
      </p>
      <Whose name={distinctTitle}>
        <Tools line={line} />
      </Whose>
    </li>
  );
});

function LinkMark({ isLinked }: { readonly isLinked: boolean }) {
  const meaning = isLinked
    ? "Linked to the unique matching Books item"
    : "Custom Books line; SKU is preserved in its description";
  return (
    <span className={isLinked ? "accent" : "caption"} title={meaning}>
      <Icon name={isLinked ? "link" : "link.badge.plus"} size={12} label={meaning} />
    </span>
  );
}

/** Buttons of a line. Quick Look comes last, so that the Up and Down keys find the same button in lines without it. */
function Tools({ line }: { readonly line: LineProps }) {
  const { id, itemID, isFirst, isLast } = line;
  return (
    <div className="quote-line-tools" onClickCapture={ignoreSecondClick}>
      <IconButton
        size={14}
        symbol="arrow.triangle.swap"
        title="Replace this line with one or more items, or tick others to combine them into one alternative · Undo with Ctrl+Z"
        label="Replace or combine lines"
        onClick={() => send("openReplace", id)}
      />
      <IconButton
        size={14}
        symbol="chevron.up"
        title="Move line up"
        locked={isFirst}
        onClick={() => send("moveLine", id, -1)}
      />
      <IconButton
        size={14}
        symbol="chevron.down"
        title="Move line down"
        locked={isLast}
        onClick={() => send("moveLine", id, 1)}
      />
      <IconButton
        size={14}
        symbol="trash"
        class="remove"
        title="Remove line · Undo with Ctrl+Z"
        label="Remove line"
        onClick={() => send("removeLine", id)}
      />
      <QuickLookButton itemID={itemID} />
    </div>
  );
}
