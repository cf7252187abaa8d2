/*
 * Draws one kind of trim as a list row with a checkbox, a profile, a length and the resulting
 * pieces. What the user ticks, chooses or types is sent off with the row's role, and the row shows
 * the outcome when new props arrive. Focus and highlight are tied together: focus entering the row
 * highlights it, and useTrimFocus moves the focus when the highlight changes.
 */
import type { MouseEvent } from "react";
import type { TrimRowState } from "../../core/trim/trimView";
import { Checkbox, classes, Dropdown } from "../controls/controls";
import { TextField } from "../controls/fields";
import { send } from "../panel/send";
import { focusLength } from "./trimFocus";

interface RowProps {
  readonly row: TrimRowState;
  readonly pricing: boolean;
  readonly lengthReset: number;
}

export function TrimRowView(props: RowProps) {
  const { role, name, highlighted, included, pieces, invalid, detail, onQuote } = props.row;
  // "3 pieces" gives count "3" and unit "pieces". Words after the second would be dropped, and
  // without a space the unit stays empty.
  const [count, unit] = pieces.split(" ");

  function highlight() {
    // React's onFocus also fires for controls inside the row, so this runs on each move between
    // them. The check avoids sending a highlight that is already there.
    if (!highlighted) send("highlightTrim", role);
  }

  /** A click beside the controls focuses the length field. */
  function press(event: MouseEvent) {
    const isOnControl = event.target instanceof Element && event.target.closest("label, input");
    // Focusing the field highlights the row through onFocus. Without preventDefault, the browser's
    // own mouse handling would then take the focus away from the field. A row with no enabled
    // length field is highlighted directly.
    if (!isOnControl && focusLength(event.currentTarget)) event.preventDefault();
    else highlight();
  }

  // followHighlight finds the row by aria-current and recognises rows by the class trim-row, so
  // both must stay.
  return (
    <li
      className={classes("row trim-row", included && "included")}
      aria-current={highlighted}
      onFocus={highlight}
      onMouseDown={press}
    >
      <Checkbox
        label={name}
        checked={included}
        disabled={props.pricing}
        onChange={checked => send("setTrimIncluded", role, checked)}
      />
      <Profile {...props} />
      <Length {...props} />
      <p className="figure trim-pieces">
        <b>{count}</b> <small>{unit}</small>
      </p>
      <div className="trim-details caption">
        <p className={classes(invalid && "warning")}>{detail}</p>
        {onQuote && <p>{onQuote}</p>}
      </div>
    </li>
  );
}

function Profile({ row: { role, name, choices, sku }, pricing }: RowProps) {
  if (!choices) return <code title={sku}>{sku}</code>;
  return (
    <Dropdown
      small
      title={`${name} profile`}
      showsTitle={false}
      value={sku}
      options={choices.map(value => ({ value, title: value }))}
      disabled={pricing}
      onChange={chosen => send("chooseTrim", role, chosen)}
    />
  );
}

function Length({ row, pricing, lengthReset }: RowProps) {
  // A length from the design is plain text, so focusLength finds no field in such a row and
  // returns false.
  if (row.designLength !== null) return <p className="figure trim-length">{row.designLength}</p>;
  return (
    <TextField
      class="field figure" // Not `isFigure`, because "10 ft 6½" is a length too.
      label={`${row.name} length in inches`}
      value={row.lengthText}
      invalid={row.invalid}
      placeholder={row.lengthPlaceholder}
      disabled={pricing}
      reset={lengthReset}
      onChange={text => send("typeTrimLength", row.role, text)}
    />
  );
}
