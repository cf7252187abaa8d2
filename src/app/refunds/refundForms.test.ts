import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MAKER } from "../../core/maker";
import { refundCounter } from "../../testing/people/refundCounter";
import { signedInFiles } from "../../testing/people/signedIn";
import { PLAN_REFUND, READ_REFUNDS, START_REFUND } from "../../testing/service/money/refunds";
import { connectionWith, tokenAnswer } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import { Documents } from "../../testing/service/zoho/zohoDocuments";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Counter = Awaited<ReturnType<typeof refundCounter>>;

const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const TOKEN = "POST /api/oauth/token";

/** Signed-in app whose browser completes each new sign-in at once. */
async function counter() {
  const openURL = async (address: string) => {
    const state = new URL(address).searchParams.get("state");
    at.app.deliverSignInCallback(`com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${MAKER.service}`);
  };
  const at = await refundCounter(undefined, { files: signedInFiles(connectionWith()), platform: { openURL } });
  return at;
}

const visitDemo = ({ app }: Counter) => {
  app.connection.useDemo();
  app.connection.returnToConnectedCatalog();
};

/** Ends the sign-in, as after a token renewal whose response was lost. The user then signs in again. */
async function signInAgain({ app, service }: Counter): Promise<void> {
  const session = app.payments.client?.session;
  if (session) session.current = { ...session.current, accessExpires: 0 };
  service.next(TOKEN, { answer: new Refusal(400, { error: "invalid_grant" }) });
  app.payments.refreshAccount();
  await later(1);
  expect(app.payments.isConnected).toBe(false);
  service.next(TOKEN, { answer: new Refusal(200, { ...tokenAnswer() }) });
  await app.payments.signIn();
  await later(1);
  expect(app.payments.isConnected).toBe(true);
}

test.each<{ what: string; leave: (at: Counter) => unknown }>([
  { what: "another mode", leave: ({ app }) => app.search.switchMode("quotes") },
  { what: "another invoice", leave: ({ app }) => app.search.records.moveSelection(1) },
  {
    what: "the panel was away",
    leave: ({ app }) => {
      app.hidden();
      app.shown();
    },
  },
  { what: "the demo", leave: visitDemo },
  { what: "a sign-in that has ended", leave: signInAgain },
])("a refund is as it was after $what, with what it comes to worked out anew", async ({ leave }) => {
  const at = await counter();
  await at.choose();
  const before = at.section.editor;
  const plans = at.service.askedOf(PLAN_REFUND).length;
  await leave(at);
  await later(1);
  at.app.search.search("INV-501", "invoices");
  await later(6);
  expect(at.section.editor).toEqual(before);
  expect(at.service.askedOf(PLAN_REFUND).length).toBeGreaterThan(plans);
  await at.send("startRefund", "501");
  expect([at.section.editor, at.book.all.length]).toEqual([null, 1]);
});

test("whoever comes back sees what it comes to by now before they can start it", async () => {
  const at = await counter();
  await at.choose();
  at.app.search.switchMode("quotes");
  await later(1);
  at.service.zoho.of(Documents).change("invoices", "501", { total: 108 });
  const plan = at.service.hold(PLAN_REFUND);
  at.app.search.switchMode("invoices");
  await later(1);
  expect(at.section.editor).toMatchObject({ planning: true, canStart: false });
  plan();
  await later(1);
  // The cash share that was chosen no longer matches the smaller refund.
  expect(at.section.editor).toMatchObject({ refund: "$54.00", canStart: false, blocked: expect.any(String) });
});

test("money goes back to the payments that the person has split it across, whatever is worked out again", async () => {
  const at = await counter();
  const { search, documents } = at.app;
  await at.send("openRefund", "501");
  await at.send("refundKind", "501", "exchange");
  await at.send("refundQuote", "501", "QT-701");
  await at.send("refundKind", "501", "refund");
  await at.choose();
  search.switchMode("quotes");
  at.service.zoho.of(Documents).change("quotes", "701", { total: 500 });
  documents.quotes.refreshSelected();
  await later(1);
  expect(documents.quotes.record("701")?.total?.toString()).toBe("500");
  at.service.next(PLAN_REFUND, { answer: "dropped" });
  search.switchMode("invoices");
  await later(1);
  await at.send("planRefundAgain", "501");
  await at.send("startRefund", "501");
  expect(at.book.all[0]?.tenders.map(({ amount }) => `${amount}`)).toEqual(["50", "139"]);
});

test("each invoice has its own, and only the one in sight can be started", async () => {
  const at = await counter();
  await at.choose();
  at.app.search.records.moveSelection(1);
  await at.send("openRefund", "502");
  await at.send("refundQuote", "501", "QT-701"); // A text field sends its text once more when it closes.
  await at.send("startRefund", "501");
  expect([at.section.editor?.reason, at.section.editor?.quoteNumber, at.book.all]).toEqual(["", "", []]);
  await at.send("closeRefund", "502");
  at.app.search.records.moveSelection(-1);
  await later(1);
  expect(at.section.editor).toMatchObject({ reason: "Damaged", quoteNumber: "QT-701" });
});

test.each([
  { what: "made a refund", fault: { late: 3_000 }, after: { editor: null, card: expect.anything() } },
  { what: "made none", fault: { answer: "dropped" }, after: { editor: { reason: "Damaged", canStart: true } } },
] as const)("a Start that $what while its sign-in ended is found out about first", async ({ fault, after }) => {
  const at = await counter();
  await at.choose();
  at.service.next(START_REFUND, fault);
  at.press("startRefund", "501");
  await later(0);
  const read = at.service.hold(`${READ_REFUNDS}?invoiceId=501`);
  await signInAgain(at);
  expect(at.section.editor).toMatchObject({ canStart: false, reason: "Damaged" });
  read();
  await later(6);
  expect(at.section).toMatchObject(after);
  await at.send("startRefund", "501");
  expect([at.book.all.length, at.section.editor]).toEqual([1, null]);
});
