/*
 * Checks that e-mails and texts are sent at most once, and that an error says whether the message
 * may have gone out. Each test gets its own in-memory service, and faults are queued for a route
 * before the send. An error's outcome is "unsent" or "rejected" if nothing was sent, and
 * "uncertain" if it can't be known. The tests also count the requests, because a silent retry
 * could reach the customer twice.
 */
import { expect, test } from "vitest";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { Messages, SEND_TEXT } from "../../testing/service/records/messages";
import { Refusal } from "../../testing/service/routes";
import { ZOHO_WRITE, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { zohoAt } from "../../testing/service/zohoSource";
import { PDF_KINDS } from "../documents/documentKind";
import type { ZohoSource } from "../zoho/zohoSource";
import { emailDocument, sendText } from "./sendMessages";

const EMAIL = { to: "Ann@mail.example", subject: "Your invoice", body: "Hi <Ann>" };
const TEXT = { to: "(614) 555-0123", subject: "", body: "Hi Ann" };

/**
 * The two channels take different routes, so the shared tests look up the route, the send call and
 * the closing sentence here.
 */
const CHANNELS = {
  email: {
    route: `${ZOHO_WRITE}?path=invoices/501/email`,
    send: (source: ZohoSource) => emailDocument(source, "invoices", "501", EMAIL),
    unconfirmed:
      "Zoho Books did not confirm the email. It may have been sent: check the document's history in Zoho Books before sending again.",
  },
  text: {
    route: SEND_TEXT,
    send: (source: ZohoSource) => sendText(source, TEXT),
    unconfirmed:
      "Zoho Voice did not confirm the text. It may have been sent: check the SMS log in Zoho Voice before sending again.",
  },
};

function service() {
  const zoho = new ZohoRecords();
  // The documents start as drafts, so that a status changed by mailing shows.
  for (const kind of PDF_KINDS) zoho.of(Documents).add(kind, zohoDocument(kind, "501", { status: "draft" }));
  const memory = new MemoryService(zoho);
  return { memory, source: zohoAt(memory), documents: zoho.of(Documents), messages: zoho.of(Messages) };
}

/** Whether the message was sent, or the outcome and message of the error. */
function outcome(sent: Promise<void>): Promise<string> {
  // Turns a failure into text as well, so the promise always resolves and several results can be
  // compared in one list. Errors without an outcome show their name instead.
  return sent.then(
    () => "sent",
    error => `${error.outcome ?? error.name}: ${error.message}`,
  );
}

test.each([
  { kind: "quotes", hasPdf: true, status: "sent" },
  { kind: "invoices", hasPdf: true, status: "sent" },
  { kind: "salesOrders", hasPdf: true, status: "open" },
  { kind: "retainerInvoices", hasPdf: true, status: "draft" },
  { kind: "creditNotes", hasPdf: true, status: "draft" },
] as const)("$kind are mailed with their PDF", async ({ kind, hasPdf, status }) => {
  const { source, documents, messages } = service();
  await emailDocument(source, kind, "501", EMAIL);
  const to = ["ann@mail.example"];
  // The address arrives in lower case and the body escaped as HTML, although EMAIL has neither.
  expect(messages.emails).toEqual([{ kind, id: "501", to, subject: "Your invoice", body: "Hi &lt;Ann&gt;", hasPdf }]);
  // Mailing moves quotes and invoices to "sent" and sales orders to "open", while the other two
  // kinds stay drafts.
  expect(documents.find(kind, "501")?.status).toBe(status);
});

test("a text goes to the number in its international form, as it is written", async () => {
  const { source, messages } = service();
  // The spaces, the line break and the angle brackets must arrive untouched: unlike an e-mail, a
  // text is neither trimmed nor escaped.
  await sendText(source, { ...TEXT, body: " Hi <Ann>\n" });
  expect(messages.texts).toEqual([{ to: "+16145550123", message: " Hi <Ann>\n" }]);
});

const UNREACHED = "The Plandrel could not be reached. ";

// Rows with "ends" are clear refusals, such as a 400 or 401, where nothing was sent. The others
// must end as uncertain, with "why" in front of the channel's sentence if there is a reason to
// give. A request lost on its way and one that landed but lost its answer look the same to the
// sender, so both expect the same words.
test.each<{ channel: keyof typeof CHANNELS; what: string; fault: Fault; ends?: string; why?: string }>([
  { channel: "email", what: "lost on its way", fault: { answer: "dropped" }, why: UNREACHED },
  { channel: "email", what: "whose answer is lost", fault: { answer: "dropped", landed: true }, why: UNREACHED },
  {
    channel: "email",
    what: "that Zoho fails at",
    fault: { answer: zohoSays(500, { message: "Oops." }) },
    why: "Zoho: Oops. (HTTP 500, code unknown). ",
  },
  {
    channel: "email",
    what: "that the service can't tell about",
    fault: { answer: new Refusal(502, { uncertain: true }) },
  },
  {
    channel: "email",
    what: "that Zoho refuses",
    fault: { answer: zohoSays(400, { code: 4, message: "No such address." }) },
    ends: "rejected: Zoho: No such address.",
  },
  {
    channel: "email",
    what: "that Zoho denies",
    fault: { answer: zohoSays(401, {}) },
    ends: "rejected: Zoho Books denied emailing the invoice.",
  },
  { channel: "text", what: "lost on its way", fault: { answer: "dropped" } },
  { channel: "text", what: "whose answer is lost", fault: { answer: "dropped", landed: true } },
  { channel: "text", what: "that isn't confirmed", fault: { answer: new Refusal(200, { sent: false }) } },
  { channel: "text", what: "that takes too long", fault: { answer: new Refusal(504, { error: "Too long." }) } },
  { channel: "text", what: "answered by a web page", fault: { answer: new Refusal(500) } },
  {
    channel: "text",
    what: "that is refused",
    fault: { answer: new Refusal(400, { error: "Not a mobile number." }) },
    ends: "rejected: Not a mobile number.",
  },
])("the $channel $what is sent no more than once, and said to be so", async row => {
  const { route, send, unconfirmed } = CHANNELS[row.channel];
  const { memory, source } = service();
  memory.next(route, row.fault);
  const said = await outcome(send(source));
  if (row.ends) expect(said).toContain(row.ends);
  else expect(said).toBe(`uncertain: ${row.why ?? ""}${unconfirmed}`);
  // One request even after a failure: trying again by itself could send the message twice.
  expect(memory.askedOf(route)).toHaveLength(1);
});

test.each(["email", "text"] as const)("an %s that is stopped is rejected only if it never left", async channel => {
  const { route, send, unconfirmed } = CHANNELS[channel];
  const { memory, source } = service();
  // The request stays unanswered, so it is still open when it is stopped.
  memory.next(route, { answer: "never" });
  const stop = new AbortController();
  const onItsWay = outcome(send({ ...source, signal: stop.signal }));
  // Waits until the service has the request. Stopping sooner would test a message that never left,
  // which is the second half of this test.
  await expect.poll(() => memory.askedOf(route)).toHaveLength(1);
  stop.abort();
  expect(await onItsWay).toBe(`uncertain: ${unconfirmed}`);
  // The signal is already aborted here, so nothing leaves and the message is known to be unsent.
  // The count below therefore stays at one.
  expect(await outcome(send({ ...source, signal: stop.signal }))).toContain("unsent: The request was stopped");
  expect(memory.askedOf(route)).toHaveLength(1);
});

test("what can't be sent is rejected without a request", async () => {
  const { memory, source } = service();
  // An organization ID with a slash isn't a plain number and must be refused, like the document ID
  // "501/void" below.
  const elsewhere = { ...source, organizationID: "7/8" };
  expect([
    await outcome(emailDocument(source, "packages", "501", EMAIL)),
    await outcome(emailDocument(source, "invoices", "501/void", EMAIL)),
    await outcome(emailDocument(source, "invoices", "501", { ...EMAIL, to: "" })),
    await outcome(emailDocument(elsewhere, "invoices", "501", EMAIL)),
    await outcome(sendText(source, { ...TEXT, body: "x".repeat(1_001) })),
  ]).toEqual([
    "rejected: The package's Zoho ID is invalid.",
    "rejected: The invoice's Zoho ID is invalid.",
    "rejected: Enter the customer's email address. Separate several with commas.",
    "rejected: Choose a valid Zoho Books organization in the Plandrel.",
    "rejected: The text is 1001 characters; Zoho Voice sends up to 1000. Shorten it.",
  ]);
  // No request of any sort was made, so all five were refused before the service was asked.
  expect(memory.asked).toEqual([]);
});

test("a text waits for Zoho as every request does", async () => {
  const { memory, source } = service();
  // The e-mail is answered with 429, Zoho's sign of too many requests. Its own result doesn't
  // matter here.
  memory.next(CHANNELS.email.route, { answer: zohoSays(429, {}) });
  await outcome(CHANNELS.email.send(source));
  // The text takes another route but shares the source, so it must be held back as well. It counts
  // as unsent, since no request for it reached the service.
  expect(await outcome(CHANNELS.text.send(source))).toContain("unsent: Zoho is limiting API requests.");
  expect(memory.askedOf(SEND_TEXT)).toEqual([]);
});
