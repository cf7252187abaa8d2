import { memo } from "react";
import type { RecordLineRow, RecordPicker } from "../../core/records/documents/recordEditView";
import { deepEqual } from "../../core/values/equal";
import { Amount, Button, classes, IconButton } from "../controls/controls";
import { TextArea, TextField } from "../controls/fields";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { lineItemMenu, QuickLookButton } from "../quickLook/lineItem";
import { ItemPicker } from "./itemPicker";

interface LineProps {
  readonly line: RecordLineRow;
  readonly sellsItem: boolean;
  /** Item search for this line. Null while closed. */
  readonly picker: RecordPicker | null;
}

export const RecordLine = memo(function RecordLine({ line, sellsItem, picker }: LineProps) {
  const { key, title, section, itemID } = line;
  return (
    <li
      data-key={key}
      className={classes("record-line figure-row", section !== null && "of-section")}
      aria-label={line.spoken}
      {...lineItemMenu(itemID, false)}
    >
      <Whose name={title}>
        <LineHead line={line} sellsItem={sellsItem} />
        {!section && (
          <div className="record-figures">
            {sellsItem && <LineFigure line={line} field="quantity" label="Quantity" />}
            <LineFigure line={line} field="rate" label={sellsItem ? "Rate" : "Amount"} />
            {sellsItem && (
              <p className="figure one-line" title="Line amount">
                <Amount text={line.amount} />
              </p>
            )}
          </div>
        )}
        <LineText line={line} />
        <LineTools line={line} sellsItem={sellsItem} />
      </Whose>
      {picker && <ItemPicker picker={picker} />}
    </li>
  );
}, deepEqual);

interface PartProps {
  readonly line: RecordLineRow;
}

function LineHead({ line, sellsItem }: PartProps & { readonly sellsItem: boolean }) {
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
          onChange={text => send("updateRecordLine", key, "name", text)}
        />
      </div>
    );
  }
  return (
    <div className="record-line-head">
      <code>{sku || "No SKU"}</code>
      <span className="caption one-line" title={name}>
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

function LineTools({ line, sellsItem }: PartProps & { readonly sellsItem: boolean }) {
  const { key, number, section, sku, name, itemID, first, last, unit } = line;
  const what = section ? `the ${section === "header" ? "section header" : section}` : `line ${number}`;
  const move = (offset: -1 | 1) => send("moveRecordLine", key, offset);
  return (
    <div className="record-tools">
      {unit && (
        <span className="caption figure" aria-hidden>
          {unit}
        </span>
      )}
      {sellsItem && <QuickLookButton itemID={itemID} canOpen={false} />}
      {sellsItem && !section && (
        <Button
          kind="plain"
          small
          title="Choose another item from the catalog"
          onClick={() => send("openRecordPicker", key)}
        >
          Change item…
        </Button>
      )}
      <Whose name={sku || name}>
        {sellsItem && (
          <>
            <IconButton
              symbol="chevron.up"
              size={14}
              title={`Move ${what} up`}
              locked={first}
              onClick={() => move(-1)}
            />
            <IconButton
              symbol="chevron.down"
              size={14}
              title={`Move ${what} down`}
              locked={last}
              onClick={() => move(1)}
            />
          </>
        )}
        <IconButton
          symbol="trash"
          size={14}
          title={`Remove ${what}`}
          locked={!sellsItem && first && last}
          onClick={() => send("removeRecordLine", key)}
        />
      </Whose>
    </div>
  );
}

/** Field for the line's description. Grows with its text, which may have line breaks. */
function LineText({ line: { key, description } }: PartProps) {
  return (
    <TextArea
      label="Description"
      rows={1}
      value={description}
      onChange={text => send("updateRecordLine", key, "description", text)}
    />
  );
}

interface FigureProps extends PartProps {
  readonly field: "quantity" | "rate";
  readonly label: string;
}

/** Field without a visible label, because the column heading names it. */
function LineFigure({ line, field, label }: FigureProps) {
  return (
    <TextField
      isFigure
      label={field === "quantity" && line.unit ? `${label} (${line.unit})` : label}
      value={line[field]}
      onChange={text => send("updateRecordLine", line.key, field, text)}
    />
  );
}
