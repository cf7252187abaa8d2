import { PDFDocument } from "pdf-lib";
import { describe, expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { annsHome, Packaging } from "../../testing/people/packaging";
import { SAM } from "../../testing/service/account";
import { MemoryService } from "../../testing/service/memoryService";
import { CREATE_LINK } from "../../testing/service/money/paymentLinks";
import { CREATE_COMBINED_LINK, FIND_GIFT_CARD, QUOTE_PACKAGE } from "../../testing/service/money/quotePackage";
import { recordClaim } from "../../testing/service/money/recordClaim";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { SquareRegister } from "../../testing/service/money/squareRegister";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { panelState } from "../panel/panelState";

const GIFT_CARD = "7783320000001234";

test("the customer pays several quotes with one link, less what they have paid already", async () => {
  const at = await Packaging.at(["502"]);
  expect(at.sheet).toMatchObject({ canCreate: true, createLabel: "Create payment link", problems: [] });
  expect(at.charges).toEqual(["1000.00", "400.00", "$1,400.00"]);
  at.send.toggleDeduction("601");
  at.send.moveDeduction("601", "502");
  expect(at.charges).toEqual(["1000.00", "250.00", "$1,250.00"]);
  at.send.setPackageCharge("501", "$500.00");
  at.send.createPackageLink();
  at.send.setPackageCharge("501", "900");
  at.send.toggleQuoteInPackage("503");
  at.send.closePackage();
  expect(at.sheet).toMatchObject({ isMakingLink: true, canCreate: false });
  await at.settled();
  expect(at.sheet).toMatchObject({
    link: { amount: "$750.00", status: "Waiting for payment", isCopied: true },
    createLabel: "Payment link made",
    canCreate: false,
    problems: [],
  });
  expect([at.copied, at.toast]).toEqual([[at.sheet.link?.url], "Square link for quotes QT-501, QT-502 copied"]);
  at.send.closePackage();
  expect(at.app.toast.text).toBeNull(); // The sheet has already shown the message.
  expect(at.section?.links).toMatchObject([
    {
      amount: "$500.00",
      combined: "Part of one $750.00 payment link for quotes QT-501 and QT-502, less deposit RET-601 ($150.00).",
    },
  ]);
});

test.each([
  { answer: "arrives", fault: { late: 0 } },
  { answer: "is lost", fault: { answer: "dropped", landed: true } },
] as const)(
  "a package opens again with its link's amounts, and finishes it when the answer $answer",
  async ({ fault }) => {
    const at = await Packaging.at(["502"]);
    at.square.squareAnswers = false;
    at.send.setPackageCharge("502", "120");
    at.send.createPackageLink();
    await at.settled();
    const problem = "Square didn't answer, so this link isn't finished. Choose Retry.";
    expect(at.sheet).toMatchObject({ createLabel: "Finish payment link", link: { url: null, problem }, problems: [] });
    at.send.closePackage();
    at.send.beginPackage();
    at.send.toggleQuoteInPackage("502");
    await at.settled();
    expect(at.charges).toEqual(["1000.00", "120.00", "$1,120.00"]);
    at.square.squareAnswers = true;
    at.service.next(CREATE_COMBINED_LINK, fault);
    at.send.createPackageLink();
    await at.settled();
    expect(at.copied).toEqual([at.sheet.link?.url]);
    expect(at.square.all).toHaveLength(1);
  },
);

test.each([0, 300])("a link whose answer was lost is copied, with answers %i ms late", async late => {
  const at = await Packaging.at(["502"]);
  at.service.delay = () => late;
  at.service.next(CREATE_COMBINED_LINK, { answer: "dropped", landed: true });
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet).toMatchObject({
    link: { amount: "$1,400.00", status: "Waiting for payment", isCopied: true },
    createLabel: "Payment link made",
    problems: [],
  });
  expect(at.copied).toEqual([at.sheet.link?.url]);
});

