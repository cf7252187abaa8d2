import { describe, expect, test } from "vitest";
import { emptySheet } from "../../../core/quotePicture/quoteSheet";
import { Decimal } from "../../../core/values/decimal";
import { lineID, Quoting, smallShop } from "../../../testing/people/quoting";
import { MemoryService } from "../../../testing/service/memoryService";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../../../testing/service/zoho/zohoCustomers";
import { quoting } from "../../../testing/states/quoteStates";

type Action = (at: Quoting) => unknown;

const B30 = lineID("B30_WS");

/** Quote of $100.00 for a customer with Ohio's tax of 7.5%. */
async function forBill(): Promise<Quoting> {
  const at = await Quoting.with("B30_WS");
  await at.choose("Bill");
  return at;
}

async function after(at: Quoting, ...actions: readonly Action[]): Promise<Quoting> {
  for (const action of actions) {
    await action(at);
    await at.atRest();
  }
  return at;
}

const ohioBecomes =
  (changes: object | null): Action =>
  at => {
    at.books.taxes = at.books.taxes.flatMap(tax =>
      tax.tax_id === TAX_IDS.ohio ? (changes ? [{ ...tax, ...changes }] : []) : [tax],
    );
    return at.sync();
  };

describe("the name and the phone", () => {
  async function withPhones(): Promise<Quoting> {
    const zoho = smallShop();
    const reached = (numbers: object) => ({ contact_persons: [{ is_primary_contact: true, ...numbers }] });
    zoho.of(Contacts).all = [
      zohoContact("11", "Ann Plain", reached({ phone: "555-0101", mobile: "555-0102" })),
      zohoContact("12", "Bill Ohio", reached({ phone: "555-0103" })),
    ];
    return new Quoting(new MemoryService(zoho)).ready();
  }

  const printed = ({ quote: { picture } }: Quoting) => [picture.pictureSheet.prospectName, picture.pictureSheet.phone];

  test("are the customer's own unless others are typed, and go with the customer", async () => {
    const at = await withPhones();
    await at.choose("Ann");
    at.send.setSheet("phone", "  ");
    expect(printed(at)).toEqual(["Ann Plain", "555-0102"]);
    expect(at.pane.picture).toMatchObject({ namePrompt: "Ann Plain", phonePrompt: "555-0102" });
    at.send.setSheet("prospectName", " The Plains ");
    at.send.setSheet("phone", "555-0110");
    await at.choose("Bill");
    expect(printed(at)).toEqual(["Bill Ohio", "555-0103"]);
    at.send.undoQuote();
    expect(printed(at)).toEqual(["The Plains", "555-0110"]);
    at.send.clearCustomer();
    expect(printed(at)).toEqual(["", ""]);
    at.send.setSheet("prospectName", "A. Plain");
    await at.choose("Ann");
    expect(printed(at)).toEqual(["A. Plain", "555-0102"]);
  });

  test.each([
    { id: "11", name: " ÁNN plain", phone: "555-0199" },
    { id: "11", name: "Ann Other", phone: "555-0102" },
    { id: "12", name: "Ann Plain", phone: "555-0102" },
  ])("of the directory's $id, $name, leave the quote with $phone and no step", async ({ id, name, phone }) => {
    const at = await withPhones();
    await at.choose("Ann");
    const ann = at.app.customers.selected ?? expect.unreachable();
    at.quote.customer.useDirectoryCustomer({ ...ann, id, name, mobile: "555-0199" });
    expect([printed(at)[1], at.quote.edits.undoTitle]).toEqual([phone, "Chose Ann Plain"]);
  });
});

test("a fee and a rate of the picture's own count in the total, and keep the quote from Books", async () => {
  const at = await forBill();
  at.send.setSheet("assemblyFeeText", "$40");
  at.send.setTaxMode("picture");
  at.send.setPictureTax("percentageText", "10%");
  at.send.setTaxMode("picture");
  expect(at.pane).toMatchObject({
    taxMode: "picture",
    totals: { taxLabel: "MA Sales Tax (10%)", tax: "$10.00", assembly: "$40.00", total: "$150.00" },
    blocker: expect.stringMatching(/^Picture-only tax rates are not sent/),
    picture: { blocker: null },
  });
  at.send.setSheet("assemblyFeeText", "0");
  at.send.setPictureTax("percentageText", "");
  expect(at.pane).toMatchObject({
    totals: { assembly: null, total: "—" },
    pictureTax: { error: "Enter a tax rate from 0 to 100%." },
  });
  at.send.clearQuote();
  expect(at.quote.state.sheet).toEqual(emptySheet());
});

test.each<{ what: string; before?: Action; back: Action; tax: string }>([
  {
    what: "the mode from before has the tax from before",
    before: at => at.send.selectTax(TAX_IDS.massachusetts),
    back: at => at.send.setTaxMode("tax"),
    tax: "MA Sales Tax (6.25%)",
  },
  { what: "another mode has its own", back: at => at.send.setTaxMode("none"), tax: "No sales tax" },
  { what: "a chosen tax counts", back: at => at.send.selectTax(TAX_IDS.ohio), tax: "Ohio Sales Tax (7.5%)" },
  {
    what: "No tax settles one that has gone from Books",
    before: ohioBecomes(null),
    back: at => at.send.setTaxMode("none"),
    tax: "No sales tax",
  },
])("after a picture-only rate $what", async ({ before = () => {}, back, tax }) => {
  const at = await after(await forBill(), before, at => at.send.setTaxMode("picture"), back);
  expect(at.pane).toMatchObject({ pictureTax: null, totals: { taxLabel: tax }, blocker: null });
});

