import { expect, test } from "vitest";
import { nextTurn } from "../../../testing/computer/timers";
import { lookUp } from "../../../testing/people/office";
import { Quoting } from "../../../testing/people/quoting";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { SHIPPING } from "../../../testing/service/quote/shipping";
import { ZOHO } from "../../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../../testing/service/zoho/zohoEstimates";
import { WAYS_OUT, type WayOut } from "./waysOut";

const LAST = "The quote of the customer before";
const CARMENS = { customer_id: "13", customer_name: "Carmen Resale", total: 20 };

/** One cabinet for Ann, after the quote for somebody else was copied. */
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

  /** What has left, or empty. */
  went(way: WayOut): string {
    const { at, clipboard, opened } = this;
    const { documents, quotePictures, search } = at.app;
    if (way === "create") {
      const made = at.service.zoho
        .of(Documents)
        .all("quotes")
        .find(({ estimate_id: id }) => id !== "501");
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

/** What somebody reads who presses it in vain. */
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
  const said = [...at.toasts.slice(before), at.notice ?? "", ...at.state.leftWork.map(({ text }) => text)];
  expect(isAnswered).toBe(true);
  if (out === "" && !isUnderWay) expect(said).toContainEqual(expect.stringMatching(WORDS));
  else if (gone) expect(out).not.toMatch(gone);
  if (way === "text" || way === "link") expect(counter.clipboard).not.toBe(LAST);
});
