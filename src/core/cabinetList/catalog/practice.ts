import type { InventoryItem } from "../../catalog/inventoryItem";
import type { Steps } from "../../http/steps";
import { matchCabinetList } from "../matchCabinetList";
import { preparingListCatalog } from "./listCatalog";

/**
 * Sample rows of a pasted list. They are matched in advance, so that the regular expressions are ready when the user
 * pastes the first list.
 */
const ROWS = [
  "2 B30_WS",
  "W3036\t2\t$350.00\t$700.00",
  "qty 2 b30 left @ $1,200 ea",
  "1 B30, 2 SB3624",
  'two wall cabinets 30" x 36"',
  "sink base 34 (2)",
  "ZZ30 birch x 3",
  "toe kick 8 ft, please call 555-123-4567",
];

/** Matches sample lists, so that the first pasted list takes less time: patterns get faster with their second use. */
export function* preparingToMatch(items: readonly InventoryItem[]): Steps<void> {
  yield* preparingListCatalog(items);
  for (const row of [...ROWS, ...ROWS]) {
    matchCabinetList(row, items);
    yield;
  }
}
