import { expect, test, vi } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import { item } from "../../testing/items";
import { testModel } from "../../testing/models";

function demo() {
  const copied: string[] = [];
  const app = testModel({ copied });
  app.connection.useDemo();
  app.items.showAllItems();
  return { ...app, copied, found: () => app.items.results.map(({ sku }) => sku) };
}

test("the demo starts with a search for B30", () => {
  const { items, search, found } = demo();
  expect(items.query).toBe("B30");
  expect(found()).toEqual(["B30_WS", "B30_WSx", "SB30_WS"]);
  expect(items.selected?.sku).toBe("B30_WS");
  expect(search.focusRequest).toBe(1);
});

test("the selected item stays selected while it is listed, however the text was changed", () => {
  const { items } = demo();
  items.selectItemByID("104");
  for (const query of ["b3", "sink", "", "30"]) items.query = query;
  expect(items.selected?.sku).toBe("SB30_WS");
  items.query = "b36";
  expect(items.selected?.sku).toBe("B36_WS");
  items.query = "nothing like it";
  expect(items.selected).toBeNull();
});

test("the selection moves to the ends of the results and no further", () => {
  const { items } = demo();
  const rows = [-1, 1, 1, 1, -1].map(rows => {
    items.moveSelection(rows);
    return items.selected?.sku;
  });
  expect(rows).toEqual(["B30_WS", "B30_WSx", "SB30_WS", "SB30_WS", "B30_WSx"]);
  items.selectItemByID("111");
  expect(items.selected?.sku).toBe("B30_WSx");
});

test("the filters step round their ends and search again", () => {
  const { items, preferences, search, found } = demo();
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

test("a text is copied once it is on the clipboard, an empty one never", async () => {
  let finish = () => {};
  const app = testModel({ copy: () => new Promise(resolve => (finish = resolve)) });
  app.connection.useDemo();
  app.items.copyIdentifier();
  await null;
  expect(app.toast.text).toBeNull();
  finish();
  await expect.poll(() => app.toast.text).toBe("SKU copied");

  const error = vi.spyOn(console, "error").mockReturnValue();
  const held = testModel({ copy: () => Promise.reject(new Error("The clipboard is held.")) });
  held.connection.useDemo();
  held.items.copyIdentifier();
  await expect.poll(() => held.toast.text).toBe("SKU could not be copied. Try again.");
  expect(held.toast.isFailure).toBe(true);
  error.mockRestore();

  const { catalog, items, copied } = demo();
  catalog.replace(catalogOf([item({ sku: "", name: "B30 hinge", invoiceDescription: "A hinge" })]));
  items.copyIdentifier();
  items.copySelection();
  await expect.poll(() => copied).toEqual(["A hinge"]);
});

test("an item's details are copied as they are shown", async () => {
  const { items, copied } = demo();
  items.selectItemByID("102");
  items.copyAll();
  await expect.poll(() => copied[0]).toContain("Selling price: $234.00");
  expect(copied[0]).toContain("Available for sale (physical, with B30_WS): 24 pcs");
});
