/*
 * Sets up a simulated office with a single quote and looks it up, so that the quote's lines can
 * show stock. The same items serve as the stock records and as the quote's lines, which keeps the
 * two in step.
 */
import type { AppModel } from "../../app/appModel";
import { lookUp, officeModel } from "../people/office";
import { ZohoRecords, zohoItem, zohoStock } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";

/**
 * The stock is 18, 6, zero, null and untracked, in this order.
 */
const ITEMS = [
  zohoItem("1", "B30_WS", 18, { name: "30″ White Shaker Base Cabinet" }),
  zohoItem("2", "B30_WSx", 6, { name: "30″ White Shaker Base Cabinet · Assembled" }),
  zohoItem("3", "W0936_WS", 0, { name: "9″ × 36″ White Shaker Wall Cabinet", description: "Hinged left." }),
  zohoItem("4", "TK8_WS", 0, { name: "Toe kick", ...zohoStock(null) }),
  zohoItem("5", "", 0, { name: "Delivery", track_inventory: false }),
];

/** Quote in Books with a line for each kind of stock level, and a line without an item. */
export function stockedQuote(): Promise<AppModel> {
  const zoho = new ZohoRecords(ITEMS);
  const custom = { line_item_id: "9", name: "Scribe and fit on site", quantity: 1, rate: 80, item_total: 80 };
  // The line without an item goes in third, after the assembled cabinet. Item lines have ids 0 to
  // 4, so its id 9 doesn't clash.
  const lines = ITEMS.map((item, place) => zohoLine(String(place), item, 2)).toSpliced(2, 0, custom);
  zoho.of(Documents).set("quotes", [zohoDocument("quotes", "501", { status: "sent", line_items: lines })]);
  return lookUp(officeModel(zoho), "quotes");
}