test("a link with other amounts that is found after an answer was lost isn't copied, and the sheet says so", async () => {
  const at = await Packaging.at(["502"]);
  const lose = at.service.lose(CREATE_COMBINED_LINK, { landed: false });
  at.send.createPackageLink();
  await expect.poll(() => at.service.askedOf(CREATE_COMBINED_LINK)).toHaveLength(1);
  const quotes = at.service.zoho.of(Documents);
  const shares = ["501", "502"].map(id => ({ quote: quotes.find("quotes", id) ?? {}, amount: dec("300") }));
  at.square.makeFor(shares.map(share => ({ ...share, deductions: [] })));
  lose();
  await at.settled();
  expect([at.charges, at.copied]).toEqual([["300.00", "300.00", "$600.00"], []]);
  expect(at.sheet.problems).toEqual(["These quotes have a payment link already. Its amounts are shown now."]);
});

test.each([
  { meanwhile: "nothing", says: [], copies: 1 },
  {
    meanwhile: "paid",
    says: [
      "All of quote QT-501 has been paid or asked for already. Leave it out, or cancel its payment link first.",
      "All of quote QT-502 has been paid or asked for already. Leave it out, or cancel its payment link first.",
      "These quotes have changed meanwhile. Check the amounts, then create the link.",
    ],
    copies: 0,
  },
])(
  "a link that arrives after its answer was lost isn't made twice when $meanwhile happened since",
  async ({ meanwhile, says, copies }) => {
    const at = await Packaging.at(["502"]);
    at.service.next(CREATE_COMBINED_LINK, { answer: "dropped" });
    at.send.createPackageLink();
    await at.settled();
    expect(at.sheet).toMatchObject({ link: null, canCreate: true });
    expect(at.sheet.problems).toHaveLength(1);
    const quotes = at.service.zoho.of(Documents);
    const share = (id: string, amount: string) => ({
      quote: quotes.find("quotes", id) ?? {},
      amount: dec(amount),
      deductions: [],
    });
    const link = at.square.makeFor([share("501", "1000"), share("502", "400")]);
    if (meanwhile === "paid") {
      at.square.pay(link.id);
      at.square.check(at.square.find(link.id) ?? link);
    }
    at.send.createPackageLink();
    await at.settled();
    expect(at.square.all).toHaveLength(1);
    expect(at.sheet.problems).toEqual(says);
    expect(at.copied).toHaveLength(copies);
  },
);

test.each([
  { when: "just made", refreshes: false },
  { when: "read again", refreshes: true },
])("a link with other amounts than the package's own, $when, is said to come on top of it", async ({ refreshes }) => {
  const at = await Packaging.at(["502"]);
  at.send.setPackageCharge("501", "50");
  at.send.createPackageLink();
  await at.settled();
  if (refreshes) at.send.refreshPackage();
  await at.settled();
  expect(at.sheet.problems).toEqual([]);
  at.send.setPackageCharge("501", "500");
  const onTop =
    "These quotes already have a payment link for $450.00. A new one comes on top of it: to replace it, cancel it first under one of the quotes.";
  expect(at.sheet.problems).toEqual(["Quote QT-502 has $0.00 left, so it can't be asked for $400.00.", onTop]);
  at.send.setPackageCharge("501", "50.00");
  expect(at.sheet.problems).toEqual([]);
});

test("a package's deductions aren't suggested under its quote, and its link counts as copied until the sheet closes", async () => {
  const at = await Packaging.at(["502"]);
  at.send.toggleDeduction("601");
  at.send.createPackageLink();
  await at.settled();
  at.send.closePackage();
  at.send.beginPaymentRequest();
  expect(at.section?.form?.amount).toBe("0.00");
  at.send.beginPackage();
  at.send.toggleQuoteInPackage("502");
  await at.settled();
  expect(at.sheet.link).toMatchObject({ amount: "$1,250.00", isCopied: false });
});

test("no package's link is made while one of its quotes waits for its own", async () => {
  const at = await Packaging.at();
  at.send.closePackage();
  at.service.hold(CREATE_LINK);
  at.send.beginPaymentRequest();
  at.send.setPaymentAmount("501", "600");
  at.send.requestPayment("501");
  at.send.beginPackage();
  at.send.toggleQuoteInPackage("502");
  await at.settled();
  at.send.createPackageLink();
  expect(at.sheet.problems).toEqual([
    "A payment link for quote QT-501 is still being made. Wait a moment, then try again.",
  ]);
});

