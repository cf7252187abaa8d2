import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { closeNotePlace, type SquareSection } from "../../core/paymentLinks/paymentLinksView";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { testWindows } from "../../testing/people/models";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { documentOf } from "../../testing/records/documents";
import { SAM } from "../../testing/service/account";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { CREATE_LINK, LINK_ACTION, PAYMENT_LINKS } from "../../testing/service/money/paymentLinks";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { SquareRegister } from "../../testing/service/money/squareRegister";
import { connectionWith } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import { ZOHO, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { documentsPane } from "../documents/documentsState";
import { squareSection } from "./paymentLinksState";

const ACCOUNT = "GET /api/tessan/account";
const CHECK = `${LINK_ACTION}?action=check`;
const PAYABLE = `${LINK_ACTION}?action=payable`;
const CHARGE = "Enter the amount to charge, such as 1250.00.";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Enough time to finish pending work and load the selected quote. */
const aMoment = () => vi.advanceTimersByTimeAsync(2_000);

/** Quotes with 501 selected, over $2,000.00, with a payment link for each of these amounts. */
async function office(amounts: readonly string[] = [], changes: JSONObject = {}) {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
  const quote = zohoDocument("quotes", "501", { total: 2000, date: "2026-01-09", ...changes });
  zoho.of(Documents).set("quotes", [quote, zohoDocument("quotes", "502")]);
  const square = zoho.of(SquareLinks);
  for (const amount of amounts) square.make(quote, dec(amount));
  const service = new MemoryService(zoho);
  const [copied, opened]: [string[], string[]] = [[], []];
  const platform = { openURL: async (url: string) => void opened.push(url) };
  const { transport } = service;
  const app = signedInModel(signedInFiles(connectionWith()), { transport, copied, platform });
  let toast: string | null = null;
  app.subscribe(() => {
    toast = app.toast.text ?? toast;
  });
  app.shown();
  app.search.search("", "quotes");
  await aMoment();
  const send = panelIntents(app, testWindows());
  return {
    ...{ app, service, quote, square, send, copied, opened },
    get section(): SquareSection {
      const section = documentsPane(app, app.documents.quotes).detail?.square;
      if (!section) throw new Error("No quote is in sight.");
      return section;
    },
    get toast() {
      return toast;
    },
    request(amount: string) {
      send.beginPaymentRequest();
      send.setPaymentAmount("501", amount);
      send.requestPayment("501");
    },
  };
}

type Office = Awaited<ReturnType<typeof office>>;

const rows = ({ links }: SquareSection) => links.map(({ amount, status }) => `${amount} ${status}`);

test("whoever looks at a quote that a colleague makes cheaper, and has paid, isn't told to request the rest", async () => {
  const at = await office();
  at.service.zoho.of(Documents).change("quotes", "501", { total: 40 });
  at.square.pay(at.square.make({ ...at.quote, total: 40 }, dec("40")).id);
  await vi.advanceTimersByTimeAsync(25_000);
  expect([rows(at.section), at.section.outdated]).toEqual([["$40.00 Paid"], null]);
});

describe("a new link", () => {
  test("is made for the typed amount, copied and listed", async () => {
    const at = await office();
    at.request("$1,250.00");
    expect(at.section).toMatchObject({ canRequest: false, form: { amount: "$1,250.00", currency: "USD", busy: true } });
    await aMoment();
    expect(at.square.all).toMatchObject([{ quote: { estimate_id: "501" }, amount: dec("1250") }]);
    expect(rows(at.section)).toEqual(["$1,250.00 Waiting for payment"]);
    expect(at.section).toMatchObject({ canRequest: true, form: null, notice: null });
    expect([at.copied, at.toast]).toEqual([
      [expect.stringContaining("https://squareupsandbox.com/")],
      "Square link for quote QT-501 copied",
    ]);
  });

  test("for the second half isn't the first one again, and says so", async () => {
    const at = await office(["1000"]);
    at.send.beginPaymentRequest();
    const isSaid = expect.stringContaining("still pay $1,000.00 by a link of this quote, and there is no second one");
    expect(at.section).toMatchObject({ form: { amount: "1000.00" }, notice: isSaid });
    at.send.requestPayment("501");
    await aMoment();
    expect([at.section.notice, at.copied, at.square.all.length]).toEqual([isSaid, [], 1]);
    at.service.next(PAYMENT_LINKS, { answer: "dropped" });
    at.send.requestPayment("501");
    await aMoment();
    expect([at.section.notice, at.copied]).toEqual([expect.stringContaining("could not be reached"), []]);
    at.request("999.99");
    await aMoment();
    expect([at.copied.length, at.square.all.length]).toEqual([1, 2]);
  });

  test.each(["1,25", "1250.", "0", ""])("isn't made for %j, and the typed text stays", async typed => {
    const at = await office();
    at.request(typed);
    await aMoment();
    expect(at.section).toMatchObject({ form: { amount: typed, busy: false }, notice: CHARGE });
    expect(at.service.askedOf(CREATE_LINK)).toEqual([]);
  });

  test.each([
    { links: [], total: "2000.00", suggested: "2000.00" },
    { links: ["500", "250.5"], total: "2000.00", suggested: "1249.50" },
    { links: ["2500"], total: "2000.00", suggested: "0.00" },
    { links: [], total: null, suggested: "" },
  ])("is suggested for $suggested where $links of $total are asked", async ({ links, total, suggested }) => {
    const at = await office(links, { total });
    at.send.beginPaymentRequest();
    expect(at.section.form?.amount).toBe(suggested);
  });

  test("counts toward what the next one asks before the list is read again", async () => {
    const at = await office();
    const answerLate = at.service.hold(CREATE_LINK);
    at.request("500");
    await aMoment();
    at.service.hold(PAYMENT_LINKS);
    answerLate();
    await aMoment();
    at.send.beginPaymentRequest();
    expect(at.section).toMatchObject({ loading: true, form: { amount: "1500.00" } });
  });

  test("is one, however often it is asked for while it is being made", async () => {
    const at = await office();
    const answerLate = at.service.hold(CREATE_LINK);
    at.request("500");
    await aMoment();
    at.send.setPaymentAmount("501", "600");
    at.send.requestPayment("501");
    await aMoment();
    answerLate();
    await aMoment();
    at.send.requestPayment("501");
    await aMoment();
    expect(rows(at.section)).toEqual(["$500.00 Waiting for payment"]);
    expect([at.square.all.length, at.copied.length]).toEqual([1, 1]);
  });

  test.each<{ what: string; answer: Fault; late?: number }>([
    { what: "was lost", answer: { answer: "dropped", landed: true } },
    { what: "was lost on a slow connection", answer: { answer: "dropped", landed: true }, late: 900 },
    { what: "can't be read", answer: { answer: new Refusal(200, { link: {} }), landed: true } },
  ])("whose answer $what is copied once it is listed", async ({ answer, late = 0 }) => {
    const at = await office();
    at.service.delay = () => late;
    at.service.next(CREATE_LINK, answer);
    at.request("500");
    await vi.advanceTimersByTimeAsync(2_000 + 15 * late);
    expect(at.section).toMatchObject({ form: null, notice: null });
    expect(rows(at.section)).toEqual(["$500.00 Waiting for payment"]);
    expect([at.copied, at.toast]).toEqual([
      [expect.stringContaining(at.square.all[0]?.id ?? "")],
      "Square link for quote QT-501 copied",
    ]);
  });

  test("that Square is still making when its answer is lost is copied once it is open", async () => {
    const at = await office();
    const lose = at.service.lose(CREATE_LINK, { landed: true });
    at.request("500");
    await aMoment();
    const made = at.square.all;
    at.square.all = made.map(link => ({ ...link, step: "creating" }));
    lose();
    await aMoment();
    expect([rows(at.section), at.copied]).toEqual([["$500.00 Being made"], []]);
    at.square.all = made;
    await vi.advanceTimersByTimeAsync(10_000);
    expect([at.section.form, at.copied]).toEqual([null, [expect.stringContaining(made[0]?.id ?? "")]]);
  });

  test.each<{ when: string; landed?: boolean; change: (at: Office) => void; says: string }>([
    {
      when: "the person has copied something else",
      change: at => vi.spyOn(at.app.options.platform, "readText").mockResolvedValue("Ann's number, from a chat"),
      says: "Square link for quote QT-501 can be copied now",
    },
    {
      when: "it has been paid",
      change: ({ square }) => square.pay(square.all[0]?.id ?? ""),
      says: "may have been made",
    },
    {
      when: "its quote is on Square Register",
      change: at => void at.service.zoho.of(SquareRegister).putOn(at.quote, "Dana Whitfield"),
      says: "is on Square Register",
    },
    {
      when: "another amount was typed since",
      change: at => at.send.setPaymentAmount("501", "5000"),
      says: "may have been made",
    },
    {
      when: "a colleague's for another amount is all there is",
      landed: false,
      change: at => void at.square.make(at.quote, dec("700")),
      says: "may have been made",
    },
  ])("whose answer was lost isn't copied when $when", async ({ landed = true, change, says }) => {
    const at = await office();
    const lose = at.service.lose(CREATE_LINK, { landed });
    at.request("500");
    await aMoment();
    change(at);
    lose();
    await aMoment();
    expect([at.copied, at.section.notice ?? at.toast]).toEqual([[], expect.stringContaining(says)]);
  });

  test("that never left isn't in doubt", async () => {
    const at = await office();
    at.service.next(CREATE_LINK, { answer: "offline" });
    at.request("500");
    await aMoment();
    expect(at.section.notice).toBe("The Plandrel could not be reached. Check your connection and try again.");
  });

  test("that Zoho's limits stop says what helps, as a refresh of the quotes does", async () => {
    const at = await office();
    at.service.always(ZOHO, { answer: zohoSays(429, {}) });
    at.request("500");
    await aMoment();
    expect(at.section.notice).toMatch(/Zoho is limiting API requests\. Wait a minute, then try again\.$/);
    at.app.documents.quotes.refreshSelected();
    await aMoment();
    expect(at.app.documents.quotes.detailError).toMatch(/^Could not refresh\. .* Wait a minute before refreshing\./);
  });

  test("that arrives after its answer was lost isn't made a second time by asking again", async () => {
    const at = await office();
    at.service.next(CREATE_LINK, { answer: "dropped" });
    at.request("500");
    await aMoment();
    expect(at.section).toMatchObject({
      form: { amount: "500", busy: false },
      notice: expect.stringContaining("may have been made"),
    });
    at.square.make(at.quote, dec("500"));
    at.send.requestPayment("501");
    await aMoment();
    expect(at.section).toMatchObject({ form: null, notice: null, links: [{}] });
    expect([at.square.all.length, at.copied.length]).toEqual([1, 1]);
  });

  test.each<{ when: string; change: (at: Office) => void; left: string }>([
    {
      when: "asked for on another computer, and paid",
      change({ square, quote }) {
        square.pay(square.make(quote, dec("1500")).id);
      },
      left: "500.00",
    },
    {
      when: "made cheaper in Books",
      change: at => at.service.zoho.of(Documents).change("quotes", "501", { total: 1800 }),
      left: "1800.00",
    },
  ])("isn't made for what was suggested before the quote was $when", async ({ change, left }) => {
    const at = await office();
    at.send.beginPaymentRequest();
    change(at);
    const before = at.square.all.length;
    at.send.requestPayment("501");
    await aMoment();
    expect(at.section).toMatchObject({ form: { amount: left }, notice: expect.stringContaining("left to ask") });
    expect([at.square.all.length, at.copied]).toEqual([before, []]);
    at.send.requestPayment("501");
    await aMoment();
    expect([at.square.all[0]?.amount, at.copied.length]).toEqual([dec(left), 1]);
  });

  test("isn't made a second time when the first, whose answer was lost, has been paid", async () => {
    const at = await office();
    at.service.next(CREATE_LINK, { answer: "dropped" });
    at.request("2000");
    await aMoment();
    at.square.pay(at.square.make(at.quote, dec("2000")).id);
    at.send.requestPayment("501");
    await aMoment();
    expect(rows(at.section)).toEqual(["$2,000.00 Paid"]);
    expect([at.square.all.length, at.copied]).toEqual([1, []]);
  });

  test("isn't copied over one that was wanted later", async () => {
    const at = await office();
    const [, other = {}] = at.service.zoho.of(Documents).all("quotes");
    const { id } = at.square.make(other, dec("100"));
    const answerLate = at.service.hold(CREATE_LINK);
    at.request("500");
    await aMoment();
    at.app.search.records.moveSelection(1);
    await aMoment();
    at.send.copyPaymentLink(id);
    await aMoment();
    answerLate();
    await aMoment();
    expect([at.square.all.length, at.copied]).toEqual([2, [expect.stringContaining(id)]]);
  });

  test("that Square didn't finish copies nothing, and is finished by Retry", async () => {
    const at = await office();
    at.square.squareAnswers = false;
    at.request("500");
    await aMoment();
    expect(at.section.links).toMatchObject([
      { status: "Being made", problem: expect.stringContaining("Choose Retry"), retry: true, hasLink: false },
    ]);
    expect([at.section.form, at.copied]).toEqual([null, []]);
    at.square.squareAnswers = true;
    at.send.retryPaymentLink(at.section.links[0]?.id ?? "");
    await aMoment();
    expect(at.section.links).toMatchObject([{ status: "Waiting for payment", problem: null, retry: false }]);
  });

  test("that was finished and paid meanwhile isn't made once more by Retry", async () => {
    const at = await office();
    at.square.squareAnswers = false;
    at.request("500");
    await aMoment();
    at.square.squareAnswers = true;
    at.square.pay(at.square.make(at.quote, dec("500")).id);
    at.send.retryPaymentLink(at.section.links[0]?.id ?? "");
    await aMoment();
    expect(rows(at.section)).toEqual(["$500.00 Paid"]);
    expect(at.square.all).toHaveLength(1);
  });

  test("isn't asked for without the quote's customer in Books", async () => {
    const at = await office([], { customer_id: "" });
    at.request("500");
    await aMoment();
    expect(at.section).toMatchObject({ form: { amount: "500" }, notice: expect.stringContaining("no Books customer") });
    expect(at.service.askedOf(CREATE_LINK)).toEqual([]);
  });

  test.each<{ when: string; change: (at: Office) => void; says: string }>([
    {
      when: "a colleague has made one meanwhile",
      change: at => void at.square.make(at.quote, dec("700"), "Dana Whitfield"),
      says: "made in the Plandrel by Dana Whitfield",
    },
    {
      when: "more is typed than the quote owes",
      change: at => at.send.setPaymentAmount("501", "2000.01"),
      says: "Only $2,000.00",
    },
    {
      when: "all of the quote has been asked for",
      change: at => void at.square.make(at.quote, dec("2000")),
      says: "asked for already",
    },
  ])("isn't asked for when $when", async ({ change, says }) => {
    const at = await office();
    at.send.beginPaymentRequest();
    at.send.setPaymentAmount("501", "500");
    change(at);
    at.send.requestPayment("501");
    await aMoment();
    expect(at.section.notice).toContain(says);
    expect(at.service.askedOf(CREATE_LINK)).toEqual([]);
  });

  test("isn't finished by Retry for a customer who doesn't have the quote any more", async () => {
    const at = await office();
    at.square.squareAnswers = false;
    at.request("500");
    await aMoment();
    at.service.zoho.of(Documents).change("quotes", "501", { customer_id: "202" });
    at.send.retryPaymentLink(at.section.links[0]?.id ?? "");
    await aMoment();
    expect(at.section.notice).toContain("now belongs to another customer");
    expect(at.service.askedOf(CREATE_LINK)).toHaveLength(1);
  });

  test("can't be requested beside one that was made elsewhere", async () => {
    const at = await office();
    at.square.make(at.service.zoho.of(Documents).find("quotes", "501") ?? {}, dec("700"), "Dana Whitfield");
    at.send.refreshPaymentLinks();
    await aMoment();
    expect(at.section).toMatchObject({ canRequest: false, other: expect.stringContaining("$700.00"), links: [] });
  });
});

describe("a link of the quote", () => {
  test.each([
    { answer: "arrives", fault: { late: 0 } },
    { answer: "is lost", fault: { answer: "dropped", landed: true } },
  ] as const)("is checked for payments, and each is announced when the answer $answer", async ({ fault }) => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.send.checkPaymentLink(id);
    expect(at.section.links).toMatchObject([{ busy: true }]);
    await aMoment();
    expect(at.toast).toBe("RET-00001: Waiting for payment");

    const recorded = expect.stringMatching(/^\$200.00 paid .* recorded in Zoho$/);
    for (const payments of [[recorded], [recorded, recorded]]) {
      at.square.pay(id, dec("200"));
      at.service.next(CHECK, fault);
      at.send.checkPaymentLink(id);
      await aMoment();
      expect(at.section).toMatchObject({ notice: null, links: [{ busy: false, status: "Partly paid", payments }] });
      expect(at.toast).toBe("Square payment for quote QT-501 recorded in Zoho");
      at.send.copyPaymentLink(id); // Replaces the toast.
      await aMoment();
    }
  });

  test("is handed out at the address that can be paid now", async () => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.send.copyPaymentLink(id);
    await aMoment();
    at.send.openPaymentLink(id);
    await aMoment();
    const { url } = at.app.paymentLinks.ofShownQuote(id) ?? {};
    expect([at.copied, at.opened, at.toast]).toEqual([[url], [url], "Square payment link copied"]);
    expect(at.service.askedOf(PAYABLE)).toHaveLength(2);
  });

  test("isn't handed out once it can't be paid any more, and shows why", async () => {
    const at = await office(["500"]);
    const [link] = at.square.all;
    if (link) at.square.cancel(link);
    at.send.copyPaymentLink(link?.id ?? "");
    await aMoment();
    expect(at.section).toMatchObject({
      notice: expect.stringContaining("can't be paid"),
      links: [{ status: "Cancelled", busy: false }],
    });
    at.send.copyPaymentLink(link?.id ?? "");
    await aMoment();
    expect([at.copied.length, at.section.notice, at.service.askedOf(PAYABLE).length]).toEqual([1, null, 1]);
  });

  test("isn't handed out once its quote is on Square Register", async () => {
    const at = await office(["500"]);
    at.service.zoho.of(SquareRegister).putOn(at.quote, "Dana Whitfield");
    at.send.copyPaymentLink(at.section.links[0]?.id ?? "");
    await aMoment();
    expect([at.copied, at.section.notice]).toEqual([[], expect.stringContaining("is on Square Register")]);
  });

  test("is cancelled, or closed by hand with a reason, and nothing is done twice", async () => {
    const at = await office(["500", "700"]);
    const [later, earlier] = at.section.links.map(({ id }) => id);
    at.send.keepUnsent(closeNotePlace(later ?? ""), "typed");
    at.send.closePaymentLink(later ?? "", "  ");
    at.send.closePaymentLink(later ?? "", " Paid in cash ");
    for (const _ of "12") at.send.cancelPaymentLink(earlier ?? "");
    await aMoment();
    at.send.cancelPaymentLink(earlier ?? "");
    expect(at.section.links).toMatchObject([
      { status: "Closed by hand", closedByHand: "Closed by hand by Sam Ortiz: Paid in cash" },
      { status: "Cancelled", cancel: false },
    ]);
    expect(at.service.askedOf(LINK_ACTION)).toHaveLength(2);
    expect(at.app.unsent.texts).toEqual({});
  });

  test("is closed by hand although the answer was lost, and its reason is no longer kept as unsent", async () => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.send.keepUnsent(closeNotePlace(id), "Paid in cash");
    at.service.next(LINK_ACTION, { answer: "dropped", landed: true });
    at.send.closePaymentLink(id, "Paid in cash");
    await aMoment();
    expect([rows(at.section), at.app.unsent.texts]).toEqual([["$500.00 Closed by hand"], {}]);
  });

  test("keeps what is known of it when an older list arrives", async () => {
    const at = await office(["500"]);
    const answerLate = at.service.hold(PAYMENT_LINKS);
    at.send.refreshPaymentLinks();
    await aMoment();
    const id = at.section.links[0]?.id ?? "";
    at.square.pay(id, dec("200"));
    at.send.copyPaymentLink(id);
    await aMoment();
    answerLate();
    await aMoment();
    expect(rows(at.section)).toEqual(["$500.00 Partly paid"]);
  });

  test("is left alone while another quote is in sight", async () => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.app.search.records.moveSelection(1);
    at.send.cancelPaymentLink(id);
    at.send.copyPaymentLink(id);
    await aMoment();
    expect([at.section.links, at.copied, at.service.askedOf(LINK_ACTION)]).toEqual([[], [], []]);
  });
});

