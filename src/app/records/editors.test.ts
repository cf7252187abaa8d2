import { afterEach, expect, test, vi } from "vitest";
import { objectArray } from "../../core/values/json";
import { Chance } from "../../testing/badDay/chance";
import { deskAt } from "../../testing/people/desk";
import { MemoryService } from "../../testing/service/memoryService";
import { saveRoute } from "../../testing/service/records";
import { Refusal } from "../../testing/service/routes";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../../testing/service/zoho/zohoDocuments";

afterEach(() => void vi.useRealTimers());

const BASE = zohoItem("4001", "B15", 5, { rate: 100 });
const LOCKED = new Refusal(400, { error: "The quote is locked." });

/** Somebody beside quotes with one base cabinet each. Every answer takes its time. */
async function desk(ids: readonly string[]) {
  vi.useFakeTimers();
  const chance = new Chance(7);
  const zoho = new ZohoRecords([BASE]);
  const quote = (id: string) => zohoDocument("quotes", id, { line_items: [zohoLine(`${id}1`, BASE)], total: 100 });
  zoho.of(Documents).set("quotes", ids.map(quote));
  const service = new MemoryService(zoho);
  service.delay = () => 100 + chance.below(800);
  const at = await deskAt("quotes", service);
  await vi.advanceTimersByTimeAsync(5_000);
  const { app, press } = at;
  return {
    ...{ ...at, chance },
    wait: (time: number) => vi.advanceTimersByTimeAsync(time),
    line: () => app.editors.current.record.form?.lines[0],
    async open(id: string) {
      press("setQuery", id);
      press("editSelected");
      await vi.advanceTimersByTimeAsync(1_000);
    },
    save(quantity: string) {
      press("updateRecordLine", app.editors.current.record.form?.lines[0]?.key ?? "", "quantity", quantity);
      press("saveEdit");
    },
    inZoho: (id: string) => {
      const [line] = objectArray(zoho.of(Documents).find("quotes", id)?.line_items) ?? [];
      return `${line?.quantity}`;
    },
  };
}

test("thirty quotes are corrected in a row, and each refused change waits for whoever typed it", async () => {
  const ids = Array.from({ length: 30 }, (_, place) => `${501 + place}`);
  const at = await desk(ids);
  const refused = ids.filter((_, place) => place % 5 === 4);
  for (const [place, id] of ids.entries()) {
    await at.open(id);
    if (refused.includes(id)) at.service.next(saveRoute("quote"), { answer: LOCKED });
    at.save(`${place + 2}`);
    await at.wait(at.chance.below(300));
    at.press("leaveEdit");
  }
  await at.wait(5_000);
  const typed = (id: string) => `${ids.indexOf(id) + 2}`;
  expect(ids.map(at.inZoho)).toEqual(ids.map(id => (refused.includes(id) ? "1" : typed(id))));
  expect(at.app.editors.leftEdits).toEqual(
    refused.map(id => ({
      key: `Quote ${id}`,
      text: `Your changes to QT-${id} weren't saved. The quote is locked.`,
    })),
  );
  for (const id of refused) {
    at.press("openLeftEdit", `Quote ${id}`);
    expect(at.line()?.quantity).toBe(typed(id));
    at.press("saveEdit");
    at.press("leaveEdit");
  }
  await at.wait(5_000);
  expect([ids.map(at.inZoho), at.app.editors.leftEdits]).toEqual([ids.map(typed), []]);
});
