import { expect, test } from "vitest";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { ORGANIZATION } from "../../testing/people/signedIn";
import { item } from "../../testing/records/items";
import { CatalogStore } from "../catalog/catalogStore";
import { FileStorage } from "../storage/persistence";
import { savedQuotingCatalog } from "./quotingCatalog";

test("the saved catalog is read when its file has changed, and only then", async () => {
  const storage = new FileStorage("", memoryFiles());
  let state = "";
  const load = savedQuotingCatalog(storage, () => state);
  const sync = async (...skus: readonly string[]) => {
    const items = [...skus.map(sku => item({ id: sku, sku })), item({ status: "Inactive" })];
    const head = { organizationID: ORGANIZATION.id, region: "com", includesComposite: true } as const;
    await new CatalogStore(storage).save({ ...head, items, searchOrder: items, syncedAt: 1_000 });
  };

  await expect(load()).rejects.toThrow("isn't connected to Zoho on this computer");
  storage.write("preferences-v1.json", { organization: ORGANIZATION });
  await expect(load()).rejects.toThrow(`Tessan has no saved catalog for ${ORGANIZATION.name} yet.`);

  await sync("B30");
  const first = await load();
  expect(first).toMatchObject({
    items: [{ sku: "B30" }],
    syncedAt: 1_000,
    organization: ORGANIZATION.name,
    currencyCode: "USD",
  });
  expect(first.items).toHaveLength(1);
  await sync("B36");
  expect((await load()).items).toBe(first.items);
  state = "changed";
  expect((await load()).items).toMatchObject([{ sku: "B36" }]);

  storage.write("preferences-v1.json", { organization: { ...ORGANIZATION, id: "700000002" } });
  await expect(load()).rejects.toThrow("no saved catalog");
});
