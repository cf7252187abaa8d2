import type { EditOffer } from "../../core/records/editorView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

/** Opens the editor of the selected record. */
export function EditButton({ offer: { title, disabled } }: { readonly offer: EditOffer }) {
  return (
    <Button title={title} locked={disabled} onClick={() => send("editSelected")}>
      <Icon name="pencil" /> Edit…
    </Button>
  );
}
