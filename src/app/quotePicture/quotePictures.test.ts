import { expect, test, vi } from "vitest";
import { defaultCompany, STALE_PICTURE_NUMBER, STALE_PICTURE_REP } from "../../core/quotePicture/picture";
import { lineID, Quoting } from "../../testing/people/quoting";
import { SAM } from "../../testing/service/account";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { panelState } from "../panel/panelState";
import { WAYS_OUT } from "../quote/out/waysOut";

async function changeContact(at: Quoting, phone: string): Promise<void> {
  at.service.person = { ...SAM, rep: { name: "Sam Ortiz", phone } };
  at.app.payments.refreshAccount();
  await expect.poll(() => at.app.payments.account.isCurrent).toBe(true);
}

test("a quote that can't be pictured says why, and two wishes make one picture", async () => {
  const at = await Quoting.with("B30_WS");
  const { quotePictures, covers } = at.app;
  at.send.makeQuotePicture();
  const error = "Enter the customer's name for the quote picture.";
  expect([at.toast, at.pane.picture.nameRequest]).toEqual([`${WAYS_OUT.picture.missed} ${error}`, 1]);
  expect(await quotePictures.quotePictureSource()).toEqual({ error });
  expect([quotePictures.pictureRequest, covers.hasOpenSheet]).toEqual([0, false]);

  await at.choose("Ann");
  at.send.switchMode("customers");
  at.send.makeQuotePicture();
  at.send.makeQuotePicture();
  expect([quotePictures.pictureRequest, covers.hasOpenSheet, at.quote.isPresented]).toEqual([1, true, true]);
});

test("a quantity that was just typed is on the picture, with its price from the list", async () => {
  const at = await Quoting.forAnn("B30_WS");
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
  const at = await Quoting.forAnn("B30_WS");
  at.send.setShippingDestination("12 Elm Street, Dayton, OH");
  at.send.makeQuotePicture();
  expect([at.pane.blocker, at.app.quotePictures.isOpen]).toEqual([WAYS_OUT.picture.waits, false]);
  await at.atRest();
  expect([at.pane.totals.shipping, at.app.quotePictures.isOpen]).toEqual(["$75.00", true]);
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
  const at = await Quoting.forAnn("B30_WS");
  const { quotePictures } = at.app;
  await quotePictures.quotePictureSource();
  const { snapshot } = quotePictures;
  const isCurrent = () => snapshot && quotePictures.isPictureCurrent(snapshot);
  expect(isCurrent()).toBe(true);
  await change(at);
  expect(isCurrent()).toBe(false);
});

test("pages are stale from a change of the contact until new ones are accepted", async () => {
  const at = await Quoting.forAnn("B30_WS");
  const { quotePictures } = at.app;
  await quotePictures.quotePictureSource();
  quotePictures.pictureAccepted();
  await changeContact(at, "(614) 555-0100");
  await quotePictures.quotePictureSource();
  expect(quotePictures.whyStale).toBe(STALE_PICTURE_REP);
  quotePictures.pictureAccepted();
  await at.create(); // A missing quote number doesn't make the pages stale.
  expect(quotePictures.whyStale).toBeNull();
});

test.each<[string, (at: Quoting) => void]>([
  ["a sign-out", at => at.app.connection.disconnect()],
  ["a design", at => at.finishDesign(finishInTessan({ TK8_WS: 1 }))],
])("the picture goes with its quote at %s", async (_, end) => {
  const at = await Quoting.forAnn("B30_WS");
  at.send.makeQuotePicture();
  end(at);
  expect([panelState(at.app, "1.0.0", null).pictureRequest, at.app.covers.hasOpenSheet]).toEqual([null, false]);
});

test("the demo's made-up prices go out under nobody's name", async () => {
  const { app, quote, send } = await Quoting.forAnn("B30_WS");
  app.connection.useDemo();
  send.addSelectedToQuote();
  quote.picture.updateSheet({ prospectName: "Maria" });
  expect(await app.quotePictures.quotePictureSource()).toMatchObject({ data: { customer: "Maria", rep: null } });
});

test.each<{ what: string; change: (at: Quoting) => void; says: string }>([
  {
    what: "another total",
    change: at => at.changeInBooks({ total: 80 }),
    says: "comes to $80.00 in Zoho Books by now",
  },
  {
    what: "other lines for the same total",
    change: at => at.changeInBooks({}, { item_id: "3", name: "W3030_WS", sku: "W3030_WS" }),
    says: "has other lines in Zoho Books by now",
  },
  {
    what: "another customer's name",
    change: at => at.changeInBooks({ customer_name: "Ann Reyes" }),
    says: "is for Ann Reyes in Zoho Books by now",
  },
  {
    what: "nothing",
    change: at => at.service.zoho.of(Documents).set("quotes", []),
    says: "Zoho Books no longer has quote QT-00001",
  },
])(
  "no picture is made with the number of a quote that has $what in Books, and the next press makes one",
  async each => {
    const at = await Quoting.forAnn("B30_WS");
    await at.create();
    at.service.delay = () => 100;
    each.change(at);
    const { quotePictures } = at.app;
    at.send.makeQuotePicture();
    const error = expect.stringContaining(each.says);
    expect(await quotePictures.quotePictureSource()).toEqual({ error });
    expect(at.notice).toEqual(error);
    expect(await quotePictures.quotePictureSource()).toMatchObject({ data: { number: "", customer: "Ann Plain" } });
  },
);

test("Books is asked only for its own number, and holds up no picture, whose pages are stale once it answers", async () => {
  const at = await Quoting.forAnn("B30_WS");
  const { quotePictures } = at.app;
  at.quote.picture.updateSheet({ number: "7" });
  await at.create();
  const quote = `${ZOHO}?path=estimates/${at.quote.state.createdEstimate?.id}`;
  const { length: before } = at.service.askedOf(quote);
  await quotePictures.quotePictureSource();
  expect(at.service.askedOf(quote)).toHaveLength(before);

  at.send.undoQuote();
  at.changeInBooks({ total: 80 });
  const release = at.service.hold(quote);
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const source = quotePictures.quotePictureSource();
  await vi.advanceTimersByTimeAsync(4_000);
  vi.useRealTimers();
  expect(await source).toMatchObject({ data: { number: "QT-00001" } });
  quotePictures.pictureAccepted();
  expect(quotePictures.whyStale).toBeNull();
  release();
  await expect.poll(() => quotePictures.whyStale).toBe(STALE_PICTURE_NUMBER);
});
