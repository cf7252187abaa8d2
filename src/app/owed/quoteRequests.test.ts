import { describe, expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { Packaging } from "../../testing/people/packaging";
import { refundOf } from "../../testing/records/refunds";
import { START_CHECKOUT } from "../../testing/service/money/checkouts";
import { CREATE_LINK, PAYMENT_LINKS } from "../../testing/service/money/paymentLinks";
import { CREATE_COMBINED_LINK } from "../../testing/service/money/quotePackage";
import { recordClaim } from "../../testing/service/money/recordClaim";
import { RefundBook } from "../../testing/service/money/refundBook";
import { SquareImport } from "../../testing/service/money/squareImport";
import { SquareRegister } from "../../testing/service/money/squareRegister";
import { Documents } from "../../testing/service/zoho/zohoDocuments";

/** Kitchen's quote over $1,000.00. Payment is requested for it alone, or together with the bath's quote over $400.00. */
const KITCHEN = "501";

const quote = ({ service }: Packaging, id = KITCHEN) => service.zoho.of(Documents).find("quotes", id) ?? {};
const register = ({ service }: Packaging) => service.zoho.of(SquareRegister);
const change = ({ service }: Packaging, changes: object) =>
  service.zoho.of(Documents).change("quotes", KITCHEN, { ...changes });

/** Amounts of the payment links that the customer can still pay. */
const payable = ({ square }: Packaging) =>
  square.all.filter(({ step }) => step === "made").map(({ amount }) => amount.toString());

const problems = (at: Packaging) => (at.isOpen ? at.sheet.problems.join(" ") : at.section?.notice);

/** Claims a Square sale for the kitchen's quote, without a payment in Books yet. */
function claimBySquare({ service }: Packaging, books: "slow" | "stops"): void {
  const square = service.zoho.of(SquareImport);
  const sale = square.sale("sq-1000");
  const target = { kind: "quote", id: KITCHEN, number: "QT-501" } as const;
  const claim = { byName: "Robin", byMe: false, customerId: "201", target };
  if (!sale) throw new Error("There is no such sale.");
  if (books === "stops") square.stop(sale, claim);
  else square.changeSale(sale, { state: "claiming", claim });
}

/** Ways to request payment for the quote. Each prepares everything and returns the final press. */
const WAYS: { readonly [way: string]: (at: Packaging) => Promise<() => void> } = {
  async "a new link"(at) {
    at.send.closePackage();
    at.send.beginPaymentRequest();
    return () => at.send.requestPayment("501");
  },
  async "a new link once more"(at) {
    at.send.closePackage();
    at.service.next(CREATE_LINK, { answer: "dropped", landed: false });
    at.send.beginPaymentRequest();
    at.send.requestPayment("501");
    await at.settled();
    return () => at.send.requestPayment("501");
  },
  async Retry(at) {
    at.send.closePackage();
    at.send.beginPaymentRequest();
    return unfinished(at, () => at.send.requestPayment("501"));
  },
  async "Retry of a package"(at) {
    await choose(at, "502");
    const press = await unfinished(at, () => at.send.createPackageLink());
    at.send.closePackage();
    return press;
  },
  async "Copy link"(at) {
    at.send.closePackage();
    at.send.beginPaymentRequest();
    return handedOut(at, () => at.send.requestPayment("501"));
  },
  async "Copy link of a package"(at) {
    await choose(at, "502");
    const press = await handedOut(at, () => at.send.createPackageLink());
    at.send.closePackage();
    return press;
  },
  async "a package's link"(at) {
    await choose(at, "502");
    return () => at.send.createPackageLink();
  },
  async "Finish of a package"(at) {
    await choose(at, "502");
    await unfinished(at, () => at.send.createPackageLink());
    return () => at.send.createPackageLink();
  },
};

async function choose(at: Packaging, id: string): Promise<void> {
  at.send.toggleQuoteInPackage(id);
  await at.settled();
}

/** Requests a link while Square doesn't respond. Returns the press of Retry. */
async function unfinished(at: Packaging, ask: () => void): Promise<() => void> {
  at.square.squareAnswers = false;
  ask();
  await at.settled();
  at.square.squareAnswers = true;
  return () => at.send.retryPaymentLink(at.section?.links[0]?.id ?? "");
}

/** Creates a link, which is copied at once. Returns the press that copies it again. */
async function handedOut(at: Packaging, ask: () => void): Promise<() => void> {
  ask();
  await at.settled();
  at.copied.length = 0;
  return () => at.send.copyPaymentLink(at.section?.links[0]?.id ?? "");
}

const MEANWHILE: readonly {
  readonly when: string;
  readonly happens: (at: Packaging) => void;
  readonly says: RegExp;
}[] = [
  {
    when: "paid on Register",
    happens: at => register(at).collect(register(at).putOn(quote(at)).id),
    says: /was paid on Square Register/,
  },
  {
    when: "put on Register by a colleague",
    happens: at => void register(at).putOn(quote(at), "Dana Whitfield"),
    says: /is on Square Register for \$1,000.00/,
  },
  {
    when: "sold by a colleague's exchange",
    happens({ service }) {
      service.zoho.of(RefundBook).all = [refundOf({ exchangeQuoteId: KITCHEN })];
    },
    says: /is being sold by the exchange for invoice INV-501/,
  },
  { when: "invoiced", happens: at => change(at, { status: "invoiced" }), says: /has been invoiced/ },
  { when: "lowered in Books", happens: at => change(at, { total: 600 }), says: /changed|\$600.00/ },
  {
    when: "asked for by another link",
    happens: at => void at.square.makeFor([{ quote: quote(at), amount: dec("700"), deductions: [] }]),
    says: /changed|\$300.00|asked for \$1,700.00/,
  },
  {
    when: "paid ahead by a claimed Square sale",
    happens: at => recordClaim(at.service.zoho, 70_000, { kind: "quote", id: KITCHEN }),
    says: /changed|\$300.00|has paid \$700.00 and was asked for \$1,000.00/,
  },
  {
    when: "paid by a Square sale whose claim stopped part way",
    happens: at => claimBySquare(at, "stops"),
    says: /A Square sale of \$106.25 was claimed for quote QT-501/,
  },
  {
    when: "being paid by a Square sale that a colleague claims",
    happens: at => claimBySquare(at, "slow"),
    says: /A Square sale of \$106.25 is being claimed for quote QT-501/,
  },
  {
    when: "asked for in another package",
    happens: at =>
      void at.square.makeFor(["501", "503"].map(id => ({ quote: quote(at, id), amount: dec("200"), deductions: [] }))),
    says: /changed|\$800.00|asked for \$1,200.00/,
  },
];

describe.concurrent.each(Object.entries(WAYS))("%s", (_, way) => {
  test("is made while nothing has happened", async () => {
    const at = await Packaging.at();
    const press = await way(at);
    press();
    await at.settled();
    expect(payable(at)).toHaveLength(1);
    expect(problems(at) || null).toBeNull();
  });

  test.each(MEANWHILE)("asks for nothing that was $when meanwhile", async ({ happens, says }) => {
    const at = await Packaging.at();
    const press = await way(at);
    happens(at);
    const before = payable(at);
    press();
    await at.settled();
    expect(payable(at)).toEqual(before);
    expect(problems(at)).toMatch(says);
    expect(at.copied).toEqual([]);
  });
});

describe("of two requests at once one waits", () => {
  test("whatever they are, and until the first has ended", async () => {
    const { quoteRequests } = (await Packaging.at()).app;
    let fail = () => {};
    const first = quoteRequests.send(["501", "502"], "payment link", () => new Promise((_, reject) => (fail = reject)));
    const start = () => quoteRequests.send(["502"], "checkout", async () => "started");
    await expect(start()).rejects.toThrow("A payment link for quote QT-502 is still being made.");
    fail();
    await first.catch(() => {});
    expect(await start()).toBe("started");
  });

  test("a package's link for a Retry", async () => {
    const at = await Packaging.at();
    const retry = await WAYS["Retry of a package"]?.(at);
    const answerLate = at.service.hold(PAYMENT_LINKS);
    const asked = at.service.askedOf(PAYMENT_LINKS).length;
    retry?.();
    await expect.poll(() => at.service.askedOf(PAYMENT_LINKS).length).toBeGreaterThan(asked);
    at.send.beginPackage();
    await choose(at, "502");
    at.send.createPackageLink();
    await at.settled();
    const wait = "A payment link for quote QT-501 is still being made. Wait a moment, then try again.";
    expect(at.sheet.problems).toEqual([wait]);
    at.send.closePackage();
    answerLate();
    await at.settled();
    expect([payable(at), at.service.askedOf(CREATE_COMBINED_LINK).length]).toEqual([["1400"], 2]);
  });

  test("a new link for a Checkout that got no answer", async () => {
    const at = await Packaging.at();
    at.send.closePackage();
    await expect.poll(() => at.app.checkouts.startBlocker(KITCHEN)).toBeNull();
    register(at).squareAnswers = false;
    at.service.next(START_CHECKOUT, { answer: "dropped", landed: true });
    at.send.startCheckout(KITCHEN);
    await expect.poll(() => at.app.checkouts.starts.waitOf(KITCHEN)).not.toBeNull();
    at.send.beginPaymentRequest();
    at.send.requestPayment("501");
    await at.settled();
    expect([payable(at), at.section?.notice]).toEqual([[], expect.stringContaining("has to wait")]);
  });
});

test.each([
  {
    ask: "a new link",
    route: CREATE_LINK,
    says: "comes to $600.00 by now, and its customer was asked for $1,000.00. Cancel its link",
  },
  { ask: "a package's link", route: CREATE_COMBINED_LINK, says: "All of quote QT-501 has been paid or" },
])("$ask that arrives after its answer was lost isn't handed out once its quote owes less", async way => {
  const { ask, route, says } = way;
  const at = await Packaging.at();
  const press = await WAYS[ask]?.(at);
  at.service.next(route, { answer: "dropped" });
  press?.();
  await at.settled();
  at.square.make(at.service.zoho.of(Documents).find("quotes", "501") ?? {}, dec("1000"));
  change(at, { total: 600 });
  press?.();
  await at.settled();
  expect([at.square.all.length, at.copied]).toEqual([1, []]);
  expect(problems(at)).toContain(says);
});
