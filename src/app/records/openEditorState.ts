import type { EditorState } from "../../core/records/editorsView";
import type { AppModel } from "../appModel";
import { customerEditState } from "./customerEditState";
import { recordEditState } from "./recordEditState";
import { salesReturnEditState } from "./salesReturnEditState";

/** Null while no editor is open. */
export function openEditorState(app: AppModel): EditorState | null {
  const { customer, salesReturn } = app.editors;
  return recordEditState(app) ?? customerEditState(app, customer) ?? salesReturnEditState(app, salesReturn);
}
