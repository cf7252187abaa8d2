import { expect, test } from "vitest";
import { MAKER } from "../../../core/maker";
import { SalesHistoryFilter } from "../../../core/salesHistory/salesHistoryFilter";
import { readSalesHistory } from "../../../core/salesHistory/salesHistoryRoutes";
import { readShopifyOrders } from "../../../core/shopifyOrders/shopifyOrderRoutes";
import { company } from "../company/company";
import { MemoryService } from "../memoryService";
import { SquareRegister } from "../money/squareRegister";
import { drivenClient } from "../plandrelClient";

const { organizationID } = MAKER;

function companyClient() {
  const zoho = company();
  return { zoho, client: drivenClient({}, { transport: new MemoryService(zoho).transport }).client };
}

test("the store's orders take several pages", async () => {
  const { client } = companyClient();
  const first = await readShopifyOrders(client, organizationID, null);
  const second = await readShopifyOrders(client, organizationID, first);
  const all = await readShopifyOrders(client, organizationID, second);
  expect([first, second, all].map(({ rows }) => rows.length)).toEqual([25, 50, 60]);
  expect(all.next).toBeNull();
  const times = all.rows.map(({ createdAt }) => createdAt ?? 0);
  expect(times).toEqual(times.toSorted((left, right) => right - left));
});

test("a sale made meanwhile doesn't shift the older pages of the history", async () => {
  const { zoho, client } = companyClient();
  const { everything } = SalesHistoryFilter;
  const first = await readSalesHistory(client, organizationID, everything, null);
  const register = zoho.of(SquareRegister);
  const [sale] = register.all;
  if (sale) register.putOn(sale.quote);
  const second = await readSalesHistory(client, organizationID, everything, first);
  const fresh = await readSalesHistory(client, organizationID, everything, null);
  expect(second.rows).toHaveLength(50);
  expect(fresh.rows.slice(1)).toEqual(first.rows.slice(0, -1));
});

test("the history is searched by kind, day and number", async () => {
  const { client } = companyClient();
  const found = async (filter: object) =>
    (await readSalesHistory(client, organizationID, SalesHistoryFilter.read(filter), null)).rows;
  const [refund] = await found({ kind: "refund" });
  expect(refund).toMatchObject({ kind: "refund", number: expect.stringMatching(/^INV-/) });
  expect(await found({ text: refund?.creditNoteNumber })).toEqual([refund]);
  expect(await found({ kind: "refund", to: "2025-01-01" })).toEqual([]);
});