test.each([
  { what: "another quote is ticked", does: (at: Packaging) => at.send.toggleQuoteInPackage("503"), more: ["250.00"] },
  { what: "the package is read again", does: (at: Packaging) => at.send.refreshPackage(), more: [] },
])("what was typed and placed stays when $what", async ({ does, more }) => {
  const at = await Packaging.at(["502"]);
  at.send.toggleDeduction("601");
  at.send.moveDeduction("601", "502");
  at.send.setPackageCharge("501", "$500");
  does(at);
  await at.settled();
  expect(at.charges.slice(0, -1)).toEqual(["$500", "250.00", ...more]);
  expect(at.sheet.problems).toEqual([]);
  at.service.zoho.of(Documents).change("quotes", "501", { total: 300 });
  at.send.refreshPackage();
  await at.settled();
  expect(at.charges.slice(0, -1)).toEqual(["300.00", "250.00", ...more]);
  expect(at.sheet.problems).toEqual(["Less is left than you had typed. Check the amounts."]);
});

test("a package's own link counts for any other amounts, and so does what it deducts", async () => {
  const at = await Packaging.at(["502"]);
  at.send.toggleDeduction("601");
  at.send.setPackageCharge("501", "300");
  at.send.setPackageCharge("502", "100");
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet).toMatchObject({ createLabel: "Payment link made", problems: [] });
  at.send.setPackageCharge("501", "600");
  const onTop = expect.stringMatching(/^These quotes already have a payment link for \$400.00. /);
  expect(at.sheet.problems).toEqual([
    "Quote QT-501 has $550.00 left, so it can't be asked for $600.00 after $150.00 of deposits and credits.",
    "Deposit RET-601 has only $0.00 left to deduct.",
    onTop,
  ]);
  at.send.toggleDeduction("601");
  at.send.setPackageCharge("501", "550");
  expect(at.sheet.problems).toEqual([onTop]);
  expect(at.sheet.funds?.rows).toHaveLength(1);
  at.send.createPackageLink(); // Created at once, because the quotes haven't changed since the first link.
  await at.settled();
  expect(at.square.all.map(({ amount }) => amount)).toEqual([dec("650"), dec("400")]);
});

test("a package's link that has been paid isn't what its summary asks for", async () => {
  const at = await Packaging.at(["502"]);
  at.send.setPackageCharge("501", "500");
  at.send.createPackageLink();
  await at.settled();
  at.square.pay(at.square.all[0]?.id ?? "");
  at.savePdf();
  await at.settled();
  expect(at.saved).toEqual([]);
  expect(at.sheet.link).toBeNull();
  expect(at.sheet.problems).toContain("These quotes have changed meanwhile. Check the amounts, then save the PDF.");
});

test("a package's PDF has the same amounts on its summary as on its quotes", async () => {
  const at = await Packaging.at(["502"]);
  at.service.zoho.of(Documents).change("quotes", "501", { total: 1300 });
  at.savePdf();
  await at.settled();
  expect([at.saved, at.charges]).toEqual([[], ["1300.00", "400.00", "$1,700.00"]]);
  at.savePdf();
  await at.settled();
  const pages = Buffer.from(at.saved[0]?.pdf ?? []).toString("latin1");
  expect([pages.includes("$1,300.00"), pages.includes("$1,000.00")]).toEqual([true, false]);
});

test("nothing is said of a quote's customer before they have been read", async () => {
  const at = await Packaging.at();
  at.send.closePackage();
  at.app.documents.quotes.reveal("999", { number: "QT-999" });
  const unread = "Tessan hasn't read yet whose record this is.";
  expect(at.section?.combineProblem).toBe(unread);
  expect(panelState(at.app, "1.0.0", null).documents?.detail?.squareSale).toMatchObject({
    canClaim: false,
    hint: unread,
  });
});

