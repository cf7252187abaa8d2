import { type KeyboardEvent, memo, useRef, useState } from "react";
import type { RecordFields, RecordLineRow, RecordPicker } from "../../core/records/recordEditView";
import { deepEqual } from "../../core/values/equal";
import { Amount, Button, classes, IconButton } from "../controls/controls";
import { selectFigure, TextArea, TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { lineItemMenu, QuickLookButton } from "../quickLook/lineItem";
import { moveBetweenLines } from "../quote/currentLine";
import { ItemPicker } from "./itemPicker";
import { useLineFocus } from "./lineFocus";

interface LinesProps {
  readonly record: RecordFields;
  readonly addDisabled: boolean;
}

/** Tab stops in one line, however many there are. Up and Down lead to the others. */
export function RecordLines({ record, addDisabled }: LinesProps) {
  const { lines, itemLines, picker } = record;
  const section = useRef<HTMLElement>(null);
  useLineFocus(record, section);
  const [chosen, choose] = useState<string | null>(null);
  const current = lines.find(({ key }) => key === chosen) ?? lines[0];
  return (
    <section ref={section} className="detail-section">
      <header>
        <h3 className="section-label">Lines</h3>
        {lines.length > 0 && <Columns itemLines={itemLines} />}
      </header>
      {lines.length === 0 && <p className="caption">No lines. Add at least one.</p>}
      <ul className="record-lines lines-between" onKeyDown={moveUnlessWriting} onFocus={selectFigure}>
        {lines.map(line => (
          <Line
            key={line.key}
            line={line}
            sellsItem={itemLines}
            isCurrent={line === current}
            onFocus={choose}
            picker={picker?.target === line.key ? picker : null}
          />
        ))}
      </ul>
      {picker?.target === "new" ? (
        <ItemPicker picker={picker} />
      ) : (
        <AddButtons itemLines={itemLines} disabled={addDisabled} />
      )}
    </section>
  );
}

function Columns({ itemLines }: Pick<RecordFields, "itemLines">) {
  const columns = itemLines ? ["Quantity", "Rate", "Amount"] : ["Amount"];
  return (
    <p className="record-figures" aria-hidden>
      {columns.map(column => (
        <span key={column} className="caption figure">
          {column}
        </span>
      ))}
    </p>
  );
}

function AddButtons({ itemLines, disabled }: { readonly itemLines: boolean; readonly disabled: boolean }) {
  if (!itemLines) {
    return (
      <Button small disabled={disabled} onClick={() => send("addRecordAmountLine")}>
        <Icon name="text.badge.plus" size={14} /> Add line
      </Button>
    );
  }
  return (
    <div className="button-row">
      <Button small disabled={disabled} onClick={() => send("openRecordPicker", "new")}>
        <Icon name="cart.badge.plus" size={14} /> Add line…
      </Button>
      <Button
        small
        kind="plain"
        title="Add a section header, then move it above the lines it heads"
        disabled={disabled}
        onClick={() => send("addRecordSection", "header")}
      >
        <Icon name="text.badge.plus" size={14} /> Add section
      </Button>
      <Button
        small
        kind="plain"
        title="Add a subtotal of the lines above it"
        disabled={disabled}
        onClick={() => send("addRecordSection", "subtotal")}
      >
        <Icon name="text.badge.plus" size={14} /> Add subtotal
      </Button>
    </div>
  );
}

/** In a text the arrows are the caret's. */
function moveUnlessWriting(event: KeyboardEvent<HTMLElement>): void {
  if (event.target instanceof HTMLElement && !event.target.closest("textarea, search")) moveBetweenLines(event);
}

interface LineProps {
  readonly line: RecordLineRow;
  readonly sellsItem: boolean;
  readonly isCurrent: boolean;
  /** The item that is being chosen for it. */
  readonly picker: RecordPicker | null;
  readonly onFocus: (key: string) => void;
}

const Line = memo(function Line({ line, sellsItem, isCurrent, picker, onFocus }: LineProps) {
  const { key, number, section, itemID } = line;
  const tabIndex = isCurrent ? 0 : -1;
  const what = section ? `Line ${number}: ${section === "header" ? "section header" : "subtotal"}` : `Line ${number}`;
  return (
    <li
      data-key={key}
      className={classes("record-line", section !== null && "of-section")}
      aria-label={what}
      onFocus={() => onFocus(key)}
      {...lineItemMenu(itemID, false)}
    >
      <LineHead line={line} sellsItem={sellsItem} tabIndex={tabIndex} />
      {!section && (
        <div className="record-figures">
          {sellsItem && <LineFigure line={line} field="quantity" label="Quantity" tabIndex={tabIndex} />}
          <LineFigure line={line} field="rate" label={sellsItem ? "Rate" : "Amount"} tabIndex={tabIndex} />
          {sellsItem && (
            <p className="figure" title="Line amount">
              <Amount text={line.amount} />
            </p>
          )}
        </div>
      )}
      <LineText line={line} tabIndex={tabIndex} />
      <LineTools line={line} sellsItem={sellsItem} tabIndex={tabIndex} />
      {picker && <ItemPicker picker={picker} />}
    </li>
  );
}, deepEqual);

interface PartProps {
  readonly line: RecordLineRow;
  readonly tabIndex: number;
}

function LineHead({ line, sellsItem, tabIndex }: PartProps & { readonly sellsItem: boolean }) {
  const { key, section, sku, name, isNew, stock } = line;
  if (!sellsItem) return <span className="caption">Line {line.number}</span>;
  if (section) {
    const label = section === "header" ? "Section" : "Subtotal";
    return (
      <div className="record-line-head">
        <span className="caption">{label}</span>
        <TextField
          label={`${label} name`}
          placeholder={`${label} name`}
          value={name}
          tabIndex={tabIndex}
          onChange={text => send("updateRecordLine", key, "name", text)}
        />
      </div>
    );
  }
  return (
    <div className="record-line-head">
      <code>{sku || "No SKU"}</code>
      <span className="caption record-line-name" title={name}>
        {name}
        {isNew && " · new"}
      </span>
      {stock && (
        <span className={classes("caption", stock.out && "warning")} title={stock.help}>
          {stock.label}
        </span>
      )}
    </div>
  );
}

function LineTools({ line, sellsItem, tabIndex }: PartProps & { readonly sellsItem: boolean }) {
  const { key, number, section, itemID, first, last } = line;
  const what = section ? `the ${section === "header" ? "section header" : "subtotal"}` : `line ${number}`;
  const move = (offset: -1 | 1) => send("moveRecordLine", key, offset);
  return (
    <div className="record-tools">
      {sellsItem && <QuickLookButton itemID={itemID} canOpen={false} tabIndex={tabIndex} />}
      {sellsItem && !section && (
        <Button
          kind="plain"
          small
          title="Choose another item from the catalog"
          tabIndex={tabIndex}
          onClick={() => send("openRecordPicker", key)}
        >
          Change item…
        </Button>
      )}
      {sellsItem && (
        <>
          <IconButton
            symbol="chevron.up"
            size={14}
            title={`Move ${what} up`}
            locked={first}
            tabIndex={tabIndex}
            onClick={() => move(-1)}
          />
          <IconButton
            symbol="chevron.down"
            size={14}
            title={`Move ${what} down`}
            locked={last}
            tabIndex={tabIndex}
            onClick={() => move(1)}
          />
        </>
      )}
      <IconButton
        symbol="trash"
        size={14}
        title={`Remove ${what}`}
        locked={!sellsItem && first && last}
        tabIndex={tabIndex}
        onClick={() => send("removeRecordLine", key)}
      />
    </div>
  );
}

/** As high as its text, which may have line breaks. */
function LineText({ line: { key, description }, tabIndex }: PartProps) {
  return (
    <TextArea
      label="Description"
      rows={1}
      value={description}
      tabIndex={tabIndex}
      onChange={text => send("updateRecordLine", key, "description", text)}
    />
  );
}

interface FigureProps extends PartProps {
  readonly field: "quantity" | "rate";
  readonly label: string;
}

/** The column says what it is. The unit stands in the field, fainter than the number. */
function LineFigure({ line, field, label, tabIndex }: FigureProps) {
  const unit = field === "quantity" && line.unit;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the text field is its control
    <label>
      {unit && <small className="caption">{unit}</small>}
      <TextField
        class="field figure"
        label={unit ? `${label} (${unit})` : label}
        value={line[field]}
        tabIndex={tabIndex}
        onChange={text => send("updateRecordLine", line.key, field, text)}
      />
    </label>
  );
}
