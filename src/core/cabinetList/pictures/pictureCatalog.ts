import type { InventoryItem } from "../../catalog/inventoryItem";
import { forEachInSteps, type Steps, sortedInSteps } from "../../http/steps";
import { singleSpaced } from "../../language/patterns";
import { listCatalogOf, preparingListCatalog } from "../catalog/listCatalog";

const INTRODUCTION = `# Catalog SKUs
Quorvel's SKUs without their product line, only to help read unclear handwriting:`;

/** Creates a text with all SKUs. The AI gets it together with a picture, to help it read unclear handwriting. */
export function* listPictureCatalog(items: readonly InventoryItem[]): Steps<string> {
  yield* preparingListCatalog(items); // Also needed next, to match the lines that the AI reads.
  const cores = new Set<string>();
  yield* forEachInSteps(listCatalogOf(items).groups, ({ core }) => cores.add(singleSpaced(core)));
  cores.delete("");
  const sorted = yield* sortedInSteps([...cores], (left, right) => (left < right ? -1 : 1));
  return `${INTRODUCTION}\n${sorted.join(", ")}`;
}