test("a quote that is known to be paid is in no package", async () => {
  const at = await Packaging.at();
  at.send.closePackage();
  const register = at.service.zoho.of(SquareRegister);
  register.collect(register.putOn(at.service.zoho.of(Documents).find("quotes", "501") ?? {}).id);
  at.app.checkouts.read("501");
  await at.settled();
  const paid = "Quote QT-501 was paid on Square Register, so nothing is left to ask for.";
  expect(at.section?.combineProblem).toBe(paid);
  at.send.beginPackage();
  expect(at.isOpen).toBe(false);
  at.send.beginPaymentRequest();
  expect(at.section).toMatchObject({ form: null, canRequest: false, other: paid });
  at.app.search.records.moveSelection(1);
  at.send.beginPackage();
  expect(at.sheet.quotes.map(({ id }) => id)).toEqual(["502", "503"]);
});

describe("a deposit that was paid for one of the quotes", () => {
  const DEPOSIT = "6100001";
  const deductionIn = ({ sheet }: Packaging) => sheet.funds?.rows.find(({ id }) => id === DEPOSIT)?.deduction;

  async function withDeposit(quoteID: string, others: readonly string[]): Promise<Packaging> {
    const zoho = annsHome();
    zoho.of(SquareLinks); // Created before the deposit, or it would take the deposit for one of its links.
    recordClaim(zoho, 30_000, { kind: "quote", id: quoteID });
    return Packaging.at(others, new MemoryService(zoho));
  }

  test("comes off that quote, until the person decides otherwise", async () => {
    const at = await withDeposit("502", ["502"]);
    const plan = () => [deductionIn(at)?.estimateID, ...at.charges];
    expect(plan()).toEqual(["502", "1000.00", "100.00", "$1,100.00"]);
    at.send.moveDeduction(DEPOSIT, "501");
    at.send.refreshPackage();
    await at.settled();
    expect(plan()).toEqual(["501", "700.00", "400.00", "$1,100.00"]);
    at.send.toggleDeduction(DEPOSIT);
    expect(plan()).toEqual([undefined, "1000.00", "100.00", "$1,100.00"]);
  });

  test("counts once when a package's link deducts it", async () => {
    const at = await withDeposit("501", ["502"]);
    at.send.setPackageCharge("501", "200");
    at.send.createPackageLink();
    await at.settled();
    at.send.toggleDeduction(DEPOSIT);
    expect(at.sheet.summary?.rows[0]?.earlier).toBe("−$500.00");
    at.send.closePackage();
    at.send.beginPaymentRequest();
    at.send.requestPayment("501");
    await at.settled();
    expect(at.square.all[0]?.amount).toEqual(dec("500"));
  });

  test("counts toward it also when it isn't ticked", async () => {
    const at = await withDeposit("501", ["502"]);
    at.send.setPackageCharge("501", "600");
    at.send.toggleDeduction(DEPOSIT);
    at.send.toggleQuoteInPackage("502");
    at.send.toggleQuoteInPackage("503");
    await at.settled();
    expect([deductionIn(at), at.charges]).toEqual([null, ["600", "250.00", "$850.00"]]);
    expect(at.sheet.summary?.rows[0]).toMatchObject({ earlier: "−$300.00", deducted: "—" });
    at.send.setPackageCharge("501", "1000");
    expect(at.sheet.problems).toEqual(["Quote QT-501 has $700.00 left, so it can't be asked for $1,000.00."]);
  });

  test("isn't offered for other quotes, unless its own came to nothing", async () => {
    const at = await withDeposit("501", []);
    at.send.closePackage();
    at.app.search.records.moveSelection(1);
    at.send.beginPackage();
    at.send.toggleQuoteInPackage("503");
    await at.settled();
    expect(deductionIn(at)).toBeUndefined();
    at.service.zoho.of(Documents).change("quotes", "501", { status: "declined" });
    at.send.refreshPackage();
    await at.settled();
    expect(deductionIn(at)).toBeNull();
  });
});