describe.each([
  { change: "a switch to the demo", make: (at: Office) => at.app.connection.useDemo() },
  { change: "a sign-out", make: (at: Office) => at.app.connection.disconnect() },
])("after $change", ({ make }) => {
  test.each([
    { what: "a new link", route: CREATE_LINK, wish: (at: Office) => at.request("700") },
    {
      what: "the address of one",
      route: PAYABLE,
      wish: (at: Office) => at.send.copyPaymentLink(at.section.links[0]?.id ?? ""),
    },
    {
      what: "a payment",
      route: CHECK,
      wish: (at: Office) => at.send.checkPaymentLink(at.section.links[0]?.id ?? ""),
    },
  ])("$what that arrives late changes nothing", async ({ route, wish }) => {
    const at = await office(["500"]);
    at.square.pay(at.square.all[0]?.id ?? "", dec("100"));
    const answerLate = at.service.hold(route);
    wish(at);
    await aMoment();
    make(at);
    const [asked, { toast }] = [at.service.asked.length, at];
    answerLate();
    await aMoment();
    const { known } = at.app.paymentLinks;
    expect([known.latest("501"), at.app.paymentLinks.formOf("501"), at.copied]).toEqual([null, null, []]);
    expect(at.toast).toBe(toast);
    expect(at.service.asked.slice(asked).filter(({ route }) => /payment-links/.test(route))).toEqual([]);
  });
});

