import type { EditOffer } from "../../core/records/editorView";
import { Action } from "../panel/detail";
import { send } from "../panel/send";

export function EditButton({ offer: { title, disabled } }: { readonly offer: EditOffer }) {
  return <Action symbol="pencil" text="Edit…" title={title} locked={disabled} onClick={() => send("editSelected")} />;
}
