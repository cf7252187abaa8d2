import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Decimal } from "../../core/values/decimal";
import { squareCounter, squareDesk } from "../../testing/people/squareDesk";
import { SquareImport } from "../../testing/service/money/squareImport";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { documentsPane } from "../documents/documentsState";
import { panelState } from "../panel/panelState";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
type Desk = Awaited<ReturnType<typeof squareDesk>>;

/** Ann Smith has quote 701 over $100.00 and quote 702 over $400.00. Three Square sales were $100.00 each. */
function counter() {
  const service = squareCounter();
  const { zoho } = service;
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
  zoho
    .of(Documents)
    .set("quotes", [
      zohoDocument("quotes", "701", { total: 100, date: "2026-01-09", status: "sent" }),
      zohoDocument("quotes", "702", { total: 400, date: "2026-01-08", status: "sent" }),
    ]);
  const square = zoho.of(SquareImport);
  const sale = square.sale("sq-1000");
  if (sale) square.changeSale(sale, { amount: 10_000 });
  return service;
}

/** Opens Quotes with quote 701 selected. */
async function atQuotes(service = counter()) {
  const desk = await squareDesk(service);
  desk.app.search.search("", "quotes");
  await later(3);
  return desk;
}

async function minutes(count: number, ...desks: readonly Desk[]) {
  for (let tens = 0; tens < count * 6; tens += 1) {
    for (const { app } of desks) app.tick();
    await later(10);
  }
}

const detail = ({ app }: Desk) => documentsPane(app, app.documents.quotes).detail;
const problems = ({ app }: Desk) => panelState(app, "1.0.0", null).quotePackage?.problems ?? [];

/**
 * Claims sale sq-1002 for the selected quote, which stops halfway. The user of `by` then undoes the claim in the review
 * queue.
 */
async function stoppedAndUndone(sam: Desk, by: Desk) {
  sam.square.books = "stops";
  await sam.claim("sq-1002");
  sam.square.books = "answers";
  await sam.send("closeSquareClaim");
  await by.send("showSquareSales", "review");
  const item = by.sheet.review.rows.at(-1)?.id ?? "";
  await by.send("actOnSquareReview", item, "undo_claim", "Wrong quote", "", false);
  await by.send("closeSquareSales");
  await minutes(1, sam, by);
  expect(sam.square.sale("sq-1002")?.state).toBe("unclaimed");
}

test.each(["oneself", "a colleague"])("a stopped claim that %s has undone isn't said to have stopped", async who => {
  const service = counter();
  const sam = await atQuotes(service);
  await stoppedAndUndone(sam, who === "oneself" ? sam : await atQuotes(service));
  expect(sam.waiting()).toEqual([]);
});

test("after an undone claim the right sale can be claimed for the quote", async () => {
  const sam = await atQuotes();
  await stoppedAndUndone(sam, sam);
  await sam.send("openSquareClaim");
  expect(sam.sheet.claim?.owed).toBe("Quote total: $100.00");
  await sam.send("claimSquareSale", "sq-1000");
  expect(sam.toasts).toContain("Square sale of $100.00 claimed for quote QT-701");
});

test("a sale whose claim for the wrong quote was undone is offered for the right one", async () => {
  const sam = await atQuotes();
  await stoppedAndUndone(sam, sam);
  sam.app.search.records.moveSelection(1);
  await later(3);
  await sam.send("openSquareClaim");
  expect(sam.sheet.claim?.sales.map(({ id }) => id)).toContain("sq-1002");
});

test("a package that had to wait for a claim goes on once that has ended", async () => {
  const service = counter();
  const [sam, lee] = [await atQuotes(service), await atQuotes(service)];
  await lee.send("beginPackage");
  await lee.send("toggleQuoteInPackage", "702");
  await later(2);
  sam.square.books = "slow";
  await sam.claim("sq-1002");
  await lee.send("createPackageLink");
  await later(2);
  expect(problems(lee)[0]).toContain("A Square sale of $100.00 is being claimed");
  sam.square.books = "answers";
  await minutes(1, sam, lee);
  expect(sam.toasts).toContain("Square sale of $100.00 claimed for quote QT-701");
  expect(problems(lee).join()).not.toContain("Wait until Zoho Books has");
});

test("why a Checkout and a link had to wait for a claim isn't said any more once that has ended", async () => {
  const service = counter();
  const [sam, lee] = [await atQuotes(service), await atQuotes(service)];
  sam.square.books = "slow";
  await sam.claim("sq-1002");
  await lee.send("startCheckout", "701");
  await lee.send("beginPaymentRequest");
  await lee.send("requestPayment", "701");
  await later(2);
  expect(detail(lee)?.checkout?.notice).toContain("Wait until Zoho Books has");
  sam.square.books = "answers";
  await minutes(1, sam, lee);
  expect([detail(lee)?.checkout?.notice, detail(lee)?.square?.notice]).toEqual([null, null]);
});

test("whoever claims a sale over what is left is told of the link by which the customer can still pay", async () => {
  const service = counter();
  const sam = await atQuotes(service);
  const quote = service.zoho.of(Documents).find("quotes", "701") ?? {};
  service.zoho.of(SquareLinks).makeFor([{ quote, amount: Decimal.of(50), deductions: [] }]);
  await sam.send("refreshPaymentLinks");
  await sam.claim("sq-1002"); // The app asks first: "only $50.00 is left to pay … Claim it once more only if it paid for something else too."
  await sam.send("claimSquareSale", "sq-1002");
  expect(sam.toasts).toEqual(["Square sale of $100.00 claimed for quote QT-701"]);
  await minutes(1, sam);
  expect(detail(sam)?.square?.outdated ?? sam.waiting()[0] ?? "").toContain("Cancel its link");
});
