/*
 * Turns the model of the open record editor into the plain values that its sheet shows.
 * `recordEditState` starts from the general editor frame and adds the deal, the status and, once a
 * form exists, the fields. `recordFields` then gathers what its helpers work out for the lines,
 * the item picker, the charges and the totals. What the user typed comes from the form itself,
 * while the amounts and facts as last read come from `form.read`. Nothing is stored between calls,
 * so the result describes the model only at the moment of the call.
 */
import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { lineStockState } from "../../../core/catalog/lineStock";
import { recordAmountChanges } from "../../../core/records/documents/amountChanges";
import type {
  ChargeFields,
  RecordEditState,
  RecordFields,
  RecordLineRow,
  RecordPicker,
  SalespersonField,
} from "../../../core/records/documents/recordEditView";
import { recordStatusLabel, recordStatusTone } from "../../../core/records/documents/recordStatus";
import type { RecordView } from "../../../core/records/documents/recordView";
import { checkedForm } from "../../../core/records/form/checkedForm";
import { lineTitle } from "../../../core/records/form/linesNews";
import { type RecordForm, whyRatesDiffer } from "../../../core/records/form/recordForm";
import { RecordFormLine } from "../../../core/records/form/recordFormLine";
import { RecordKind } from "../../../core/records/recordKind";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { clock } from "../../http/runtime";
import { quoteDealViewState } from "../deals/quoteDealState";
import { changedAmounts, editorFrame } from "../editorState";
import { balanceWord, type RecordEditModel } from "./recordEditModel";

/** Empty values for section and subtotal lines, which have no item. */
const NO_FIGURES = { sku: "", quantity: "", rate: "", unit: "" };

/**
 * Null means that no record is being edited. A target without a form is a state of its own: the
 * heading and title then come from the target's document, while `status` and `record` stay empty.
 */
export function recordEditState(app: AppModel): RecordEditState | null {
  const editor = app.editors.current.record;
  const { target, form, confirmation } = editor;
  if (!target) return null;
  const { kind, document } = target;
  const what = RecordKind.singular(kind);
  // Uses `||`, so an empty number falls through as well as a missing one. A record with ID 12 and
  // no number anywhere is titled with its kind and "ID 12".
  const number = form?.read.number || document.number || `${RecordKind.title(kind)} ID ${document.id}`;
  const isMoney = RecordKind.isMoney(kind);
  // The customer falls back with `??`, unlike the number: an empty name in the form's record is
  // kept, and the document's name serves only while there is no form.
  const frame = editorFrame(editor, {
    heading: `Edit ${what}`,
    title: joinPresent([number, form?.read.customerName ?? document.customer], " · "),
    caption: `Fictional demo ${what}. Changes stay in Tessan on this device; nothing is sent to Zoho Books.`,
    note: `Saved in Zoho Books for your Books organization by the Plandrel. Tessan never sends, approves or emails the ${what}.`,
    saveTitle: isMoney
      ? "Review the amounts, then save in Zoho Books · Ctrl+Enter"
      : "Save in Zoho Books through the Plandrel · Ctrl+Enter",
    confirmation: confirmation && {
      amounts: changedAmounts(confirmation.changes, form?.read.currency ?? "", "Subtotal before tax"),
      warning: null,
      note: "Zoho Books works out tax and the total when it saves. Nothing is saved until you confirm.",
      confirmLabel: "Confirm amounts and save",
      confirmTitle: "Save these amounts in Zoho Books · Ctrl+Enter",
    },
  });
  // Text about outdated requests is appended to an existing result, which then counts as partial
  // whatever the frame said. Without a result, it isn't shown here.
  const { outdatedRequests: outdated } = editor;
  // `result` has to come after the spread of `frame`, or the frame's own result would replace the
  // extended one.
  return {
    editor: "record",
    ...frame,
    result: frame.result && outdated ? { text: `${frame.result.text} ${outdated}`, isPartial: true } : frame.result,
    deal: quoteDealViewState(editor.deal),
    status: form && { label: recordStatusLabel(form.read.status), tone: recordStatusTone(form.read.status) },
    record: form && recordFields(app, form),
  };
}

