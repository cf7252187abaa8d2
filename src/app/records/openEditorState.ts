import type { EditorState } from "../../core/records/editorsView";
import type { AppModel } from "../appModel";
import { customerEditState } from "./customerEditState";
import { recordEditState } from "./recordEditState";

/** Null while no editor is open. */
export function openEditorState(app: AppModel): EditorState | null {
  return recordEditState(app) ?? customerEditState(app, app.editors.customer);
}
