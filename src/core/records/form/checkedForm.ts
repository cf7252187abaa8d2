/*
 * Turns the texts typed into a form into values to save, together with the problems found and
 * whether anything differs from the record as it was read. The record as read goes through the
 * same conversion as the typed form, so that the comparison is between values and not between
 * notations. One line or charge that can't be converted makes the whole input null. The problems
 * then come from the typed texts, because there are no values to examine.
 */
import { onceForEach } from "../../values/once";
import { trim } from "../../values/text";
import { type RecordInput, sameRecordInput } from "../documents/recordInput";
import { recordInputProblems } from "../documents/recordProblems";
import type { RecordView } from "../documents/recordView";
import { RecordKind } from "../recordKind";
import { RecordForm } from "./recordForm";
import { RecordFormLine } from "./recordFormLine";
import { TypedCharges } from "./typedCharges";

interface CheckedForm {
  /** Values to save. Null while a number is invalid. */
  readonly input: RecordInput | null;
  readonly problems: readonly string[];
  /** False if only the notation differs, such as 250 and 250.00. */
  readonly hasChanges: boolean;
}

export const checkedForm = onceForEach((form: RecordForm): CheckedForm => {
  const input = typedInput(form);
  // Null if the record itself can't be converted. The form then counts as changed, as it does
  // while its own input is null.
  const before = inputAsRead(form.read).input;
  return {
    input,
    problems: input ? recordInputProblems(input) : typingProblems(form),
    hasChanges: !input || !before || !sameRecordInput(input, before),
  };
});

/**
 * The precision of 0 has no effect here, because only changed rates are rounded and this form has
 * no changes.
 */
const inputAsRead = onceForEach((read: RecordView) => ({ input: typedInput(RecordForm.of(read, 0)) }));

function typingProblems(form: RecordForm): readonly string[] {
  const ofLines = form.lines.flatMap((line, place) =>
    RecordFormLine.problems(line, form).map(problem => `Line ${place + 1}: ${problem}`),
  );
  return form.charges ? [...ofLines, ...TypedCharges.problems(form.charges)] : ofLines;
}

function typedInput(form: RecordForm): RecordInput | null {
  const { read, reference, notes, terms, billing, shipping } = form;
  const lines = form.lines.map(line => RecordFormLine.input(line, form));
  // Null if the form has no charges, but also if one of them can't be read. The check below tells
  // the two apart by looking at `form.charges`.
  const charges = form.charges && read.charges && TypedCharges.value(form.charges, read.charges);
  if (!lines.every(line => line !== null) || (form.charges && !charges)) return null;
  return {
    read,
    reference,
    notes,
    terms,
    billing,
    shipping,
    lines,
    charges,
    date: typedDate(form),
    dueDate: RecordKind.hasDueDate(read.kind) ? form.dueDate : "",
    salespersonID: newSalesperson(form),
    confirmedSubtotal: null,
    clearsAdjustmentDescription:
      charges !== null && trim(charges.adjustmentDescription) === "" && read.charges?.adjustmentDescription !== "",
  };
}

/** Date to save. Null if the record had none and the user typed none. */
function typedDate({ read, date }: RecordForm): string | null {
  // Clearing a date that the record had gives an empty text and not null, so that the removal
  // reaches the input.
  return read.date !== "" || trim(date) !== "" ? date : null;
}

/** ID of a newly chosen salesperson. Null if the record keeps its current one. */
function newSalesperson({ read, salespersonID }: RecordForm): string | null {
  // Clearing the choice also differs from the current ID, but still ends up as null below. Over a
  // current "71", choosing "72" gives "72", and choosing nobody gives null.
  const isNew = RecordKind.editsSalesperson(read.kind) && salespersonID !== (read.salesperson?.id ?? "");
  return isNew ? salespersonID || null : null;
}