test.each([
  { paid: "200", charges: ["300.00", "400.00", "$700.00"], earlier: ["−$200.00", "—", "−$200.00"] },
  { paid: "600", charges: ["0.00", "300.00", "$300.00"], earlier: ["−$500.00", "−$100.00", "−$600.00"] },
])("of a package's link of which $paid was paid only the rest is due", async ({ paid, charges, earlier }) => {
  const at = await Packaging.at(["502"]);
  at.send.setPackageCharge("501", "500");
  at.send.createPackageLink();
  await at.settled();
  at.square.pay(at.square.all[0]?.id ?? "", dec(paid));
  at.savePdf();
  await at.settled();
  const { summary, link, problems } = at.sheet;
  expect([at.charges, [...(summary?.rows ?? []), summary].map(row => row?.earlier)]).toEqual([charges, earlier]);
  expect([link?.status, problems]).toEqual([
    "Partly paid",
    ["These quotes have changed meanwhile. Check the amounts, then save the PDF."],
  ]);
  at.savePdf();
  await at.settled();
  const page = Buffer.from(at.saved[0]?.pdf ?? []).toString("latin1");
  for (const text of [charges[2], "Balance after this payment", "$500.00"]) expect(page).toContain(`(${text})`);
});

test.each<{ what: string; change: (documents: Documents) => void; charges: readonly string[] }>([
  {
    what: "a quote that was changed in Books",
    change: documents => documents.change("quotes", "502", { total: 300 }),
    charges: ["1000.00", "300.00", "$1,300.00"],
  },
  {
    what: "a deposit that the customer has just paid",
    change: documents =>
      documents.add("retainerInvoices", zohoDocument("retainerInvoices", "602", { status: "paid", total: 80 })),
    charges: ["1000.00", "400.00", "$1,400.00"],
  },
])("$what is asked about before anything is made", async ({ change, charges }) => {
  const at = await Packaging.at(["502"]);
  change(at.service.zoho.of(Documents));
  at.send.createPackageLink();
  await at.settled();
  expect(at.service.askedOf(CREATE_COMBINED_LINK)).toEqual([]);
  expect(at.charges).toEqual(charges);
  expect(at.sheet.problems).toEqual(["These quotes have changed meanwhile. Check the amounts, then create the link."]);
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet.link?.amount).toBe(charges.at(-1));
});

test("an answer about other quotes than are ticked now changes nothing", async () => {
  const at = await Packaging.at(["502"]);
  const answer = at.service.hold(QUOTE_PACKAGE);
  at.send.toggleQuoteInPackage("503");
  at.send.toggleQuoteInPackage("503");
  at.send.toggleQuoteInPackage("502");
  answer();
  await at.settled();
  expect(at.sheet).toMatchObject({ needsMore: true, loading: false, summary: null, canRefresh: false });
});

test("versions of one design are asked for together, and the sheet says so", async () => {
  const service = new MemoryService(annsHome());
  const quotes = service.zoho.of(Documents);
  for (const id of ["501", "502"]) {
    quotes.change("quotes", id, { reference_number: "Smith kitchen (Plandrel design k7Qe2)" });
  }
  const at = await Packaging.at(["502", "503"], service);
  expect(at.sheet).toMatchObject({
    problems: ["QT-501 and QT-502 are for one design. The customer is asked for all of them together."],
    ...{ canSave: true, canCreate: true },
  });
});

test("a gift card is found by its number, and offered with every later choice of quotes", async () => {
  const at = await Packaging.at(["502"]);
  at.send.setGiftCardNumber(` ${GIFT_CARD} `);
  at.send.findGiftCard();
  at.send.toggleQuoteInPackage("503");
  await at.settled();
  expect(at.sheet.funds).toMatchObject({ giftCardNumber: "", rows: { length: 3 } });
  const card = at.sheet.funds?.rows.at(-1);
  expect(card).toMatchObject({ label: "Gift card 1234", details: "$75.00 available", deduction: null });
  at.send.setGiftCardNumber("42");
  at.send.findGiftCard();
  await at.settled();
  expect(at.sheet.problems).toEqual(["Square has no gift card with that number."]);
  expect(at.sheet.funds?.giftCardNumber).toBe("42");
});

