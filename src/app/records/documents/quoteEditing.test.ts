/*
 * Tests a quote's editor while something it waits for is still on its way: the town of a street
 * picked from suggestions, or a CRM deal being linked. Editing.at opens the editor on an in-memory
 * service, whose hold keeps an answer back until the returned function is called. In between, the
 * tests save, leave, close or reopen, and then check that the late result reaches the quote it
 * belongs to.
 */
import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test } from "vitest";
import { annsRecords, Editing } from "../../../testing/people/editing";
import { suggestedStreet } from "../../../testing/people/suggestedStreet";
import { MemoryService } from "../../../testing/service/memoryService";
import { ADDRESS } from "../../../testing/service/records/addresses";
import { CHANGE_DEAL, crmDeal, Deals } from "../../../testing/service/records/quoteDeals";
import { Refusal } from "../../../testing/service/routes";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";

test("a quote can't be saved until the picked street has its town", async () => {
  const at = await Editing.at("quote");
  const pick = await suggestedStreet(at.app, "9 mill");
  // Has to come before the pick, so that the street is filled in while its town is still unknown.
  const answer = at.service.hold(ADDRESS);
  const picking = pick("shipping");
  await at.save();
  // The street is there already, but the save has sent nothing.
  expect([at.record.shipping?.address, at.saves.length, at.sheet.saveDisabled]).toEqual(["9 Mill Road", 0, true]);
  answer();
  await picking;
  await at.save();
  expect(at.inZoho.shipping_address).toMatchObject({ address: "9 Mill Road", city: "Columbus", zip: "43215" });
});

test("the town of a picked street lands in the quote that somebody has left meanwhile, and in no other", async () => {
  const zoho = annsRecords();
  zoho.of(Documents).add("quotes", zohoDocument("quotes", "502"));
  const at = await Editing.at("quote", new MemoryService(zoho));
  const pick = await suggestedStreet(at.app, "9 mill");
  const answer = at.service.hold(ADDRESS);
  // Not awaited here, because it can't finish before the answer is released.
  const picking = pick("shipping");
  await at.save();
  at.send.leaveEdit();
  at.send.setQuery("502");
  await at.open();
  answer();
  await picking;
  // The editor that is open now belongs to quote 502, so the town that has just arrived for quote
  // 501 must not appear in it.
  expect(at.record.shipping?.city).toBe("");
  at.send.closeEdit();
  at.send.openLeft("Quote 501");
  await at.save();
  expect(at.inZoho.shipping_address).toMatchObject({ address: "9 Mill Road", city: "Columbus", zip: "43215" });
});

test("another street ends the wait, and so does closing the editor", async () => {
  const at = await Editing.at("quote");
  const picks = [await suggestedStreet(at.app, "9 mill"), await suggestedStreet(at.app, "9 oak")];
  // The answer is never released, so only typing another street or closing the editor can end the
  // wait.
  at.service.hold(ADDRESS);
  void picks[0]?.("shipping");
  at.type("shipping.address", "12 Elm");
  expect(at.sheet.saveDisabled).toBe(false);
  void picks[1]?.("shipping");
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
  // Changes the quote in Zoho after the editor has read it, which is why linking then asks the
  // user to reopen.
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
  // Refuses the link request. The editor is left before the refusal arrives, so it has to be
  // reported outside the editor.
  at.service.next(CHANGE_DEAL, { answer: new Refusal(400, { error: "The deal is closed." }) });
  at.send.linkQuoteDeal();
  at.send.leaveEdit();
  await at.app.editors.settled;
  expect(at.app.editors.leftWork).toMatchObject([{ key: "Quote 501", text: "QT-501: The deal is closed." }]);
  await at.open();
  // Opening the quote shows the message there and takes it off the list of left work. Closing the
  // editor afterwards must not put it back.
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
  // No editor is shown, yet there is still a promise to wait for, because the link is under way.
  expect([at.editor, at.app.editors.settled]).toEqual([null, expect.any(Promise)]);
  await at.open();
  release();
  await expect.poll(() => at.sheet.deal?.linked?.name).toBe("Kitchen");
  expect(at.record.notes).toBe("Call first");
  // The notes were typed before the deal was linked. Saving them must neither be refused because
  // the quote has changed since, nor undo the link.
  await at.save();
  expect(at.inZoho).toMatchObject({ zcrm_potential_id: "81", notes: "Call first" });
  at.send.closeEdit();
  // Gives anything that is still pending a chance to bring the editor back before the check.
  await nextTurn();
  expect(at.editor).toBeNull();
});
