import type { EditOffer } from "../../core/records/editorView";
import type { AppModel } from "../appModel";

/** The selected record's Edit button. `place` is where a change is saved. */
export function editOffer({ editors, quote, connection }: AppModel, what: string, place: string): EditOffer {
  return {
    title: connection.isDemo ? `Edit this demo ${what} on this computer · Ctrl+E` : `Edit in ${place} · Ctrl+E`,
    disabled: quote.isPresented || editors.open !== null,
  };
}
