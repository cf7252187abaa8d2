/*
 * Loads and saves items by giving the shared inventory requests the item's IDs, its kind and a
 * parser, which `asked` puts together. A save is validated first, and then sends the version that
 * was loaded with the item.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { TessanError } from "../../values/errors";
import { readFromInventory, saveToInventory } from "../inventoryRequests";
import { type ItemInput, itemInputJSON, itemInputProblems } from "./itemInput";
import { type CatalogItemKind, type ItemEditView, itemView } from "./itemView";

export function itemForEditing(
  client: PlandrelClient,
  organizationID: string,
  id: string,
  kind: CatalogItemKind,
  signal?: AbortSignal,
): Promise<ItemEditView> {
  return readFromInventory(client, asked(organizationID, id, kind), signal);
}

/** Saves changes without retrying, and returns the item as saved. */
export async function saveItem(
  client: PlandrelClient,
  organizationID: string,
  read: ItemEditView,
  input: ItemInput,
): Promise<ItemEditView> {
  const [problem] = itemInputProblems(input, read);
  if (problem) throw TessanError.message(problem);
  return saveToInventory(client, asked(organizationID, read.id, read.kind), read.version, itemInputJSON(input, read));
}

function asked(organizationId: string, id: string, kind: CatalogItemKind) {
  const view = (json: unknown) => {
    const item = itemView(json);
    // An answer about another item or another kind counts as unreadable, so a load fails as
    // "unavailable" and a save as "uncertain".
    return item?.id === id && item.kind === kind ? item : null;
  };
  return { what: "item", ids: { organizationId, id, kind }, view } as const;
}
