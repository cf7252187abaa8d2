import { expect, test } from "vitest";
import { defaultCompany } from "../../core/quotePicture/picture";
import { lineID, Quoting } from "../../testing/people/quoting";
import { SAM } from "../../testing/service/account";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { panelState } from "../panel/panelState";

async function quoteForAnn(): Promise<Quoting> {
  const at = await Quoting.with("B30_WS");
  await at.choose("Ann");
  return at;
}

async function changeContact(at: Quoting, phone: string): Promise<void> {
  at.service.person = { ...SAM, rep: { name: "Sam Ortiz", phone } };
  at.app.payments.refreshAccount();
  await expect.poll(() => at.app.payments.account.isCurrent).toBe(true);
}

test("a quote that can't be pictured says why, and two wishes make one picture", async () => {
  const at = await Quoting.with("B30_WS");
  const { quotePictures, covers } = at.app;
  at.send.makeQuotePicture();
  expect(at.toast).toBe("Enter the customer's name for the quote picture.");
  expect(await quotePictures.quotePictureSource()).toEqual({ error: at.toast });
  expect([quotePictures.pictureRequest, covers.hasOpenSheet]).toEqual([0, false]);

  await at.choose("Ann");
  at.send.switchMode("customers");
  at.send.makeQuotePicture();
  at.send.makeQuotePicture();
  expect([quotePictures.pictureRequest, covers.hasOpenSheet, at.quote.isPresented]).toEqual([1, true, true]);
});

test("a quantity that was just typed is on the picture, with its price from the list", async () => {
  const at = await quoteForAnn();
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  at.send.setQuantity(lineID("B30_WS"), "3");
  at.send.makeQuotePicture();
  expect(at.app.quotePictures.pictureRequest).toBe(0);
  await at.atRest();
  expect(at.app.quotePictures.pictureRequest).toBe(1);
  expect(await at.app.quotePictures.quotePictureSource()).toMatchObject({
    data: { customer: "Ann Plain", rep: SAM.rep, lines: [{ quantity: "3", rate: "90.00" }] },
  });
});

test("a delivery address that was just typed is worked out before any picture is made", async () => {
  const at = await quoteForAnn();
  at.send.setShippingDestination("12 Elm Street, Dayton, OH");
  at.send.makeQuotePicture();
  expect([at.toast, at.app.quotePictures.isOpen]).toEqual(["Wait for shipping by the mile to be worked out.", false]);
});

test.each<[string, (at: Quoting) => unknown]>([
  ["a line", at => at.send.setRate(lineID("B30_WS"), "99")],
  ["what only the file carries", at => at.send.setRate(lineID("B30_WS"), "100.001")],
  ["the paper", at => at.app.preferences.change({ quotePicturePaper: "a4" })],
  ["the company", at => at.app.preferences.change({ quoteCompany: { ...defaultCompany, phone: "" } })],
  ["the contact", at => changeContact(at, "(614) 555-0100")],
  ["a request to Zoho", at => at.send.createOrOpenQuoteDraft()],
  ["a newer picture", at => at.app.quotePictures.quotePictureSource()],
  ["a closed sheet", at => at.send.closePicture()],
])("a picture that is being painted is outdated by %s", async (_, change) => {
  const at = await quoteForAnn();
  const { quotePictures } = at.app;
  await quotePictures.quotePictureSource();
  const { snapshot } = quotePictures;
  const isCurrent = () => snapshot && quotePictures.isPictureCurrent(snapshot);
  expect(isCurrent()).toBe(true);
  await change(at);
  expect(isCurrent()).toBe(false);
});

test("pages are stale from a change of the contact until new ones are accepted", async () => {
  const at = await quoteForAnn();
  const { quotePictures } = at.app;
  await quotePictures.quotePictureSource();
  quotePictures.pictureAccepted();
  await changeContact(at, "(614) 555-0100");
  await quotePictures.quotePictureSource();
  expect(quotePictures.isQuotePictureStale).toBe(true);
  quotePictures.pictureAccepted();
  expect(quotePictures.isQuotePictureStale).toBe(false);
});

test.each<[string, (at: Quoting) => void]>([
  ["a sign-out", at => at.app.connection.disconnect()],
  ["a design", at => at.finishDesign(finishInTessan({ TK8_WS: 1 }))],
])("the picture goes with its quote at %s", async (_, end) => {
  const at = await quoteForAnn();
  at.send.makeQuotePicture();
  end(at);
  expect([panelState(at.app, "1.0.0", null).pictureRequest, at.app.covers.hasOpenSheet]).toEqual([null, false]);
});

test("the demo's made-up prices go out under nobody's name", async () => {
  const { app, quote, send } = await quoteForAnn();
  app.connection.useDemo();
  send.addSelectedToQuote();
  quote.picture.updateSheet({ prospectName: "Maria" });
  expect(await app.quotePictures.quotePictureSource()).toMatchObject({ data: { customer: "Maria", rep: null } });
});

test.each([
  { what: "total", changes: { total: 80 }, line: {}, says: "comes to $80.00" },
  { what: "lines", changes: {}, line: { item_id: "3", name: "W3030_WS", sku: "W3030_WS" }, says: "has other lines" },
  { what: "customer's name", changes: { customer_name: "Ann Reyes" }, line: {}, says: "is for Ann Reyes" },
])("a picture isn't made with the number of a quote that has another $what in Books", async each => {
  const at = await quoteForAnn();
  await at.create();
  at.service.delay = () => 100;
  at.changeInBooks(each.changes, each.line);
  at.send.makeQuotePicture();
  const { quotePictures } = at.app;
  const error = expect.stringContaining(`Quote QT-00001 ${each.says} in Zoho Books by now.`);
  expect(await quotePictures.quotePictureSource()).toEqual({ error });
  expect(await quotePictures.quotePictureSource()).toMatchObject({ data: { number: "", customer: "Ann Plain" } });
});
