/*
 * Opens a customer's return in its editor, on an in-memory service, and returns the panel's state
 * with the editor's sheet added. `editing` is the common path: changes to the record go in before
 * the editor opens, `play` acts as the user afterwards, and `returnShown` takes the result.
 */
import { panelState } from "../../app/panel/panelState";
import { type JSONObject, objectArray } from "../../core/values/json";
import { annsReturn, ReturnEditing } from "../people/returnEditing";
import { MemoryService } from "../service/memoryService";
import { SAVE_RETURN } from "../service/records/salesReturns";
import { INSUFFICIENT_SCOPE } from "../service/routes";
import { Documents } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

/**
 * The first line of the sample return, used as a pattern so that `LONG` changes only the fields it
 * names.
 */
const [BASE] = annsReturn()
  .of(Documents)
  .all("salesReturns")
  .flatMap(({ line_items }) => objectArray(line_items) ?? []);
/**
 * Twelve lines with IDs 601 to 612 and three receipts with IDs 801 to 803. The two SKUs take
 * turns, and the quantities not to be received run 0, 1, 2 and start over.
 */
const LONG: JSONObject = {
  customer_name: "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC",
  salesreturn_number: "RMA-COLUMBUS-2026-000184-R2",
  line_items: Array.from({ length: 12 }, (_, place) => ({
    ...BASE,
    line_item_id: `${601 + place}`,
    sku: place % 2 ? "W930_WS" : "B30-2DR-FE-SC-FINISHED-LEFT_WSx",
    name: "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel",
    non_receive_quantity: place % 3,
  })),
  salesreturnreceives: [1, 2, 3].map(place => ({
    receive_id: `${800 + place}`,
    receive_number: `RR-COLUMBUS-2026-0001${place}`,
    date: "2026-01-12",
    notes: "Came back on our own truck, with two cartons of hinges that belong to another order.",
    line_items: [{ ...BASE, quantity: 1 }],
  })),
};

export function returnShown({ app, sheet }: ReturnEditing): object {
  return { ...panelState(app, ...BUILD), editor: sheet };
}

async function editing(changes: JSONObject = {}, play?: (at: ReturnEditing) => unknown): Promise<object> {
  const at = await ReturnEditing.at(new MemoryService(annsReturn(changes)));
  await play?.(at);
  return returnShown(at);
}

/** Every state of the editor for returns, for tests of the page. */
export const RETURN_EDITORS = {
  filled: () => editing(),
  long: () => editing(LONG),
  closed: () => editing({ salesreturn_status: "closed" }),
  nothingReceived: () => editing({ salesreturnreceives: [] }),
  problem: () => editing({}, at => at.type("quantity.601", "0")),
  confirming: () =>
    editing({}, at => {
      at.type("quantity.601", "1");
      at.type("receipt.801.notes", "Both doors split");
      at.editor.save();
    }),
  saved: () =>
    editing({}, async at => {
      at.type("quantity.601", "1");
      await at.save();
    }),
  receiptsRefused: () =>
    editing({}, async at => {
      // The refusal has to be queued before the save that will receive it.
      at.service.next(SAVE_RETURN, { answer: INSUFFICIENT_SCOPE });
      at.type("receipt.801.notes", "Both doors split");
      await at.save();
    }),
} as const;