test("a gift card that a link has used isn't deducted from the next package", async () => {
  const at = await Packaging.at(["502"]);
  at.send.setGiftCardNumber(GIFT_CARD);
  at.send.findGiftCard();
  await at.settled();
  at.send.toggleDeduction("giftcard:gftc:1");
  at.send.setPackageCharge("501", "500");
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet).toMatchObject({ link: { amount: "$900.00" }, canSave: true, funds: { rows: { length: 3 } } });
  at.send.toggleQuoteInPackage("502");
  at.send.toggleQuoteInPackage("503");
  await at.settled();
  expect(at.charges).toEqual(["425.00", "250.00", "$675.00"]);
  expect(at.sheet.funds?.rows).toHaveLength(2);
  at.send.setGiftCardNumber(GIFT_CARD);
  at.send.findGiftCard();
  await at.settled();
  expect(at.sheet.problems).toEqual(["Nothing is left on this gift card."]);
});

test("a gift card that is found after the sheet was closed isn't in the next one", async () => {
  const at = await Packaging.at(["502"]);
  const answer = at.service.hold(FIND_GIFT_CARD);
  at.send.setGiftCardNumber(GIFT_CARD);
  at.send.findGiftCard();
  at.send.closePackage();
  at.send.beginPackage();
  at.send.toggleQuoteInPackage("502");
  answer();
  await at.settled();
  expect(at.sheet.funds).toMatchObject({ giftCardNumber: "", rows: { length: 2 } });
});

test("the order is the person's, and costs them no typed amount", async () => {
  const at = await Packaging.at(["502", "503"]);
  at.send.setPackageCharge("503", "99");
  at.send.moveQuoteInPackage("503", -1);
  at.send.moveQuoteInPackage("503", -1);
  at.send.moveQuoteInPackage("503", -1);
  expect(at.sheet.summary?.rows.map(({ number, charge }) => `${number} ${charge}`)).toEqual([
    "QT-503 99",
    "QT-501 1000.00",
    "QT-502 400.00",
  ]);
  expect(at.sheet.quotes.map(({ position, canMoveUp, canMoveDown }) => [position, canMoveUp, canMoveDown])).toEqual([
    [2, true, true],
    [3, true, false],
    [1, false, true],
  ]);
});

test("what can't be deducted or asked for is told in a sentence", async () => {
  const at = await Packaging.at(["502"]);
  at.send.setPackageCharge("502", "1,25");
  expect(at.sheet).toMatchObject({ canSave: false, canCreate: false });
  expect(at.sheet.summary?.rows[1]?.charge).toBe("1,25");
  at.send.createPackageLink();
  expect(at.sheet.problems).toEqual(["Enter an amount to collect for quote QT-502."]);
  at.send.setPackageCharge("502", "80");
  at.send.toggleDeduction("601");
  at.send.moveDeduction("601", "502");
  expect(at.sheet.problems).toEqual([
    "Due now is $1,080.00: quote QT-502 is asked for no more than the deduction, so its amount stays as it was.",
  ]);
  at.send.setPackageCharge("501", "900");
  expect(at.sheet.problems).toEqual([]);
});

test("a credit that moves to a smaller quote says what that is asked for then", async () => {
  const zoho = annsHome();
  zoho.of(Documents).change("quotes", "503", { total: 99.99 });
  const at = await Packaging.at(["503"], new MemoryService(zoho));
  at.send.toggleDeduction("601");
  at.send.moveDeduction("601", "503");
  expect(at.sheet.problems).toContain(
    "Due now is $1,000.00: quote QT-503 is asked for $0.00 with the deduction, in place of $99.99.",
  );
});

test("a package has at most 20 quotes, and the next one costs nothing that was typed", async () => {
  const zoho = annsHome();
  const more = Array.from({ length: 20 }, (_, place) => zohoDocument("quotes", `${510 + place}`, { total: 10 }));
  for (const quote of more) zoho.of(Documents).add("quotes", quote);
  const at = await Packaging.at(
    more.slice(1).map(({ estimate_id }) => String(estimate_id)),
    new MemoryService(zoho),
  );
  at.send.setPackageCharge("511", "5");
  at.send.toggleQuoteInPackage("510");
  expect(at.sheet.problems).toEqual(["A package has at most 20 quotes."]);
  expect(at.sheet.summary?.rows).toMatchObject({ length: 20, 1: { charge: "5" } });
});

