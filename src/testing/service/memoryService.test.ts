import { expect, test, vi } from "vitest";
import { MAKER } from "../../core/maker";
import { MemoryService } from "./memoryService";
import { ZohoRecords } from "./zoho/zoho";

test("what is done late finds all that was done before it, though that was asked later", async () => {
  vi.useFakeTimers();
  const service = new MemoryService(new ZohoRecords());
  const ask = async (page: string) => {
    const url = `${MAKER.service}/api/tessan/account?page=${page}`;
    await service.transport({ url, method: "GET", headers: {} });
    return Date.now() - began;
  };
  const began = Date.now();
  service.next("GET /api/tessan/account?page=1", { late: 900, doneAfter: 500 });
  service.next("GET /api/tessan/account?page=2", { late: 700 });
  const answers = Promise.all([ask("1"), ask("2")]);
  await vi.advanceTimersByTimeAsync(900);
  expect(await answers).toEqual([900, 700]);
  expect(service.done.map(({ query }) => query.page)).toEqual(["2", "1"]);
});