describe("links that can't be used now", () => {
  test.each([
    {
      when: "in the demo",
      change: (at: Office) => at.app.connection.useDemo(),
      message: "Square payment links are not available with demo data.",
      showSettings: false,
    },
    {
      when: "after a sign-out",
      change: (at: Office) => at.app.connection.disconnect(),
      message: "Sign in to the Plandrel in Settings → Plandrel to request payments.",
    },
    {
      when: "while Square isn't set up",
      async change(at: Office) {
        at.service.person = { ...SAM, configured: false };
        at.app.payments.refreshAccount();
        await aMoment();
      },
      message: expect.stringContaining("isn't set up for Square payments"),
    },
    {
      when: "when the account can't be read",
      async change(at: Office) {
        at.service.next(ACCOUNT, { answer: new Refusal(503, { error: "The Plandrel is busy." }) });
        at.app.payments.refreshAccount();
        await aMoment();
      },
      message: "The Plandrel is busy.",
    },
  ])("say why $when", async ({ change, message, showSettings = true }) => {
    const at = await office(["500"]);
    await change(at);
    expect(squareSection(at.app, documentOf("quotes", { id: "501" }))).toMatchObject({
      setupMessage: message,
      showSettings,
      canRefresh: false,
      canRequest: false,
    });
    const asked = at.service.asked.length;
    at.request("5");
    at.send.checkPaymentLink(at.square.all[0]?.id ?? "");
    await aMoment();
    expect(at.service.asked.slice(asked).filter(({ route }) => /payment-links/.test(route))).toEqual([]);
  });

  test("are there again when the demo is left", async () => {
    const at = await office(["500"]);
    at.app.connection.useDemo();
    at.app.connection.returnToConnectedCatalog();
    at.app.search.search("", "quotes");
    await aMoment();
    expect(rows(at.section)).toEqual(["$500.00 Waiting for payment"]);
  });

  test("stay in sight while the account is read, and are read again after it", async () => {
    const at = await office(["500"]);
    at.send.beginPaymentRequest();
    const answerLate = at.service.hold(ACCOUNT);
    at.app.payments.refreshAccount();
    await aMoment();
    at.send.requestPayment("501");
    expect(at.section).toMatchObject({
      links: [{ actionsDisabled: true }],
      form: { busy: false },
      showSettings: false,
      notice: "Checking your Plandrel sign-in…",
    });
    const [link] = at.square.all;
    if (link) at.square.cancel(link);
    answerLate();
    await aMoment();
    expect(at.section).toMatchObject({ setupMessage: null, links: [{ status: "Cancelled", actionsDisabled: false }] });
    expect(at.service.askedOf(PAYMENT_LINKS)).toHaveLength(2);
  });
});

