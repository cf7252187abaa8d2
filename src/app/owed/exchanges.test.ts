import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { heldFiles } from "../../testing/computer/heldFiles";
import { arrive, paidSale, refundCounter, serviceFor } from "../../testing/people/refundCounter";
import { signedInFiles } from "../../testing/people/signedIn";
import { START_CHECKOUT } from "../../testing/service/money/checkouts";
import { START_REFUND } from "../../testing/service/money/refunds";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { SquareRegister } from "../../testing/service/money/squareRegister";
import { connectionWith } from "../../testing/service/plandrel";
import type { Asked } from "../../testing/service/standIn";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { checkoutSection } from "../checkout/checkoutState";
import { squareSection } from "../paymentLinks/paymentLinksState";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Counter = Awaited<ReturnType<typeof refundCounter>>;

/** Appears in the notice when quote QT-701 can't be paid, because an exchange will sell it. */
const EXCHANGE = "exchange for invoice INV-501";

const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

function counter(person = "Sam", zoho = paidSale()): Promise<Counter> {
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
  return refundCounter(serviceFor(person, zoho), { files: signedInFiles(connectionWith()) });
}

async function chooseExchange(at: Counter): Promise<void> {
  await at.choose();
  await at.send("refundKind", "501", "exchange");
  await at.send("refundQuote", "501", "QT-701");
}

/** Tries to take payment for the quote by Checkout and by payment link. Returns both notices. */
async function sellQuote({ app, send, service }: Counter): Promise<readonly (string | null | undefined)[]> {
  app.search.search("", "quotes");
  await later(10);
  await send("startCheckout", "701");
  await send("beginPaymentRequest");
  await send("requestPayment", "701");
  await later(10);
  const [quote] = app.documents.quotes.records;
  if (!quote) throw new Error("The quote isn't there.");
  const { zoho } = service;
  expect([zoho.of(SquareLinks).all, zoho.of(SquareRegister).all]).toEqual([[], []]);
  const { message, notice } = checkoutSection(app, quote);
  return [message ?? notice, squareSection(app, quote)?.notice];
}

const MEANWHILE: readonly { readonly what: string; readonly happens: (at: Counter) => Promise<Counter> }[] = [
  { what: "", happens: async at => at },
  {
    what: " after a visit to the demo",
    async happens(at) {
      at.app.connection.useDemo();
      await later(1);
      at.app.connection.returnToConnectedCatalog();
      return at;
    },
  },
  { what: " after a new start", happens: ({ service, files }) => refundCounter(service, { files }) },
  {
    what: " after a new start at which another program had its notes",
    async happens({ service, files }) {
      vi.spyOn(console, "error").mockReturnValue();
      let isHeld = true;
      const held = heldFiles(files, name => isHeld && name.includes("refund-starts"));
      const at = await refundCounter(service, { files: held });
      expect((await sellQuote(at))[1]).toContain("Another program has the file open");
      isHeld = false;
      return at;
    },
  },
  {
    what: " after the computer's clock was set back",
    async happens(at) {
      vi.setSystemTime(Date.now() - 60_000);
      return at;
    },
  },
];

test.each(MEANWHILE)("an exchange sells its quote alone$what, as long as it may still arrive", async ({ happens }) => {
  const before = await counter();
  await chooseExchange(before);
  before.service.next(START_REFUND, { answer: "dropped", landed: false });
  await before.send("startRefund", "501");
  const at = await happens(before);
  const unclear = expect.stringContaining("can't tell yet whether an exchange for invoice INV-501 is selling");
  expect(await sellQuote(at)).toEqual([unclear, unclear]);
  await later(8 * 60);
  await arrive(at.service, at.service.askedOf(START_REFUND)[0] as Asked);
  await later(8 * 60);
  const [, link] = await sellQuote(at);
  expect(link).toContain(`is being sold by the ${EXCHANGE}`);
});

test.each(MEANWHILE)("a quote that is being put on Register is sold in no other way$what", async ({ happens }) => {
  const before = await counter();
  before.service.zoho.of(SquareRegister).squareAnswers = false;
  before.app.search.search("", "quotes");
  await later(10);
  await before.send("startCheckout", "701");
  const [, link] = await sellQuote(await happens(before));
  expect(link).toContain("can't tell yet whether quote QT-701 is on Square Register");
});

test("a colleague's exchange sells its quote alone", async () => {
  const dana = await counter("Dana");
  const sam = await counter("Sam", dana.service.zoho);
  await chooseExchange(dana);
  await dana.send("startRefund", "501");
  expect((await sellQuote(sam))[1]).toContain(`is being sold by the ${EXCHANGE}`);
  await dana.check();
  for (const refund of dana.book.all) dana.book.end(refund, "closed");
  expect((await sellQuote(sam))[0]).toContain(`was sold by the ${EXCHANGE}. What is still owed is on invoice INV-`);
});

test("an exchange waits until it is known what became of its quote's Checkout", async () => {
  const at = await counter();
  at.app.search.search("", "quotes");
  await later(10);
  at.service.zoho.of(SquareRegister).squareAnswers = false;
  at.service.next(START_CHECKOUT, { answer: "dropped", landed: true });
  await at.send("startCheckout", "701");
  at.app.search.search("", "invoices");
  await later(1);
  await chooseExchange(at);
  await at.send("startRefund", "501");
  expect(at.section.editor?.problem).toContain(
    "whether quote QT-701 is on Square Register, so an exchange has to wait",
  );
  expect(at.book.all).toEqual([]);
});
