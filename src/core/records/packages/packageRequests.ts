/*
 * Loads a package for editing and saves changes to it through the shared inventory requests. Both
 * functions describe the package with `asked`, so a loaded and a saved answer are read by the same
 * rules.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { TessanError } from "../../values/errors";
import { readFromInventory, saveToInventory } from "../inventoryRequests";
import { type PackageInput, packageInputJSON, packageInputProblems } from "./packageInput";
import { type PackageEditView, packageView } from "./packageView";

export function packageForEditing(
  client: PlandrelClient,
  organizationID: string,
  id: string,
  signal?: AbortSignal,
): Promise<PackageEditView> {
  return readFromInventory(client, asked(organizationID, id), signal);
}

/** Saves changes without retrying, and returns the package as saved. */
export async function savePackage(
  client: PlandrelClient,
  organizationID: string,
  read: PackageEditView,
  input: PackageInput,
): Promise<PackageEditView> {
  // Only the first problem is thrown, before a request is made.
  const [problem] = packageInputProblems(input, read);
  if (problem) throw TessanError.message(problem);
  // The version comes from the view that the user edited, not from a newer reading.
  return saveToInventory(client, asked(organizationID, read.id), read.version, packageInputJSON(input, read));
}

function asked(organizationId: string, id: string) {
  const view = (json: unknown) => {
    const found = packageView(json);
    // An answer about another package is treated like an unreadable one.
    return found?.id === id ? found : null;
  };
  return { what: "package", ids: { organizationId, id }, view } as const;
}