function recordFields(app: AppModel, form: RecordForm): RecordFields {
  const editor = app.editors.current.record;
  // `read` is the record as last read. The other values are the form's and may hold changes that
  // aren't saved.
  const { read, reference, date, dueDate, notes, terms, billing, shipping } = form;
  const { kind } = read;
  const itemLines = RecordKind.linesHaveItems(kind);
  // The new subtotal is left out while a confirmation is open, because that lists the changed
  // amounts itself. A reason for blocked charges is passed on only if the form has no charges to
  // edit. Fixed facts with an empty value are dropped, so no label stands alone.
  return {
    reference,
    date,
    dueDate,
    notes,
    terms,
    billing,
    itemLines,
    dateLabel: `${RecordKind.title(kind)} date`,
    dueDateLabel: RecordKind.dueDateLabel(kind),
    shipping: RecordKind.hasShipping(kind) ? shipping : null,
    suggestsAddresses: kind === "quote" || kind === "salesOrder",
    salesperson: salespersonField(editor, form),
    lines: form.lines.map((line, place) => lineRow(app.catalog, form, line, place)),
    linesNews: editor.linesNews,
    newSubtotal: editor.confirmation ? null : newSubtotal(form),
    picker: picker(app, form),
    charges: chargeFields(form),
    chargesBlocked: form.charges ? null : (read.charges?.blocked ?? null),
    totals: totals(read, editor.hasChanges),
    fixed: [
      { label: "Customer", value: read.customerName },
      { label: "Tax", value: read.taxName },
      { label: "Location", value: read.locationName },
      { label: "Price list", value: read.priceListName },
    ].filter(({ value }) => value !== ""),
    fixedNote: `Tax, location, price list, line discounts, customer and currency stay as they are. New lines take this ${RecordKind.singular(kind)}'s tax${itemLines ? " and location" : ""}.`,
  };
}

function newSubtotal(form: RecordForm): string {
  const { input } = checkedForm(form);
  // A form that yields no input, such as one with an entry that can't be used, gives no subtotal.
  // The sentence is then left out instead of showing an amount for only some of the lines.
  const subtotal = input && recordAmountChanges(input)?.newTotal;
  return subtotal ? `Subtotal before tax ${Format.price(subtotal, form.read.currency)}.` : "";
}

/**
 * Field for choosing the salesperson. If the organization's salespeople can't be read, offers only the record's current
 * one.
 */
function salespersonField(editor: RecordEditModel, { read, salespersonID }: RecordForm): SalespersonField | null {
  const { salesperson: own, kind } = read;
  // Kinds whose salesperson can't be edited show the current one as the only option of a disabled
  // field, or no field if there is none.
  if (!RecordKind.editsSalesperson(kind)) {
    return own && { editable: false, value: own.id, options: [own], disabled: true, note: null, isProblem: false };
  }
  const { all, choices, warning, message } = editor.salespeople;
  // A warning about an earlier choice takes precedence over the reason why the list couldn't be
  // read. The note about reading appears only if there is neither.
  const problem = warning ?? message;
  // "None" is offered only if the record has no salesperson yet, so one that is set can be
  // replaced but not removed. The field is disabled while there is neither a list nor a current
  // salesperson, as "None" would be the only choice.
  return {
    editable: true,
    value: salespersonID,
    options: [...(own ? [] : [{ id: "", name: "None" }]), ...choices],
    disabled: !all && !own,
    note: problem ?? (all ? null : "Reading the salespeople…"),
    isProblem: problem !== null,
  };
}

/**
 * State of a line in the record editor. Sets each field separately, because object spreads were too slow in long
 * records.
 */
