import { expect, test } from "vitest";
import { aMomentLater } from "../../../testing/computer/fakeTime";
import { nextTurn } from "../../../testing/computer/timers";
import { lookUp } from "../../../testing/people/office";
import { lineID, Quoting } from "../../../testing/people/quoting";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { SHIPPING } from "../../../testing/service/quote/shipping";
import { ZOHO } from "../../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../../testing/service/zoho/zohoEstimates";
import { WAYS_OUT, type WayOut } from "./waysOut";

const LAST = "The quote of the customer before";
const CARMENS = { customer_id: "13", customer_name: "Carmen Resale", total: 20 };

/** Quote of one cabinet for Ann, with the text of another quote on the clipboard. */
class Counter {
  clipboard = "";
  readonly opened: string[] = [];

  private constructor(readonly at: Quoting) {
    Object.assign(at.app.options.platform, {
      copy: async (text: string) => {
        this.clipboard = text;
      },
      readText: async () => this.clipboard,
      openURL: async (address: string) => void this.opened.push(address),
    });
  }

  static async withAnn(): Promise<Counter> {
    const at = new Quoting();
    const line = { name: "Shelf", quantity: 2, rate: "10.00", item_total: "20.00" };
    at.service.zoho.of(Documents).set("quotes", [zohoDocument("quotes", "501", { ...CARMENS, line_items: [line] })]);
    await at.ready();
    await at.add("B30_WS");
    await at.choose("Ann");
    await lookUp(at.app, "quotes");
    at.app.quoteActions.showQuoteComposer();
    const counter = new Counter(at);
    await at.app.copy(LAST, "Text");
    return counter;
  }

  /** Customer, text or link that left the app by this way out. Empty if nothing did. */
  went(way: WayOut): string {
    const { at, clipboard, opened } = this;
    const { documents, quotePictures, search } = at.app;
    if (way === "create") {
      const made = at.inBooks.find(({ estimate_id: id }) => id !== "501");
      return String(made?.customer_name ?? (search.mode === "quotes" ? documents.quotes.selected?.customer : ""));
    }
    if (way === "picture") return quotePictures.isOpen ? at.quote.picture.pictureCustomerName : "";
    if (way === "design") return opened.join();
    return clipboard === LAST ? "" : clipboard;
  }
}

const PRESSES = {
  create: "createOrOpenQuoteDraft",
  text: "copyQuoteDraft",
  link: "copyCreatedQuoteLink",
  picture: "makeQuotePicture",
  design: "openQuoteInPlandrel",
} as const satisfies Record<WayOut, string>;

const MOMENTS: readonly { what: string; route: string; begin: (at: Quoting) => unknown; gone?: RegExp }[] = [
  {
    what: "the next customer is matched",
    route: `${ZOHO}?service=books&path=contacts/12`,
    begin: at => at.pick("Bill"),
    gone: /Ann|customerId%22%3A%2211/,
  },
  {
    what: "shipping is worked out",
    route: SHIPPING,
    begin: at => [at.send.setShippingDestination("500 Oak Lane, Dayton"), at.send.calculateShipping()],
    gone: /Total: USD 106\.25/,
  },
  { what: "prices load", route: PRICE_LIST_RATES, begin: at => at.send.selectPriceList(PRICE_LIST_IDS.trade) },
  {
    what: "another quote loads",
    route: `${ZOHO}?path=estimates/501`,
    begin(at) {
      at.app.search.search("QT-501", "quotes");
      at.send.addSelectedToQuote();
      at.app.quoteActions.showQuoteComposer();
    },
    gone: /Ann/,
  },
  { what: "the quote is created", route: CREATE_ESTIMATE, begin: at => at.send.createOrOpenQuoteDraft() },
  {
    what: "Books' choices are read again",
    route: `${ZOHO}?path=settings/taxes`,
    begin: at => at.send.syncQuoteChoices(),
  },
];

