import { expect, test, vi } from "vitest";
import { MAKER } from "../../../core/maker";
import { testWindows } from "../../../testing/people/models";
import { lineID, Quoting, type ShopSKU } from "../../../testing/people/quoting";
import { linkPayload } from "../../../testing/service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";
import { runPalettePick } from "../../palette/palettePicks";

const B30 = lineID("B30_WS");

async function withBrowser(...skus: readonly ShopSKU[]) {
  const at = await Quoting.with(...skus);
  const openURL = vi.spyOn(at.app.options.platform, "openURL");
  const received = () => openURL.mock.calls.map(([address]) => linkPayload(address));
  const open = async () => {
    at.send.openQuoteInPlandrel();
    await at.atRest();
    return received().at(-1);
  };
  return { at, openURL, received, open };
}

test("the link names the customer, and the Books quote for as long as the quote is that one", async () => {
  const { at, open } = await withBrowser("B30_WS", "HINGE_SC");
  expect(Object.keys((await open()) ?? {})).toEqual(["items", "version"]);
  expect(at.toast).toBe("Opening 2 SKUs in the Plandrel");
  await at.choose("Ann");
  expect(await open()).toMatchObject({ booksOrganizationId: MAKER.organizationID, customerId: "11" });
  await at.pressCreate();
  expect((await open())?.booksQuote?.number).toBe("QT-00001");
  expect(at.notice).toBe("Draft QT-00001 created in Zoho Books.");
  at.send.setShippingText("25");
  expect(await open()).not.toHaveProperty("booksQuote");
});

test("the demo names nobody", async () => {
  const { at, open } = await withBrowser();
  at.app.connection.useDemo();
  at.send.addSelectedToQuote();
  await at.choose("");
  expect(at.pane.customer).not.toBeNull();
  expect(Object.keys((await open()) ?? {})).toEqual(["items", "version"]);
  expect(at.toast).toBe("Opening 1 SKU in the Plandrel");
});

test("without a SKU nothing opens, and the palette opens a quote that is hidden", async () => {
  const { at, open, received } = await withBrowser();
  expect([at.pane.plandrelDisabled, await open()]).toEqual([true, undefined]);
  expect(at.toast).toContain("Add an item with a SKU to open this quote in the Plandrel.");
  await at.add("B30_WS");
  expect(at.pane.plandrelDisabled).toBe(false);
  at.quote.hide();
  at.app.palette.open();
  runPalettePick(at.app, "quote.plandrel", testWindows());
  await expect.poll(received).toMatchObject([{ items: [{ sku: "B30_WS" }] }]);
});

test("a quantity that still waits for its price is in the link", async () => {
  const { at, received } = await withBrowser("B30_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.setQuantity(B30, "12");
  at.send.openQuoteInPlandrel();
  release();
  await expect.poll(received).toMatchObject([{ items: [{ quantity: 12 }] }]);
});

test("a browser that doesn't open is told of, until one does", async () => {
  const { at, open, openURL } = await withBrowser("B30_WS");
  const browser = { fail: (_: Error) => {} };
  openURL.mockReturnValueOnce(new Promise((_, fail) => Object.assign(browser, { fail })));
  await open();
  expect(at.toast).not.toContain("Opening");
  browser.fail(new Error("No browser."));
  await at.atRest();
  expect(at.pane.notice).toEqual({ text: expect.stringContaining("didn't open"), isProblem: true });
  expect(at.toast).toBe(at.notice);
  await open();
  expect([at.toast, at.pane.notice]).toEqual(["Opening 1 SKU in the Plandrel", null]);
});

test("the link is kept through what doesn't change it", async () => {
  const at = await Quoting.forAnn("B30_WS");
  const link = at.quote.plandrel.plandrelLink;
  at.send.setQuery("w30");
  at.send.setShippingText("25");
  expect(at.quote.plandrel.plandrelLink).toBe(link);
});
