import { beforeAll, expect, test } from "vitest";
import { DemoData } from "../../core/catalog/demoData";
import { SearchIndex } from "../../core/catalog/search";
import { demoCustomers } from "../../core/customers/demoCustomers";
import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { DocumentDemoData } from "../../core/documents/demoDocuments";
import { documentRecord } from "../../core/documents/documentReader";
import type { SearchMode } from "../../core/panel/searchMode";
import { demoChoices } from "../../core/quote/books/demoChoices";
import { ORGANIZATION, signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { connectionWith } from "../../testing/service/plandrel";
import { CATALOG_FILE, CatalogStore } from "../catalog/catalogStore";
import { panelState } from "../panel/panelState";
import { QuoteReferenceStore } from "../quote/quoteReferenceStore";
import { FileStorage } from "../storage/persistence";
import { DIRECTORIES, DirectoryStore } from "./directoryStore";
import { isSavedDocument } from "./savedRows";

const NOW = Date.now();
const ORIGIN = { organizationID: ORGANIZATION.id, region: "com", syncedAt: NOW } as const;
const { signal } = new AbortController();
const files = signedInFiles(connectionWith());
const storage = new FileStorage("", files);

beforeAll(async () => {
  const directories = new DirectoryStore(storage);
  const save = (name: string, rows: readonly DirectoryRow[]) =>
    directories.save(name, { ...ORIGIN, rows: rows.slice(0, 1) }, signal);
  await save("customers", demoCustomers(NOW));
  await save("paymentsReceived", DocumentDemoData.records("paymentsReceived", NOW));
  await save("salesReturns", DocumentDemoData.records("salesReturns", NOW));
  const kits = DemoData.items(NOW).filter(({ components }) => components);
  const items = kits.map(kit => ({ ...kit, components: kit.components?.slice(0, 1) ?? null }));
  const { searchOrder } = SearchIndex.of(items);
  await new CatalogStore(storage).save({ ...ORIGIN, items, searchOrder, includesComposite: true });
  const { booksItems, ...lists } = demoChoices(items);
  const priceLists = [{ id: "801", name: "Trade", currencyCode: null, isActive: true, isSales: true }];
  const choices = { ...lists, priceLists, items: booksItems.items, notInBooks: ["5"], age: { syncedAt: NOW } };
  await new QuoteReferenceStore(directories).save(ORIGIN, choices, signal);
});

test.each<{ mode: SearchMode; file: string }>([
  { mode: "customers", file: `${DIRECTORIES}/customers-v1.jsonl` },
  { mode: "paymentsReceived", file: `${DIRECTORIES}/paymentsReceived-v1.jsonl` },
  { mode: "salesReturns", file: `${DIRECTORIES}/salesReturns-v1.jsonl` },
  { mode: "items", file: CATALOG_FILE },
  { mode: "items", file: `${DIRECTORIES}/quoteChoices-v1.jsonl` },
])("the panel is drawn in $mode whatever has another type in $file", async ({ mode, file }) => {
  const saved = files.read(file) ?? new Uint8Array();
  const lines = new TextDecoder().decode(saved).split("\n").filter(Boolean);
  expect(await drawn(mode)).toBeGreaterThan(0);
  const failures = new Set<string>();
  for (const { path, value } of spoilt(lines.map(line => JSON.parse(line)))) {
    const text = (value as unknown[]).map(line => JSON.stringify(line)).join("\n");
    files.replace(file, new TextEncoder().encode(text));
    await drawn(mode).catch(error => failures.add(`${path}: ${error}`));
  }
  files.replace(file, saved);
  expect([...failures]).toEqual([]);
});

test("a heading among a document's lines is still one in the saved list", async () => {
  const section = { line_item_id: "9", line_item_category: "header", name: "Kitchen" };
  const quote = documentRecord(
    { estimate_id: "1", line_items: [section, { line_item_id: "10" }] },
    "quotes",
    NOW,
    true,
  );
  const directories = new DirectoryStore(storage);
  await directories.save("quotes", { ...ORIGIN, rows: [quote] }, signal);
  const read = await directories.load("quotes", isSavedDocument("quotes"), ORIGIN, signal);
  expect(read?.rows[0]?.lines).toMatchObject([{ category: "header", name: "Kitchen" }, { id: "10" }]);
});

/** Opens the panel, copies the first row and adds the first item to the quote. Returns the number of rows. */
async function drawn(mode: SearchMode): Promise<number> {
  const app = signedInModel(files, {});
  app.search.search("", mode);
  app.shown();
  await app.customers.find("");
  if (app.activeDocument) await app.activeDocument.find("");
  await app.catalogSync.loaded;
  await app.quote.choices.loaded;
  const { records } = app.search;
  records.moveSelection(1);
  records.moveSelection(-1);
  records.copySelection();
  if (mode === "items") {
    app.quoteActions.addSelectedToQuote();
    app.quoteActions.showQuoteComposer();
  }
  panelState(app, "1.0.0", null);
  return { items: app.items, customers: app.customers, ...app.documents }[mode].results.length;
}

/** Yields copies of a JSON value, each with one member replaced by a wrong value. */
function* spoilt(value: unknown): Generator<{ path: string; value: unknown }> {
  if (typeof value !== "object" || value === null) return;
  for (const [key, member] of Object.entries(value)) {
    const others = [null, 7, "x", [], {}].map(other => ({ path: "", value: other as unknown }));
    for (const other of [...others, ...spoilt(member)]) {
      const whole = Array.isArray(value) ? value.with(Number(key), other.value) : { ...value, [key]: other.value };
      yield { path: `${key}.${other.path}`, value: whole };
    }
  }
}