/** Messages that tell the user why nothing left the app. */
const WORDS =
  /wasn't (copied|sent|opened)|No quote picture was made|^You had gone on|left out\.$|again if that's right|^Took/;

const ENDS: Readonly<Record<string, (at: Quoting) => unknown>> = {
  comes: () => {},
  "doesn't come": () => {},
  "is taken back": at => at.send.undoQuote(),
};

const CASES = MOMENTS.flatMap(moment =>
  Object.keys(ENDS).flatMap(end => (Object.keys(PRESSES) as WayOut[]).map(way => ({ ...moment, end, way }))),
);

test.each(CASES)("$way is pressed while $what, which $end", async ({ way, route, begin, end, gone }) => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  const release = end === "doesn't come" ? at.service.always(route, { answer: "dropped" }) : at.service.hold(route);
  await begin(at);
  const before = at.toasts.length;
  at.send[PRESSES[way]]();
  const isUnderWay = at.quote.creation.isCreating || at.app.quotePictures.isOpen;
  await nextTurn();
  const isAnswered = isUnderWay || at.pane.blocker === WAYS_OUT[way].waits || at.toasts.length > before;
  ENDS[end]?.(at);
  if (end !== "doesn't come") release();
  await at.atRest();
  const out = counter.went(way);
  const said = [...at.toasts.slice(before), at.notice ?? "", ...at.waiting];
  expect(isAnswered).toBe(true);
  if (out === "" && !isUnderWay) expect(said).toContainEqual(expect.stringMatching(WORDS));
  else if (gone) expect(out).not.toMatch(gone);
  if (way === "text" || way === "link") expect(counter.clipboard).not.toBe(LAST);
});

const BILL = `${ZOHO}?service=books&path=contacts/12`;
const QT_501 = `${ZOHO}?path=estimates/501`;

function load(at: Quoting): void {
  at.app.search.search("QT-501", "quotes");
  at.send.addSelectedToQuote();
  at.app.quoteActions.showQuoteComposer();
}

test.each<{ what: string; route: string; begin: (at: Quoting) => unknown; instead: (at: Quoting) => unknown }>([
  { what: "somebody else is chosen", route: BILL, begin: at => at.pick("Bill"), instead: at => at.pick("Carmen") },
  { what: "the quote that loads is taken back", route: QT_501, begin: load, instead: at => at.send.undoQuote() },
  {
    what: "a price list is taken back",
    route: PRICE_LIST_RATES,
    begin: at => at.send.selectPriceList(PRICE_LIST_IDS.trade),
    instead: at => at.send.undoQuote(),
  },
])("a copy that still waits is called off with a word when $what", async ({ route, begin, instead }) => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  const release = at.service.hold(route);
  await begin(at);
  at.send.copyQuoteDraft();
  await instead(at);
  release();
  await at.atRest();
  expect(counter.clipboard).toBe("");
  await expect.poll(() => at.toasts).toContain(WAYS_OUT.text.missed);
});

test("Ctrl+Z takes back Create also where a copy was asked for after it", async () => {
  const { at } = await Counter.withAnn();
  const release = at.service.hold(BILL);
  await at.pick("Bill");
  at.send.createOrOpenQuoteDraft();
  at.send.copyQuoteDraft();
  at.send.undoQuote();
  release();
  await at.atRest();
  expect(at.service.askedOf(CREATE_ESTIMATE)).toEqual([]);
});

test.each(["create", "text"] as const)(
  "%s that has come to nothing says so also once its question is answered by hand",
  async way => {
    const { at } = await Counter.withAnn();
    const release = at.service.hold(BILL);
    await at.pick("Bill");
    at.send[PRESSES[way]]();
    at.send.setQuantity(lineID("B30_WS"), "5"); // The new quantity makes this line Bill's own.
    release();
    await at.atRest();
    expect(at.notice).toContain(WAYS_OUT[way].missed);
  },
);

