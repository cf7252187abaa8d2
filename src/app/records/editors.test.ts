import { afterEach, expect, test, vi } from "vitest";
import type { SearchMode } from "../../core/panel/searchMode";
import { objectArray } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { Chance } from "../../testing/badDay/chance";
import { annAndBob } from "../../testing/people/customerEditing";
import { deskAt } from "../../testing/people/desk";
import { testWindows } from "../../testing/people/models";
import { lookUp, officeModelAt } from "../../testing/people/office";
import { annsPayment } from "../../testing/people/paymentEditing";
import { annsReturn } from "../../testing/people/returnEditing";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { SAVE_CUSTOMER } from "../../testing/service/records/customers";
import { SAVE_ITEM } from "../../testing/service/records/items";
import { SAVE_PAYMENT } from "../../testing/service/records/payments";
import { saveRoute } from "../../testing/service/records/records";
import { SAVE_RETURN } from "../../testing/service/records/salesReturns";
import { Refusal } from "../../testing/service/routes";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../../testing/service/zoho/zohoDocuments";

afterEach(() => void vi.useRealTimers());

type Intents = ReturnType<typeof panelIntents>;

const BASE = zohoItem("4001", "B15", 5, { rate: 100 });
const LOCKED = new Refusal(400, { error: "The quote is locked." });

/** Quotes with one base cabinet each. Responses take 100 to 900 ms. */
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
  expect(at.app.editors.leftWork).toMatchObject(
    refused.map(id => ({
      key: `Quote ${id}`,
      text: `Your changes to QT-${id} weren't saved. The quote is locked.`,
    })),
  );
  for (const id of refused) {
    at.press("openLeft", `Quote ${id}`);
    expect(at.line()?.quantity).toBe(typed(id));
    at.press("saveEdit");
    at.press("leaveEdit");
  }
  await at.wait(5_000);
  expect([ids.map(at.inZoho), at.app.editors.leftWork]).toEqual([ids.map(typed), []]);
});

test("whoever comes back to a quote that is still being saved is at the same editor, and saves after that", async () => {
  const at = await desk(["501", "502"]);
  await at.open("501");
  const answer = at.service.hold(saveRoute("quote"));
  at.save("2");
  at.press("leaveEdit");
  await at.open("502");
  at.press("closeEdit");
  await at.open("501");
  expect([at.line()?.quantity, at.app.editors.open?.isSaving]).toEqual(["2", true]);
  answer();
  await at.wait(1_000);
  at.save("3");
  at.press("leaveEdit");
  await at.wait(5_000);
  expect([at.inZoho("501"), at.app.editors.leftWork]).toEqual(["3", []]);
});

test.each<{ what: string; fault: Fault; says: string | null; left: string }>([
  { what: "has landed", fault: { answer: "dropped", landed: true }, says: null, left: "2" },
  {
    what: "hasn't",
    fault: { answer: "dropped" },
    says: "Zoho doesn't have your changes yet. Save them again.",
    left: "1",
  },
])(
  "a save without an answer that $what is looked up as soon as somebody asks for it",
  async ({ fault, says, left }) => {
    const at = await desk(["501"]);
    await at.open("501");
    at.service.next(saveRoute("quote"), fault);
    at.save("2");
    at.press("leaveEdit");
    await at.wait(1_000);
    expect(at.app.editors.leftWork).toMatchObject([
      { text: "It isn't known whether Zoho has your changes to QT-501." },
    ]);
    at.press("openLeft", "Quote 501");
    await at.wait(1_000);
    expect([at.line()?.quantity, at.app.editors.open?.message, at.inZoho("501")]).toEqual(["2", says, left]);
  },
);

test("refused changes are there again after the demo, each behind its notice", async () => {
  const at = await desk(["501", "502"]);
  const stop = at.service.always(saveRoute("quote"), { answer: LOCKED });
  for (const id of ["501", "502"]) {
    await at.open(id);
    at.save("2");
    at.press("leaveEdit");
  }
  await at.wait(1_000);
  stop();
  at.app.connection.useDemo();
  expect(at.app.editors.leftWork).toEqual([]);
  at.app.connection.returnToConnectedCatalog();
  await at.wait(5_000);
  expect([at.app.editors.open, at.app.editors.leftWork.map(({ key }) => key)]).toEqual([
    null,
    ["Quote 501", "Quote 502"],
  ]);
  at.press("openLeft", "Quote 502");
  at.press("saveEdit");
  await at.wait(5_000);
  expect(at.inZoho("502")).toBe("2");
});

const EDITED: readonly { mode: SearchMode; zoho: () => ZohoRecords; save: string; type: (send: Intents) => void }[] = [
  { mode: "customers", zoho: annAndBob, save: SAVE_CUSTOMER, type: send => send.updateCustomerEdit("company", "Oak") },
  {
    mode: "items",
    zoho: () => new ZohoRecords([BASE]),
    save: SAVE_ITEM,
    type: send => send.updateItemEdit("name", "Oak"),
  },
  {
    mode: "paymentsReceived",
    zoho: annsPayment,
    save: SAVE_PAYMENT,
    type: send => send.updatePaymentEdit("notes", "Oak"),
  },
  {
    mode: "salesReturns",
    zoho: annsReturn,
    save: SAVE_RETURN,
    type: send => send.updateSalesReturnEdit("reason", "Oak"),
  },
];

test.each(EDITED)("every editor can be left while it saves: $mode", async ({ mode, zoho, save, type }) => {
  const service = new MemoryService(zoho());
  const app = officeModelAt(service);
  await lookUp(app, mode);
  await expect.poll(() => app.search.records.selectedID).not.toBeNull();
  const send = panelIntents(app, testWindows());
  send.editSelected();
  await expect.poll(() => app.editors.open?.isLocked).toBe(false);
  service.next(save, { answer: LOCKED });
  type(send);
  send.saveEdit();
  send.leaveEdit();
  expect(app.editors.open).toBeNull();
  await app.editors.settled;
  const [left] = app.editors.leftWork;
  expect(left?.text).toContain("weren't saved. The quote is locked.");
  send.openLeft(left?.key);
  send.saveEdit();
  send.leaveEdit();
  await app.editors.settled;
  expect([app.editors.leftWork, JSON.stringify(service.askedOf(save).at(-1)?.body)]).toEqual([
    [],
    expect.stringContaining("Oak"),
  ]);
});