describe("while the quote stays in sight", () => {
  const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1_000);

  test("a colleague's link appears below the others, and one that is paid says so", async () => {
    const at = await office(["500"]);
    const [own] = at.square.all;
    at.square.make(at.quote, dec("1000"));
    await seconds(30);
    expect(rows(at.section)).toEqual(["$500.00 Waiting for payment", "$1,000.00 Waiting for payment"]);
    at.square.pay(own?.id ?? "");
    await seconds(30);
    expect(rows(at.section)).toEqual(["$500.00 Paid", "$1,000.00 Waiting for payment"]);
    expect(at.toast).toBe("The customer has paid $500.00 by link for quote QT-501");
  });

  test("a first link appears too", async () => {
    const at = await office();
    at.square.make(at.quote, dec("1000"));
    await seconds(30);
    expect(rows(at.section)).toEqual(["$1,000.00 Waiting for payment"]);
  });

  test("nothing is read while the panel is hidden, and the links at once when it comes back", async () => {
    const at = await office(["500"]);
    at.app.hidden();
    const asked = at.service.askedOf(PAYMENT_LINKS).length;
    at.square.pay(at.square.all[0]?.id ?? "");
    await seconds(6 * 3_600);
    expect(at.service.askedOf(PAYMENT_LINKS)).toHaveLength(asked);
    at.app.shown();
    await seconds(0.1);
    expect(rows(at.section)).toEqual(["$500.00 Paid"]);
  });

  test("what is typed and what went wrong stay, and no read shows itself", async () => {
    const at = await office(["500"]);
    at.send.beginPaymentRequest();
    at.send.setPaymentAmount("501", "1,25");
    at.send.requestPayment("501");
    const seen = new Set<boolean>();
    at.app.subscribe(() => void seen.add(at.section.loading));
    at.square.make(at.quote, dec("1000"));
    await seconds(60);
    expect(at.section).toMatchObject({ form: { amount: "1,25" }, notice: CHARGE, links: [{}, {}] });
    expect([...seen]).toEqual([false]);
  });

  test("whoever is asked whether a link is to be cancelled hears that it was paid meanwhile", async () => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.square.pay(id);
    await seconds(30);
    at.send.cancelPaymentLink(id);
    expect(at.section.notice).toBe('Nothing was done: this link is "Paid" by now.');
  });

  test("a change whose answer was lost is told as it came out, as soon as that is known", async () => {
    const at = await office(["500"]);
    const id = at.section.links[0]?.id ?? "";
    at.service.next(LINK_ACTION, { answer: "dropped" });
    at.send.cancelPaymentLink(id);
    await aMoment();
    expect(at.section).toMatchObject({ notice: expect.stringContaining("reach"), links: [{ cancel: true }] });
    at.service.next(LINK_ACTION, { answer: "dropped", landed: true });
    at.send.cancelPaymentLink(id);
    await aMoment();
    expect(at.section).toMatchObject({ notice: null, links: [{ status: "Cancelled" }] });
    expect(at.toast).toBe("RET-00001: Cancelled");
  });

  test("a read that fails says so only once the links are old, and takes none away", async () => {
    const at = await office(["500"]);
    const answerAgain = at.service.always(PAYMENT_LINKS, { answer: "dropped" });
    await seconds(30);
    expect(at.section).toMatchObject({ notice: null, links: [{ amount: "$500.00" }] });
    await seconds(120);
    expect(at.section).toMatchObject({ notice: expect.any(String), links: [{ amount: "$500.00" }] });
    answerAgain();
    await seconds(30);
    expect(at.section.notice).toBeNull();
  });
});

test("an amount that is typed stays with its quote, also for whoever asks for another or looks at the demo", async () => {
  const at = await office();
  at.send.beginPaymentRequest();
  at.send.setPaymentAmount("501", "600");
  at.app.search.records.moveSelection(1);
  await aMoment();
  at.send.beginPaymentRequest();
  expect(at.section.form?.amount).not.toBe("600");
  at.app.connection.useDemo();
  at.app.connection.returnToConnectedCatalog();
  at.app.search.search("QT-501", "quotes");
  await aMoment();
  expect(at.section.form?.amount).toBe("600");
  at.send.requestPayment("501");
  await aMoment();
  expect(rows(at.section)).toEqual(["$600.00 Waiting for payment"]);
});
