import { expect, test, vi } from "vitest";
import { JSONValue } from "../../../core/values/json";
import { lineID, Quoting } from "../../../testing/people/quoting";
import { zohoSays } from "../../../testing/service/zoho/zoho";
import { CREATE_ESTIMATE } from "../../../testing/service/zoho/zohoEstimates";
import type { Copy } from "../../panel/copier";

type Act = (at: Quoting) => unknown;

const B30 = lineID("B30_WS");
/** Names that the copied texts use for rows of the picture. */
const IN_TEXTS: Partial<Record<string, string>> = {
  "Sub Total": "Subtotal",
  Delivery: "Shipping",
  Assembly: "Assembly",
};

const discount =
  (kind: "percentage" | "amount", text: string): Act =>
  at => {
    at.send.setDiscountKind(kind);
    at.send.setDiscountText(text);
  };
const shipping =
  (text: string): Act =>
  at =>
    at.send.setShippingText(text);
const fee: Act = at => at.send.setSheet("assemblyFeeText", "1,040.50");
const ownRate: Act = at => at.send.setTaxMode("picture");
const quantity =
  (text: string): Act =>
  at =>
    at.send.setQuantity(B30, text);

async function create(at: Quoting): Promise<void> {
  await at.pressCreate();
  at.app.quoteActions.showQuoteComposer();
}

async function load(at: Quoting): Promise<void> {
  await create(at);
  at.send.clearQuote();
  await at.load();
}

/** Quote of 20 cabinets at $100.00 with 6.25% tax, and both of its copied texts. */
async function quoted(customer: string, acts: readonly Act[]) {
  const at = await Quoting.with("B30_WS");
  await at.choose(customer);
  at.send.setQuantity(B30, "20");
  for (const act of acts) {
    await act(at);
    await at.atRest();
  }
  const copy = vi.fn<Copy>();
  vi.spyOn(at.app.copy, "soon").mockReturnValue(copy);
  at.send.copyQuoteDraft();
  at.send.copyQuoteSimpleText();
  const texts = copy.mock.calls.map(([text]) => String(text));
  expect(texts).toHaveLength(2);
  copy.mockClear();
  return { at, copy, texts };
}

test.each<{ what: string; customer?: string; acts: readonly Act[]; total: string; onlyHere?: string }>([
  { what: "nothing more", acts: [], total: "$2,125.00" },
  { what: "a discount in percent", acts: [discount("percentage", "12.5")], total: "$1,859.38" },
  { what: "a discount in money", acts: [discount("amount", "1,000.505")], total: "$1,061.96" },
  { what: "shipping", acts: [shipping("1,250.005")], total: "$3,375.01" },
  { what: "an exemption", customer: "Carmen", acts: [shipping("5")], total: "$2,005.00" },
  { what: "thousands of cabinets", acts: [quantity("1,200")], total: "$127,500.00" },
  { what: "all that Books had of it", acts: [shipping("5"), load], total: "$2,130.00" },
  { what: "a change since it was created", acts: [create, shipping("5")], total: "$2,130.00" },
  { what: "an assembly fee", acts: [fee], total: "$3,165.50", onlyHere: "Assembly: " },
  { what: "a fee since it was created", acts: [create, fee], total: "$3,165.50", onlyHere: "Assembly: " },
  {
    what: "a picture-only rate",
    customer: "Bill",
    acts: [ownRate],
    total: "$2,125.00",
    onlyHere: "Tax (MA Sales Tax, ",
  },
])("a quote with $what has one total wherever it is read", async ({ customer = "Ann", acts, total, onlyHere }) => {
  const { at, texts } = await quoted(customer, acts);
  const [plain = "", simple = ""] = texts;
  await at.app.quotePictures.quotePictureSource();
  const picture = at.app.quotePictures.snapshot ?? expect.unreachable();
  expect([at.pane.totals.total, picture.data.total.value]).toEqual([total, total]);
  expect(plain).toContain(`\nTotal: ${total.replace("$", "USD ").replace(",", "")}`);
  expect(simple).toContain(`\nTotal: ${total}`);
  for (const { label, value } of picture.data.totals) {
    const row = IN_TEXTS[label];
    if (row) expect(simple).toContain(`\n${row}: $${value}\n`);
  }
  if (onlyHere) {
    for (const text of texts) expect(text).toContain(`\n${onlyHere}`);
    expect([picture.data.number, picture.quote.filledInNumber]).toEqual(["", null]);
  } else {
    await create(at);
    const [inBooks] = at.inBooks;
    expect(at.quote.price(JSONValue.number(inBooks?.total))).toBe(total);
  }
  const { importing } = at.quote;
  const ways = [
    () => importing.importQuotePicture(picture.quote),
    ...texts.map(each => () => importing.importQuoteText(each)),
  ];
  for (const bringBack of ways) {
    bringBack();
    expect(at.pane.totals.total).toBe(total);
  }
});

test.each<{ before?: Act; act: Act; reason: string; total?: string }>([
  { before: shipping("1"), act: shipping("1,25"), reason: "Enter a non-negative shipping amount." },
  { act: discount("amount", "x"), reason: "Enter a nonnegative discount (percentage: 0–100)." },
  { act: discount("amount", "2,000.01"), reason: "The discount is larger than the item subtotal.", total: "—" },
  { act: at => at.send.setSheet("assemblyFeeText", "x"), reason: "Enter an assembly fee of zero or more.", total: "—" },
  { act: quantity("-2"), reason: "B30_WS needs a quantity greater than zero.", total: "—" },
  { act: quantity("0"), reason: "B30_WS needs a quantity greater than zero.", total: "$0.00" },
  { act: at => at.send.setRate(B30, "-5"), reason: "B30_WS needs a rate of zero or greater.", total: "—" },
])("no text and no picture goes out past “$reason”", async ({ before = () => {}, act, reason, total }) => {
  const { at, copy } = await quoted("Ann", [before]);
  await act(at);
  for (const out of ["copyQuoteDraft", "copyQuoteSimpleText", "makeQuotePicture"] as const) {
    at.app.toast.clear();
    at.send[out]();
    expect([at.app.toast.text, at.app.quotePictures.isOpen]).toEqual([expect.stringContaining(reason), false]);
  }
  expect(copy).not.toHaveBeenCalled();
  if (total) expect(at.pane.totals.total).toBe(total);
});

test("a quote whose tax isn't settled yet isn't copied without one", async () => {
  const { at, copy } = await quoted("Ann", []);
  at.books.taxes = [];
  await at.sync();
  at.send.copyQuoteDraft();
  expect([at.toast, copy.mock.calls]).toEqual([expect.stringContaining("Choose this quote's tax treatment"), []]);
  at.send.setTaxMode("none");
  at.send.copyQuoteDraft();
  expect(copy).toHaveBeenCalledOnce();
});

test("Books may round a quote otherwise: it says so, and no picture has that number with another total", async () => {
  const { at } = await quoted("Ann", []);
  const inBooks = { estimate_id: "77", estimate_number: "QT-77", status: "draft", total: 2125.02 };
  at.service.next(CREATE_ESTIMATE, { answer: zohoSays(201, { code: 0, estimate: inBooks }) });
  await create(at);
  expect([at.notice, at.pane.createdCurrent, at.pane.picture.typed.number]).toEqual([
    "Draft QT-77 created in Zoho Books. Its total there is $2,125.02.",
    true,
    "",
  ]);
});
