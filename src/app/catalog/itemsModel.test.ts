/*
 * Drives the Items search through the app's test model with the demo catalog loaded. Tests change
 * the query, the filters or the catalog, then read the results and the selected item back from the
 * same model, so the order of steps within a test matters. Much of it pins down when the selection
 * may move by itself: typing moves it, while a sync or a changed filter leaves it on a listed item
 * or clears it.
 */
import { expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import { testModel } from "../../testing/people/models";
import { item } from "../../testing/records/items";

/**
 * Starts with both filters cleared, so results depend on the query alone. The model gets the same
 * `copied` array that the tests inspect, and `found` is a function so that each call reads the
 * current results.
 */
function demo() {
  const copied: string[] = [];
  const app = testModel({ copied });
  app.connection.useDemo();
  app.items.showAll();
  return { ...app, copied, found: () => app.items.results.map(({ sku }) => sku) };
}

test("the demo starts with a search for B30", () => {
  const { items, search, found } = demo();
  expect(items.query).toBe("B30");
  expect(found()).toEqual(["B30_WS", "B30_WSx", "SB30_WS"]);
  expect(items.selected?.sku).toBe("B30_WS");
  expect(search.focusRequest).toBe(1);
});

test("typing selects the best match, and nothing else moves the selection away from a listed item", () => {
  const { items, catalog, preferences, search } = demo();
  const afterTyping = (text: string) => {
    // Types the text one character at a time: "b30" sets the query to "b", "b3" and "b30". Each
    // text starts from the selection that the previous one left.
    for (const end of text.split("").keys()) items.query = text.slice(0, end + 1);
    return items.selected?.sku;
  };
  expect(["b30_wsx", "b30_ws", "sb30", "b30", " B30_WS "].map(afterTyping)).toEqual([
    ...["B30_WSx", "B30_WS", "SB30_WS", "B30_WS", "B30_WS"],
  ]);
  // Moves from B30_WS down two rows to SB30_WS. Setting the same query again, losing the row
  // between them and changing a filter must all keep that selection.
  items.query = "b30";
  items.moveSelection(2);
  items.query = "b30";
  catalog.replace(catalogOf(catalog.current.items.filter(({ sku }) => sku !== "B30_WSx")));
  preferences.change({ catalogAssembly: "unassembled" });
  expect(items.selected?.sku).toBe("SB30_WS");
  items.query = "b3";
  expect(items.selected?.sku).toBe("B30_WS");

  // Searching through the search model starts over at the best match, even though the text is the
  // same.
  items.moveSelection(1);
  search.search("b3", "items");
  expect(items.selected?.sku).toBe("B30_WS");
  items.query = "nothing like it";
  expect(items.selected).toBeNull();
});

test("no other item is taken for one that a sync has removed, until somebody chooses", () => {
  const { items, catalog } = demo();
  items.query = "b30";
  items.moveSelection(1);
  const gone = items.selectedID;
  const others = catalogOf(catalog.current.items.filter(({ id }) => id !== gone));
  // The second, identical sync checks that a missing item isn't replaced later either.
  for (const synced of [others, others]) {
    catalog.replace(synced);
    expect(items.selected).toBeNull();
  }
  items.moveSelection(1);
  expect(items.selected?.sku).toBe("SB30_WS"); // The item below the removed one.
});

test("where a filter hides the SKU that was typed, no other item is taken for it until somebody chooses one", async () => {
  const { items, catalog, preferences, toast, copied, found } = demo();
  // The new item's name contains the typed SKU, so the search still has a result when the filter
  // hides B30_WS itself.
  catalog.replace(catalogOf([...catalog.current.items, item({ id: "9", sku: "LEG", name: "Leg for B30_WS" })]));
  preferences.change({ catalogCategory: "uncategorized" });
  items.query = "b30_ws";
  // Puts the same catalog back to run the search once more, which must not select LEG.
  catalog.replace(catalog.current);
  expect([found(), items.selected]).toEqual([["LEG"], null]);
  items.copySelection();
  expect([toast.text, toast.isFailure]).toEqual(["Nothing is selected to copy.", true]);
  items.moveSelection(1);
  expect(items.selected?.sku).toBe("LEG");
  items.showAll();
  expect([items.selected?.sku, items.filteredOut, preferences.current.catalogCategory]).toEqual([
    "B30_WS",
    null,
    "all",
  ]);
  expect(copied).toEqual([]);
});

test("the selection moves to the ends of the results and no further", () => {
  const { items } = demo();
  // The first step up stays on the top row, the third step down stays on the last, and the final
  // step up lands on the middle one.
  const rows = [-1, 1, 1, 1, -1].map(rows => {
    items.moveSelection(rows);
    return items.selected?.sku;
  });
  expect(rows).toEqual(["B30_WS", "B30_WSx", "SB30_WS", "SB30_WS", "B30_WSx"]);
  items.selectByID("111");
  expect(items.selected?.sku).toBe("B30_WSx");
});

test("the filters step round their ends and search again", () => {
  const { items, preferences, search, found } = demo();
  // One step back from "all" wraps round to the last category. The step forward below returns to
  // "all".
  search.cycleFilter(false, -1);
  expect(preferences.current.catalogCategory).toBe("uncategorized");
  expect(found()).toEqual([]);
  search.cycleFilter(false, 1);
  search.cycleFilter(true, 1);
  expect(preferences.current).toMatchObject({ catalogCategory: "all", catalogAssembly: "unassembled" });
  expect(found()).toEqual(["B30_WS", "SB30_WS"]);
  expect(items.selected?.sku).toBe("B30_WS");
});

test("without records to search there is no filter to step", () => {
  const { preferences, search } = testModel();
  search.cycleFilter(false, 1);
  expect(preferences.current.catalogCategory).toBe("all");
});

test("an item's details are copied as they are shown", async () => {
  const { items, copied } = demo();
  items.selectByID("102");
  items.copyAll();
  // Polls because the copied text doesn't arrive before copyAll() returns.
  await expect.poll(() => copied[0]).toContain("Selling price: $234.00");
  expect(copied[0]).toContain("Available for sale (physical, with B30_WS): 24 pcs");
});