test("Create that comes to nothing is told over the other tabs", async () => {
  const { at } = await Counter.withAnn();
  const release = at.service.hold(BILL);
  await at.pick("Bill");
  at.send.createOrOpenQuoteDraft();
  at.send.switchMode("customers");
  release();
  await at.atRest();
  expect(at.waiting).toEqual([expect.stringContaining("Create again if that's right.")]);
});

test.each([
  ["makeQuotePicture", "makeQuotePicture"],
  ["makeQuotePicture", "copyQuoteDraft"],
  ["openQuoteInPlandrel", "copyQuoteDraft"],
  ["copyQuoteDraft", "copyQuoteSimpleText"],
] as const)("%s and then %s are both answered for whoever stays", async (...presses) => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  const release = at.service.hold(SHIPPING);
  at.send.setShippingDestination("500 Oak Lane, Dayton");
  at.send.calculateShipping();
  for (const press of presses) at.send[press]();
  release();
  await at.atRest();
  await expect.poll(() => counter.clipboard !== "" || at.app.quotePictures.isOpen).toBe(true);
  expect(at.toasts.join()).not.toMatch(/You had gone on|can be copied now/);
});

test("a picture that waits with a quote isn't made of the next customer's", async () => {
  const { at } = await Counter.withAnn();
  const release = at.service.hold(CREATE_ESTIMATE);
  at.send.createOrOpenQuoteDraft();
  await lookUp(at.app, "customers", "Bill");
  at.send.makeQuotePicture(); // Chosen in the command palette.
  at.send.addSelectedToQuote();
  release();
  await at.atRest();
  expect(at.app.quotePictures.isOpen).toBe(false);
});

test("the link of a quote in Books is copied though somebody has looked at shipping by the mile", async () => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  await at.create();
  at.send.setShippingDestination("500 Oak Lane, Dayton");
  at.send.copyCreatedQuoteLink();
  await expect.poll(() => counter.clipboard).toContain("https://");
});

test("a quote on the clipboard that nobody has copied in this run of the app is taken for another customer's, too", async () => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  at.send.copyQuoteDraft();
  await expect.poll(() => counter.clipboard).toContain("Ann Plain");
  const carmens = counter.clipboard.replace("Ann Plain", "Carmen Resale");
  await at.app.copy("B30_WS", "SKU");
  counter.clipboard = carmens;
  at.service.hold(BILL);
  await at.pick("Bill");
  at.send.copyQuoteDraft();
  await expect.poll(() => counter.clipboard).toBe("");
});

test("a copy that was called off isn't said to be missing once it is made", async () => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  at.service.always(SHIPPING, { answer: "dropped" });
  at.send.setShippingDestination("500 Oak Lane, Dayton");
  await at.copy();
  expect(at.notice).toContain("Shipping by the mile wasn't worked out. Copy again if that's right.");
  aMomentLater();
  at.send.copyQuoteDraft();
  await expect.poll(() => counter.clipboard).toContain("Ann Plain");
  expect(at.notice).toBeUndefined();
});

test("the quote that stays because another one couldn't be loaded goes out only once somebody agrees", async () => {
  const counter = await Counter.withAnn();
  const { at } = counter;
  at.service.always(QT_501, { answer: "dropped" });
  load(at);
  await at.atRest();
  at.send.copyQuoteDraft();
  expect(at.notice).toBe("QT-501 wasn't loaded, so this quote is for Ann Plain. Copy again if that's right.");
  await expect.poll(() => counter.clipboard).toBe("");
});

test("a quote that was only opened isn't said to be created when it gives way", async () => {
  const { at } = await Counter.withAnn();
  const release = at.service.hold(QT_501);
  load(at);
  at.send.createOrOpenQuoteDraft();
  load(at);
  release();
  await at.atRest();
  expect(at.toasts.join()).not.toContain("created in Zoho");
});
