/*
 * Joins the edit views of records, customers, payments, sales returns, items and packages into one
 * pair of types: a state that belongs to one of them at a time, and intents that include those of
 * all of them.
 */
import type { CustomerEditIntents, CustomerEditState } from "./customers/customerEditView";
import type { RecordEditIntents, RecordEditState } from "./documents/recordEditView";
import type { EditorIntents } from "./editorView";
import type { ItemEditIntents, ItemEditState } from "./items/itemEditView";
import type { PackageEditIntents, PackageEditState } from "./packages/packageEditView";
import type { PaymentEditIntents, PaymentEditState } from "./payments/paymentEditView";
import type { SalesReturnEditIntents, SalesReturnEditState } from "./salesReturns/salesReturnEditView";

/**
 * Only members that all six states share can be read before the state is narrowed to one editor.
 */
export type EditorState =
  RecordEditState | CustomerEditState | PaymentEditState | SalesReturnEditState | ItemEditState | PackageEditState;

export interface EditorsIntents
  extends EditorIntents,
    RecordEditIntents,
    CustomerEditIntents,
    PaymentEditIntents,
    SalesReturnEditIntents,
    ItemEditIntents,
    PackageEditIntents {}
