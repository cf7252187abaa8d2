import type { EditorState } from "../../core/records/editorsView";
import type { AppModel } from "../appModel";
import { customerEditState } from "./customerEditState";
import { itemEditState } from "./itemEditState";
import { packageEditState } from "./packageEditState";
import { paymentEditState } from "./paymentEditState";
import { recordEditState } from "./recordEditState";
import { salesReturnEditState } from "./salesReturnEditState";

/** Null while no editor is open. */
export function openEditorState(app: AppModel): EditorState | null {
  const { customer, payment, salesReturn, item, package: packed } = app.editors;
  return (
    recordEditState(app) ??
    customerEditState(app, customer) ??
    paymentEditState(app, payment) ??
    salesReturnEditState(app, salesReturn) ??
    itemEditState(app, item) ??
    packageEditState(app, packed)
  );
}