test("without Square a package can still be saved, with its summary in front", async () => {
  const service = new MemoryService(annsHome());
  service.person = { ...SAM, configured: false };
  const at = await Packaging.at(["502"], service);
  expect(at.sheet).toMatchObject({ canCreate: false, canSave: true });
  expect(at.sheet.problems).toEqual([
    "The Plandrel isn't set up for Square payments yet. You can still save the package PDF.",
  ]);
  at.savePdf();
  at.savePdf();
  await at.settled();
  expect(at.saved).toMatchObject([{ name: expect.stringMatching(/^Quote package Ann Smith \d{4}-\d\d-\d\d\.pdf$/) }]);
  const pdf = await PDFDocument.load(at.saved[0]?.pdf ?? new Uint8Array());
  expect(pdf.getPageCount()).toBe(3);
  expect(at.toast).toBe("Quote package saved");
});

test("a quote whose PDF has no pages to copy keeps the package from being saved", async () => {
  const at = await Packaging.at(["502"]);
  for (const [sent, problem] of [
    ["%PDF-1.4\nNothing else.", "Quote QT-501 can't be put into the package. The PDF could not be read."],
    [
      "%PDF-1.4\ntrailer << /Root 1 0 R /Encrypt 2 0 R >>",
      "Quote QT-501 can't be put into the package. The PDF is protected, so its pages can't be copied.",
    ],
    ["<html>", "Zoho Books didn't send a PDF for quote QT-501. Try again."],
  ] as const) {
    at.service.zoho.of(Documents).pdf = new TextEncoder().encode(sent);
    at.savePdf();
    await at.settled();
    expect([at.saved, at.sheet.problems]).toEqual([[], [problem]]);
  }
});

test("a package comes back after a look at the demo as it was decided, with what is owed by now", async () => {
  const at = await Packaging.at(["503", "502"]);
  at.send.setGiftCardNumber(GIFT_CARD);
  at.send.findGiftCard();
  await at.settled();
  at.send.toggleDeduction("601");
  at.send.moveDeduction("601", "502");
  at.send.toggleDeduction("giftcard:gftc:1");
  at.send.moveDeduction("giftcard:gftc:1", "503");
  at.send.setPackageCharge("501", "$500");
  at.send.setGiftCardNumber("42");
  at.app.connection.useDemo();
  expect(at.isOpen).toBe(false);
  at.service.zoho.of(Documents).change("quotes", "502", { total: 300 });
  at.app.connection.returnToConnectedCatalog();
  await at.settled();
  expect(at.charges).toEqual(["$500", "175.00", "150.00", "$825.00"]);
  expect(at.sheet.funds).toMatchObject({ giftCardNumber: "42" });
  expect(at.sheet.funds?.rows.map(({ deduction }) => deduction?.estimateID)).toEqual(["502", undefined, "503"]);
});

test("a link that is made while the person is elsewhere is found by the package that comes back", async () => {
  const at = await Packaging.at(["502"]);
  at.send.setPackageCharge("501", "700");
  const answer = at.service.hold(CREATE_COMBINED_LINK);
  at.send.createPackageLink();
  await expect.poll(() => at.square.all).toHaveLength(1);
  at.app.connection.useDemo();
  answer();
  await at.settled();
  expect([at.isOpen, at.copied]).toEqual([false, []]);
  at.send.beginPackage();
  expect(at.isOpen).toBe(false);
  at.app.connection.returnToConnectedCatalog();
  await at.settled();
  expect(at.sheet).toMatchObject({ link: { amount: "$1,100.00" }, createLabel: "Payment link made" });
});

test("it holds work from the second quote on, until a link or a PDF has it", async () => {
  const at = await Packaging.at();
  const held = [at.sheet.holdsWork];
  const note = async () => {
    await at.settled();
    held.push(at.sheet.holdsWork);
  };
  at.send.toggleQuoteInPackage("502");
  await note();
  at.savePdf();
  await note();
  at.send.setPackageCharge("501", "500");
  await note();
  at.send.createPackageLink();
  await note();
  expect(held).toEqual([false, true, false, true, false]);
});
