/*
 * Checks how the app behaves for an hour after Zoho has refused requests for the rest of the day:
 * the error stays in view, few requests go out, and a refresh by the user brings the data back
 * once Zoho answers again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { ZOHO, ZohoRecords, zohoItem, zohoSays } from "../../testing/service/zoho/zoho";

const MINUTE = 60_000;

afterEach(() => void vi.useRealTimers());

test("once the day's allowance is used up the panel says so all the time, and asks only when somebody does", async () => {
  vi.useFakeTimers();
  const service = new MemoryService(new ZohoRecords([zohoItem("1", "B30", 5)]));
  const app = signedInModel(signedInFiles(connectionWith()), { transport: service.transport, requestInterval: 750 });
  const said = new Set<string | null>();
  const stand = async (minutes: number) => {
    // Records the message after each half minute, because a gap would show up as null in the set.
    for (let half = 0; half < 2 * minutes; half += 1) {
      await vi.advanceTimersByTimeAsync(MINUTE / 2);
      app.tick();
      said.add(app.itemRefresh.detailError);
    }
  };
  app.shown();
  await stand(1);
  const reset = service.always(ZOHO, { answer: zohoSays(429, { code: 45 }) });
  await stand(5);
  // Drops what was said before the limit was met, so that the set must hold a single message for
  // the whole hour.
  said.clear();
  const before = service.askedOf(ZOHO).length;
  await stand(60);
  expect([...said]).toEqual([expect.stringMatching(/daily API allowance is exhausted.*until the allowance resets\.$/)]);
  expect(service.askedOf(ZOHO).length - before).toBeLessThan(10);
  reset();
  app.items.refreshSelected();
  await stand(1);
  expect(app.itemRefresh.detailError).toBeNull();
});
