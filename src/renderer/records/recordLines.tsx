import { type KeyboardEvent, useRef } from "react";
import type { RecordFields } from "../../core/records/documents/recordEditView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ToldChange } from "../controls/toldChange";
import { send } from "../panel/send";
import { moveBetweenLines } from "../quote/currentLine";
import { FigureColumns } from "./editorFields";
import { ItemPicker } from "./itemPicker";
import { useLineFocus } from "./lineFocus";
import { RecordLine } from "./recordLine";

const SECTIONS = [
  {
    category: "header",
    label: "Add section",
    title: "Add a section header, then move it above the lines it heads",
  },
  { category: "subtotal", label: "Add subtotal", title: "Add a subtotal of the lines above it" },
] as const;

interface LinesProps {
  readonly record: RecordFields;
  readonly addDisabled: boolean;
}

export function RecordLines({ record, addDisabled }: LinesProps) {
  const { lines, linesNews, newSubtotal, itemLines, picker } = record;
  const section = useRef<HTMLElement>(null);
  useLineFocus(record, section);
  return (
    <section ref={section} className="detail-section">
      <header>
        <h3 className="section-label">Lines</h3>
        {lines.length > 0 && <FigureColumns names={itemLines ? ["Quantity", "Rate", "Amount"] : ["Amount"]} />}
      </header>
      {lines.length === 0 && <p className="caption">No lines. Add at least one.</p>}
      <ul className="record-lines lines-between" onKeyDown={moveUnlessWriting}>
        {lines.map(line => (
          <RecordLine
            key={line.key}
            line={line}
            sellsItem={itemLines}
            picker={picker?.target === line.key ? picker : null}
          />
        ))}
      </ul>
      <p hidden data-news>
        {linesNews}
      </p>
      {newSubtotal !== null && <ToldChange text={newSubtotal} />}
      {picker?.target === "new" ? (
        <ItemPicker picker={picker} />
      ) : (
        <AddButtons itemLines={itemLines} disabled={addDisabled} />
      )}
    </section>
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
      {SECTIONS.map(({ category, label, title }) => (
        <Button
          key={category}
          small
          kind="plain"
          title={title}
          disabled={disabled}
          onClick={() => send("addRecordSection", category)}
        >
          <Icon name="text.badge.plus" size={14} /> {label}
        </Button>
      ))}
    </div>
  );
}

/** Moves between lines with the arrow keys. In text areas and in the item search, the keys keep their usual effect. */
function moveUnlessWriting(event: KeyboardEvent<HTMLElement>): void {
  if (event.target instanceof HTMLElement && !event.target.closest("textarea, search")) moveBetweenLines(event);
}