function lineRow(
  catalog: AppModel["catalog"],
  form: RecordForm,
  line: RecordForm["lines"][number],
  place: number,
): RecordLineRow {
  const { key, category: section, name, description, read } = line;
  // Takes all four figures from one source, so a section can't show a leftover quantity or rate.
  const { sku, quantity, rate, unit } = section ? NO_FIGURES : line;
  const itemID = line.itemID ?? "";
  const showsStock = !section && RecordKind.hasCharges(form.read.kind);
  const title = lineTitle(line, place);
  const amount = section ? "" : lineAmount(line, form);
  // The line's item ID is used for the stock only while the SKU is the one that was read. After
  // another SKU is entered, and on new lines, the stock is looked up by SKU alone. The spoken text
  // leaves out name, quantity and unit if there is no SKU. `place` counts from 0: place 0 is
  // number 1, and in a record of one line it is both first and last.
  return {
    key,
    number: place + 1,
    title,
    spoken: section ? title : `${title}${sku && `, ${name}, ${quantity} ${unit}`}, ${amount}`,
    section,
    name,
    description,
    sku,
    quantity,
    rate,
    unit,
    isNew: read === null,
    itemID: catalog.lineItemFor(itemID, sku)?.id ?? null,
    stock: showsStock
      ? lineStockState(catalog.lineStock(sku === read?.sku ? itemID : "", sku), unit, clock.now())
      : null,
    amount,
    first: place === 0,
    last: place === form.lines.length - 1,
  };
}

function lineAmount(line: RecordFormLine, form: RecordForm): string {
  const amount = RecordFormLine.amount(line, form);
  // "unknown" must be handled before formatting, since it is a word and not an amount.
  return amount === "unknown" ? "By Books" : Format.price(amount, form.read.currency);
}

function picker(app: AppModel, form: RecordForm): RecordPicker | null {
  const { lines } = form;
  const { editors, connection } = app;
  const { record: editor } = editors.current;
  if (!editor.picker) return null;
  const { target, query } = editor.picker;
  const results = editor.pickerResults.map(item => pickerRow(item, connection.currency));
  // A target that matches no line gives -1. `lines[-1]` is undefined, so the label speaks of a new
  // line.
  const place = lines.findIndex(({ key }) => key === target);
  const [first] = results;
  // With results, `empty` is null and `note` may explain differing rates. Without results, it is
  // the other way round. The summary in `first` also needs a query, so opening the picker
  // announces nothing.
  return {
    target,
    query,
    results,
    label: `Choose an item for ${lines[place] ? lineTitle(lines[place], place) : "a new line"}`,
    first: first && query !== "" ? `${Format.counted(results.length, "item")}, first ${first.sku}, ${first.rate}.` : "",
    empty: first ? null : whyNoItem(app),
    note: first ? whyRatesDiffer(form, connection.currency) : null,
  };
}

function whyNoItem({ catalog, catalogSync }: AppModel): string {
  // The order matters: once there is a catalog, an empty result is due to the search, even if a
  // sync is running.
  if (catalog.hasCatalog) return "No matching items in Tessan's catalog.";
  const isComing = catalogSync.isLoading || catalogSync.isSyncing;
  return isComing ? "Loading your catalog…" : "Sync the catalog in Items to choose items.";
}

/** Search result for an item. Its rate is in the catalog's currency, which may differ from that of the edited record. */
function pickerRow({ id, sku, name, rate }: InventoryItem, currency: string) {
  return { id, sku, name, rate: Format.rate(rate, currency) };
}

function chargeFields({ charges, read }: RecordForm): ChargeFields | null {
  if (!charges) return null;
  // Has three states. Null means that the record doesn't say, and gives no note, while false is an
  // answer and gives "after". A plain truth test would mix up the two.
  const isBeforeTax = read.charges?.discountBeforeTax ?? null;
  return {
    ...charges,
    amountLabel: read.currency || "Amount",
    beforeTaxNote: isBeforeTax === null ? null : `Books applies the discount ${isBeforeTax ? "before" : "after"} tax.`,
  };
}

function totals({ kind, status, currency, subtotal, total, balance }: RecordView, hasChanges: boolean): string {
  // Zoho leaves a balance on void records, although nothing is owed.
  const left = status.toLowerCase() !== "void" && balance && `${balanceWord(kind)} ${Format.price(balance, currency)}`;
  // `left` may be false or an empty balance here, and either becomes an empty text, so that the
  // list holds only strings.
  const amounts = [
    `subtotal ${Format.price(subtotal, currency)}`,
    `total ${Format.price(total, currency)}`,
    left || "",
  ];
  const now = joinPresent(amounts, " · ");
  // The amounts are those of the record as read, not of the form. With unsaved changes they are
  // therefore labeled as the amounts before them.
  return hasChanges ? `Before changes: ${now}. Zoho Books works out the new total when it saves.` : `Now: ${now}.`;
}
