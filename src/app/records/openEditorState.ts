/*
 * Finds the state to show by asking each kind of editor in turn and taking the first answer that
 * isn't null. An editor without a target answers null, which passes the question on.
 */
import type { EditorState } from "../../core/records/editorsView";
import type { AppModel } from "../appModel";
import { customerEditState } from "./customers/customerEditState";
import { recordEditState } from "./documents/recordEditState";
import { itemEditState } from "./items/itemEditState";
import { packageEditState } from "./packages/packageEditState";
import { paymentEditState } from "./payments/paymentEditState";
import { salesReturnEditState } from "./salesReturns/salesReturnEditState";

/** What the open editor shows. Null while no editor is open. */
export function openEditorState(app: AppModel): EditorState | null {
  // Editors that the user has left aren't in `current`, so they don't show here. `package` is
  // reserved in strict mode and needs another variable name.
  const { customer, payment, salesReturn, item, package: packed } = app.editors.current;
  return (
    recordEditState(app) ??
    customerEditState(app, customer) ??
    paymentEditState(app, payment) ??
    salesReturnEditState(app, salesReturn) ??
    itemEditState(app, item) ??
    packageEditState(app, packed)
  );
}
