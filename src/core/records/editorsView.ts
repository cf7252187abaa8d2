import type { CustomerEditIntents, CustomerEditState } from "./customers/customerEditView";
import type { EditorIntents } from "./editorView";
import type { RecordEditIntents, RecordEditState } from "./recordEditView";

/** The sheet of whichever editor is open. */
export type EditorState = RecordEditState | CustomerEditState;

export interface EditorsIntents extends EditorIntents, RecordEditIntents, CustomerEditIntents {}
