import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test } from "vitest";
import { uuid } from "../../../core/values/text";
import { annsRecords, Editing } from "../../../testing/people/editing";
import { MemoryService } from "../../../testing/service/memoryService";
import { CHANGE_DEAL, crmDeal, Deals } from "../../../testing/service/records/quoteDeals";
import { Refusal } from "../../../testing/service/routes";

const MILL_ROAD = { placeID: "place-9-3-1", main: "9 Mill Road", secondary: "Dublin, OH, USA" };

test("a quote can't be saved until the picked street has its town", async () => {
  const at = await Editing.at("quote");
  const { addresses } = at.app;
  const session = uuid();
  const [picked] = await addresses.suggest("9 mill", session);
  at.send.pickRecordAddress("shipping", picked);
  await at.save();
  expect([at.record.shipping?.address, at.saves.length, at.sheet.saveDisabled]).toEqual(["9 Mill Road", 0, true]);
  at.send.fillRecordAddress("shipping", await addresses.place(picked?.placeID ?? "", session), picked);
  await at.save();
  expect(at.inZoho.shipping_address).toMatchObject({ address: "9 Mill Road", city: "Columbus", zip: "43215" });
});

test("another street ends the wait, and so does closing the editor", async () => {
  const at = await Editing.at("quote");
  at.send.pickRecordAddress("shipping", MILL_ROAD);
  at.type("shipping.address", "12 Elm");
  expect(at.sheet.saveDisabled).toBe(false);
  at.send.pickRecordAddress("shipping", MILL_ROAD);
  at.send.closeEdit();
  await at.open();
  at.type("notes", "Call first");
  expect(at.sheet.saveDisabled).toBe(false);
});

test("Reopen reads the deal again, too, when that has changed", async () => {
  const zoho = annsRecords();
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen"), crmDeal("82", "201", "Bath")];
  const at = await Editing.at("quote", new MemoryService(zoho));
  await expect.poll(() => at.sheet.deal?.picker?.linkDisabled).toBe(false);
  at.changeInZoho({ zcrm_potential_id: "82" });
  at.type("notes", "Call first");
  at.send.linkQuoteDeal();
  await expect.poll(() => at.sheet.deal?.message).toContain("Reopen it");
  await at.save();
  await at.reopen();
  await expect.poll(() => at.sheet.deal).toMatchObject({ message: null, linked: { name: "Bath" } });
  expect(at.record.notes).toBe("Call first");
});

test("whoever has gone on is told of a deal that couldn't be linked, until they have looked", async () => {
  const zoho = annsRecords();
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen")];
  const at = await Editing.at("quote", new MemoryService(zoho));
  await expect.poll(() => at.sheet.deal?.picker?.linkDisabled).toBe(false);
  at.service.next(CHANGE_DEAL, { answer: new Refusal(400, { error: "The deal is closed." }) });
  at.send.linkQuoteDeal();
  at.send.leaveEdit();
  await at.app.editors.settled;
  expect(at.app.editors.leftWork).toMatchObject([{ key: "Quote 501", text: "QT-501: The deal is closed." }]);
  await at.open();
  expect([at.sheet.deal?.message, at.app.editors.leftWork]).toEqual(["The deal is closed.", []]);
  at.send.closeEdit();
  expect([at.editor, at.app.editors.leftWork]).toEqual([null, []]);
});

test("a deal is linked by itself: whoever leaves meanwhile comes back to what they typed, and can save it", async () => {
  const zoho = annsRecords();
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen")];
  const at = await Editing.at("quote", new MemoryService(zoho));
  await expect.poll(() => at.sheet.deal?.picker?.linkDisabled).toBe(false);
  const release = at.service.hold(CHANGE_DEAL);
  at.type("notes", "Call first");
  at.send.linkQuoteDeal();
  at.send.leaveEdit();
  expect([at.editor, at.app.editors.settled]).toEqual([null, expect.any(Promise)]);
  await at.open();
  release();
  await expect.poll(() => at.sheet.deal?.linked?.name).toBe("Kitchen");
  expect(at.record.notes).toBe("Call first");
  await at.save();
  expect(at.inZoho).toMatchObject({ zcrm_potential_id: "81", notes: "Call first" });
  at.send.closeEdit();
  await nextTurn();
  expect(at.editor).toBeNull();
});
