import { expect, test } from "vitest";
import { available, item } from "../../../testing/records/items";
import { line } from "../../../testing/records/quotes";
import type { InventoryItem } from "../../catalog/inventoryItem";
import { QuoteStockCatalog } from "../../catalog/stockCatalog";
import { dec } from "../../values/decimal";
import type { QuoteLine } from "../quoteLine";
import { quoteItems, type StockSource } from "./quoteItems";
import { quoteStock } from "./quoteLineStock";

const stocked = (sku: string, count: string | null, changes: Partial<InventoryItem> = {}) =>
  item({ id: sku, sku, stock: available(count), ...changes });
const inShowroom = (count: string) => ({ locations: [{ id: "showroom", name: "Showroom", stock: available(count) }] });
const asking = (sourceItemID: string, quantity: string, changes: Partial<QuoteLine> = {}) =>
  line({ sourceItemID, quantity: dec(quantity), ...changes });

function sourceOf(items: readonly InventoryItem[]): StockSource {
  return { catalog: QuoteStockCatalog.of(items), details: new Map(), basis: "physical" };
}

test.each([
  {
    what: "enough, too few and none",
    items: [stocked("A", "2"), stocked("B", "1.5"), stocked("C", "-3")],
    lines: [asking("A", "2"), asking("B", "2"), asking("C", "1")],
    stock: ["inStock 2", "short 1.5", "out 0"],
  },
  {
    what: "two lines of one item count together, and a negative one gives nothing back",
    items: [stocked("A", "3")],
    lines: [asking("A", "2"), asking("estimate-7-0", "2", { sku: "A" }), asking("estimate-7-1", "-5", { sku: "A" })],
    stock: ["short 3", "short 3", "short 3"],
  },
  {
    what: "an assembled line has its own stock and what the unassembled lines leave, wherever it stands",
    items: [stocked("B30_WS", "5"), stocked("B30_WSx", "1")],
    lines: [asking("B30_WSx", "4"), asking("B30_WS", "3")],
    stock: ["short 3", "inStock 5"],
  },
  {
    what: "a shortage of one kind takes nothing from the other",
    items: [stocked("B30_WS", "2"), stocked("B30_WSx", "1"), stocked("W30_WS", "2"), stocked("W30_WSx", "-4")],
    lines: [asking("B30_WS", "9"), asking("B30_WSx", "1"), asking("W30_WSx", "2")],
    stock: ["short 2", "inStock 1", "inStock 2"],
  },
  {
    what: "the quote's location counts where Zoho has told of it",
    items: [stocked("A_WS", "9", inShowroom("1")), stocked("A_WSx", "0"), stocked("B", "9")],
    lines: [asking("A_WSx", "2"), asking("B", "2")],
    stock: ["short 1", "inStock 9"],
  },
  {
    what: "assembled stock of which nobody knows the place is counted with every location's",
    items: [stocked("A_WS", "9", inShowroom("1")), stocked("A_WSx", "4")],
    lines: [asking("A_WSx", "2")],
    stock: ["inStock 13"],
  },
  {
    what: "what isn't known is never out",
    items: [stocked("A_WS", null), stocked("A_WSx", "4"), stocked("FEE", "0", { tracksInventory: false })],
    lines: [asking("A_WSx", "1"), asking("FEE", "1"), asking("gone", "1"), asking("import-1", "1", { sku: "FEE" })],
    stock: ["unknown", "untracked", "unknown", "unknown"],
  },
])("$what", ({ items, lines, stock }) => {
  const counted = quoteStock(sourceOf(items), lines, "showroom").map(({ stock }) =>
    "available" in stock ? `${stock.kind} ${stock.available}` : stock.kind,
  );
  expect(counted).toEqual(stock);
});

test("an assembled line rests on the item that it is built from, and is as old as that", () => {
  const source = sourceOf([stocked("A_WS", "5", { fetchedAt: 10 }), stocked("A_WSx", "1", { fetchedAt: 99 })]);
  const lines = [asking("A_WSx", "1"), asking("A_WS", "1")];
  expect(quoteItems(source, lines).map(({ id }) => id)).toEqual(["A_WSx", "A_WS"]);
  expect(quoteStock(source, lines, null)[0]?.stock).toMatchObject({ asOf: 10 });
});
