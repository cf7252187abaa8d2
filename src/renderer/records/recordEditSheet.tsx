import type { ComponentProps } from "react";
import type { RecordEditState, RecordFields, SalespersonField } from "../../core/records/documents/recordEditView";
import { Dropdown } from "../controls/controls";
import { send } from "../panel/send";
import { AddressGroup } from "./addressGroup";
import { EditorField, EditorText, Labelled } from "./editorFields";
import { EditorSheet } from "./editorSheet";
import { QuoteDeal } from "./quoteDeal";
import { RecordCharges } from "./recordCharges";
import { RecordLines } from "./recordLines";
import { RecordStatusBadge } from "./recordStatusBadge";

const DATE = "YYYY-MM-DD";

/** Editor for a quote, sales order, invoice, retainer invoice or credit note. */
export function RecordEditSheet({ editor }: { readonly editor: RecordEditState }) {
  const { status, deal, record } = editor;
  return (
    <EditorSheet
      editor={editor}
      isLong
      badge={status && <RecordStatusBadge {...status} />}
      above={deal && <QuoteDeal deal={deal} />}
      remarks={<Remarks editor={editor} />}
      onEscape={record?.picker ? () => send("closeRecordPicker") : undefined}
    >
      {record && <Fields record={record} addDisabled={editor.locked} />}
    </EditorSheet>
  );
}

function Remarks({ editor: { deal, record } }: { readonly editor: RecordEditState }) {
  return (
    <>
      {deal?.message && (
        <p className="warning selectable" data-news="problem">
          {deal.message}
        </p>
      )}
      {record?.salesperson?.note && (
        <p className="caption" data-news={record.salesperson.isProblem ? "problem" : undefined}>
          {record.salesperson.note}
        </p>
      )}
    </>
  );
}

function Fields({ record, addDisabled }: { readonly record: RecordFields; readonly addDisabled: boolean }) {
  const { salesperson, charges, shipping, suggestsAddresses: suggests } = record;
  return (
    <>
      <div className="editor-row record-head">
        <RecordText field="reference" label="Reference" value={record.reference} />
        <RecordText field="date" label={record.dateLabel} value={record.date} placeholder={DATE} />
        {record.dueDateLabel && (
          <RecordText field="dueDate" label={record.dueDateLabel} value={record.dueDate} placeholder={DATE} />
        )}
        {salesperson && <Salesperson {...salesperson} />}
      </div>
      <RecordLines record={record} addDisabled={addDisabled} />
      {charges && <RecordCharges charges={charges} />}
      <div className="record-totals">
        {record.chargesBlocked && <p className="caption">{record.chargesBlocked}</p>}
        <p className="caption selectable">{record.totals}</p>
        <p className="caption selectable">
          {record.fixed.map(({ label, value }) => (
            <span key={label}>
              {label} <b>{value}</b>
            </span>
          ))}
        </p>
        <p className="caption">{record.fixedNote}</p>
      </div>
      <div className="editor-row">
        <EditorText
          label="Customer notes"
          value={record.notes}
          onChange={text => send("updateRecordEdit", "notes", text)}
        />
        <EditorText
          label="Terms & conditions"
          value={record.terms}
          onChange={text => send("updateRecordEdit", "terms", text)}
        />
      </div>
      <div className="editor-row">
        <Address part="billing" title="Billing address" address={record.billing} suggests={suggests} />
        {shipping && <Address part="shipping" title="Shipping address" address={shipping} suggests={suggests} />}
      </div>
    </>
  );
}

interface RecordTextProps {
  readonly field: string;
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
}

function RecordText({ field, ...props }: RecordTextProps) {
  return <EditorField {...props} onChange={text => send("updateRecordEdit", field, text)} />;
}

type AddressProps = Pick<ComponentProps<typeof AddressGroup>, "part" | "title" | "address" | "suggests">;

function Address(address: AddressProps) {
  return (
    <AddressGroup {...address} onType={(field, text) => send("updateRecordEdit", field, text)}>
      <h3 className="section-label">{address.title}</h3>
    </AddressGroup>
  );
}

/** Field for the salesperson. Read-only for retainer invoices and credit notes. */
function Salesperson({ editable, value, options, disabled }: SalespersonField) {
  if (!editable) {
    return (
      <div className="editor-field">
        <span className="caption one-line">Salesperson</span>
        <p className="selectable record-salesperson">{options[0]?.name}</p>
      </div>
    );
  }
  return (
    <Labelled label="Salesperson">
      <Dropdown
        title="Salesperson"
        showsTitle={false}
        value={value}
        options={options.map(({ id, name }) => ({ value: id, title: name }))}
        disabled={disabled}
        onChange={id => send("updateRecordEdit", "salespersonID", id)}
      />
    </Labelled>
  );
}