test("what is typed while prices load shows at once", async () => {
  const at = await forBill();
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  at.send.setSheet("project", "Bath");
  at.send.setSheet("customTax", "7");
  expect(at.pane.picture.typed.project).toBe("Bath");
  release();
  await at.atRest();
  expect(at.quote.state.sheet).toEqual(emptySheet({ project: "Bath" }));
});

describe("the number of the created quote", () => {
  const create: Action = async at => {
    await at.pressCreate();
    at.app.quoteActions.showQuoteComposer();
  };
  const typed =
    (number: string): Action =>
    at =>
      at.send.setSheet("number", number);
  const project: Action = at => at.send.setSheet("project", "Bath");
  const fee =
    (typed: string): Action =>
    at =>
      at.send.setSheet("assemblyFeeText", typed);
  const more: Action = at => at.send.setQuantity(B30, "2");
  const moved: Action = at => at.send.selectLocation(LOCATION_IDS.warehouse);
  const undo: Action = at => at.send.undoQuote();
  const redo: Action = at => at.send.redoQuote();

  // 0 and 1 stand for the numbers of the first and the second quote created.
  test.each<[what: string, actions: readonly Action[], number: string | 0 | 1]>([
    ["is filled in", [create], 0],
    ["leaves one that was typed", [typed("A-7"), create, more], "A-7"],
    ["outlasts the picture's details", [create, project], 0],
    ["hides from a rate that Books hasn't", [create, at => at.send.setTaxMode("picture")], ""],
    ["hides from a fee that Books hasn't", [create, fee("40")], ""],
    ["comes back without the fee", [create, fee("40"), fee("")], 0],
    ["outlasts what no picture shows", [create, moved, at => at.sync()], 0],
    ["goes with a change of the quote", [create, more], ""],
    ["goes alone", [create, typed("A-7"), more], "A-7"],
    ["goes with a tax that Books has at another rate", [create, moved, ohioBecomes({ tax_percentage: 8 })], ""],
    ["goes with a tax that Books no longer has", [create, moved, ohioBecomes(null)], ""],
    ["comes back with Undo", [create, more, undo], 0],
    ["stays when an earlier detail is undone", [project, create, undo], 0],
    ["goes when an earlier change is undone", [more, create, undo], ""],
    ["can be deleted again by Redo", [create, typed(""), undo, redo], ""],
    ["gives way to that of the next one", [create, moved, create], 1],
  ])("%s", async (_, actions, number) => {
    const at = await forBill();
    const created = new Set<string>();
    for (const action of actions) {
      await after(at, action);
      if (action === create) created.add(at.quote.state.createdEstimate?.number ?? expect.unreachable());
    }
    const filledIn = typeof number === "number" ? [...created][number] : null;
    expect([at.pane.picture.typed.number, at.quote.picture.pictureQuote.filledInNumber]).toEqual([
      filledIn ?? number,
      filledIn,
    ]);
  });
});

describe("the reason why no picture is made", () => {
  test.each<[blocker: string, act: Action]>([
    ["Choose this quote's tax treatment", ohioBecomes(null)],
    ["Add at least one item", at => at.send.clearQuote()],
    ["Enter the customer's name", at => [at.send.clearCustomer(), at.send.setSheet("prospectName", " ")]],
    ["Enter a nonnegative discount", at => [at.send.setDiscountKind("amount"), at.send.setDiscountText("x")]],
    ["Enter a non-negative shipping", at => at.send.setShippingText("x")],
    ["The discount is larger", at => [at.send.setDiscountKind("amount"), at.send.setDiscountText("101")]],
    ["Enter an assembly fee", at => at.send.setSheet("assemblyFeeText", "-1")],
    ["Enter a rate for every line", at => at.add("UNPRICED")],
    ["B30_WS needs a rate of zero or greater", at => at.quote.lines.setRate(Decimal.of(-1), B30)],
    ["The quote's tax has no rate", ohioBecomes({ tax_percentage: null })],
  ])("is “%s…”", async (blocker, act) => {
    const at = await forBill();
    await act(at);
    expect(at.pane.picture.blocker).toContain(blocker);
  });

  test("is its length from the 201st line on", async () => {
    const at = await quoting(201, "Olivia");
    expect(at.pane.picture.blocker).toMatch(/^A quote picture holds up to 200 lines/);
    at.send.removeLine(at.pane.lines[0]?.id);
    expect(at.pane.picture.blocker).toBeNull();
  });

  test("is gone once a name and a rate stand in for the customer and the tax", async () => {
    const at = await after(await forBill(), ohioBecomes(null), at => at.send.setTaxMode("picture"));
    expect(at.pane.picture.blocker).toBeNull();
    at.send.clearCustomer();
    at.send.setSheet("prospectName", "Walk-in");
    expect(at.pane.picture.blocker).toBeNull();
  });
});
