import type { EditOffer } from "../../core/records/editorView";
import type { AppModel } from "../appModel";

/** State of the Edit button of the selected record. `place` is where changes are saved, such as "Zoho Books". */
export function editOffer({ editors, quote, connection }: AppModel, what: string, place: string): EditOffer {
  return {
    title: connection.isDemo ? `Edit this demo ${what} on this computer · Ctrl+E` : `Edit in ${place} · Ctrl+E`,
    disabled: quote.isPresented || editors.open !== null,
  };
}
