/*
 * Drives the whole app against an in-memory service to pin down what becomes of an email or text
 * about a quote, sales order or invoice. A test gets a running app from `Messaging.at`, opens the
 * form, changes something in the form, the service, the disk or the clock, and then presses Send.
 * It then compares what the form and the toast say with what reached the service. A restart is
 * played by a second `Messaging.at` with the same files and the same service, so what the first
 * app wrote and sent is still there. The order of steps carries the meaning: an answer has to be
 * scripted or held before the press that asks for it. Two rules return throughout: nothing goes
 * out in a state the person hasn't seen, and a message that may have gone out isn't repeated
 * without a question.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { NetworkError } from "../../core/http/transport";
import type { MessageChannel } from "../../core/messages/messageChannel";
import { dec } from "../../core/values/decimal";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { annsDocuments, DOCUMENT, Messaging } from "../../testing/people/messaging";
import { atRest } from "../../testing/people/office";
import { signedInFiles } from "../../testing/people/signedIn";
import { SAM } from "../../testing/service/account";
import { MemoryService } from "../../testing/service/memoryService";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { connectionWith } from "../../testing/service/plandrel";
import { LINK_DOCUMENT, SEND_TEXT } from "../../testing/service/records/messages";
import { Refusal } from "../../testing/service/routes";
import { ZOHO, ZOHO_WRITE, zohoSays } from "../../testing/service/zoho/zoho";
import { Contacts } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { clock } from "../http/runtime";
import { type Files, HeldFile } from "../storage/files";

/**
 * The request that hands an email to Zoho. Once it has been made, the app can't rule out that the
 * message went out, so tests that stop here expect "may have been sent" or "on its way".
 */
const EMAIL = `${ZOHO_WRITE}?path=invoices/501/email`;
const ROUTES: { readonly [Channel in MessageChannel]: string } = { email: EMAIL, text: SEND_TEXT };
/**
 * Reading the invoice comes before the email request when Send is pressed. Tests hold or drop this
 * route to stop a message while it certainly hasn't gone out.
 */
const INVOICE = `${ZOHO}?path=invoices/501`;
/**
 * Name of the list of sent messages, as a path for `files` and as a key of the `disk` maps. Tests
 * spoil, lock or read the list under this name.
 */
const LOG = "sent-messages.json";
const MINUTE = 60_000;

// Some spies sit on objects that outlive a test, such as `clock` and `console`. Left in place, a
// shifted clock would change the ten-minute question in later tests.
afterEach(() => void vi.restoreAllMocks());

/**
 * Counts what reached the service, including messages whose answer was lost on the way back. Apps
 * that share a service share this count, so `count(at)` also rises when the restarted app or a
 * colleague sends.
 */
const count = ({ went }: Messaging) => went.emails.length + went.texts.length;

describe("a message goes to the customer as it was filled in", () => {
  test.each([
    { kind: "quotes", title: "Email quote QT-501", says: "Quote QT-501 for $700.00 is attached." },
    { kind: "invoices", title: "Email invoice INV-501", says: "$189.00 is due." },
    { kind: "quotes", about: "link", title: "Email payment link for quote QT-501", says: "You can pay $500.00" },
  ] as const)("$title", async ({ kind, about, title, says }) => {
    const at = await Messaging.at(kind);
    await at.open("email", about);
    expect(at.sheet).toMatchObject({ title, to: "ann@mail.example", body: expect.stringContaining(says) });
    await at.press();
    // A payment link goes out as the email of a retainer invoice, although it was opened from a
    // quote, so the expected kind differs from the kind of the selected document.
    const sent = { kind: about ? "retainerInvoices" : kind, to: ["ann@mail.example"], hasPdf: true };
    expect(at.went.emails).toEqual([expect.objectContaining({ ...sent, body: expect.stringContaining(says) })]);
    expect([at.sheet, at.toast]).toEqual([null, "Email sent to ann@mail.example"]);
  });

  test.each([
    { kind: "invoices", title: "Text invoice INV-501", says: "View the PDF: " },
    { kind: "quotes", about: "link", title: "Text payment link for quote QT-501", says: "$500.00 due. Pay securely" },
  ] as const)("$title", async ({ kind, about, title, says }) => {
    const at = await Messaging.at(kind);
    await at.open("text", about);
    expect(at.sheet).toMatchObject({ title, to: "(614) 555-0101", subject: null });
    await at.press();
    // The form shows the number with brackets and a dash, but the service has to get it as "+1"
    // and ten digits. The text has no subject, which the form shows as null.
    expect(at.went.texts).toEqual([{ to: "+16145550101", message: expect.stringContaining(says) }]);
    expect([at.sheet, at.toast]).toEqual([null, "Text sent to (614) 555-0101"]);
  });

  test("with all the quotes that a payment link is for", async () => {
    const at = await Messaging.at("quotes");
    at.documents.add("quotes", zohoDocument("quotes", "502"));
    // One share of 100 for each of the two quotes makes a link over 200, the amount expected in
    // the body below.
    const shares = at.documents.all("quotes").map(quote => ({ quote, amount: dec("100"), deductions: [] }));
    const { id } = at.service.zoho.of(SquareLinks).makeFor(shares);
    // Only QT-501 is named here. That the body also names QT-502 shows that the quotes are taken
    // from the link itself, not from the document it was opened from.
    at.app.messages.open({ kind: "paymentLink", id, estimateID: DOCUMENT, number: "QT-501" }, "email");
    await at.atRest();
    expect(at.sheet?.body).toContain("You can pay $200.00 for quotes QT-502 and QT-501 ");
  });

  test("and is listed under the document, which is read again", async () => {
    const at = await Messaging.at("quotes");
    expect(at.app.documents.quotes.selected?.status).toBe("draft");
    await at.open("email");
    expect(at.sheet?.explanation).toContain("marks the quote sent");
    await at.press();
    // After the recipient the pattern allows just one more part without a "·". An entry in doubt
    // would have a further part, "not confirmed by Zoho", and wouldn't match.
    expect(at.sent).toEqual([expect.stringMatching(/^Emailed to ann@mail.example · [^·]+$/)]);
    // Sending marks the quote sent in Zoho, and the app learns this by reading it again. That may
    // end after the press has, so the status is polled.
    await expect.poll(() => at.app.documents.quotes.selected?.status).toBe("sent");
    await at.open("email");
    expect(at.sheet?.explanation).not.toContain("marks");
  });

  test("with a link to the PDF as it is then, which has to stay in the text", async () => {
    const at = await Messaging.at("invoices");
    await at.open("text");
    // The link that was made when the form was filled in. Pressing Send makes a new one,
    // `links[1]`, which takes the place of this one in the text that goes out, so the PDF is as it
    // is at that moment.
    const [first] = at.went.links;
    at.send.updateMessage("body", "Here it is.");
    await at.press();
    expect(at.sheet?.error).toContain(`Keep the link to the PDF in the message`);
    // Without a space the word "is" would become part of the address, and the customer's link
    // would lead nowhere. The press is refused, and the text stays for the person to mend.
    at.send.updateMessage("body", `${first?.url}is the PDF.`);
    await at.press();
    expect(at.sheet?.error).toContain("Leave a space after the link");
    at.send.updateMessage("body", `Here it is: ${first?.url}`);
    await at.press();
    expect(at.went.texts).toEqual([expect.objectContaining({ message: `Here it is: ${at.went.links[1]?.url}` })]);
  });

  test("without that link where the service makes none, and says so", async () => {
    const at = await Messaging.at("invoices");
    // Has to be `always`: a link is asked for when the form is filled in and again on Send, so a
    // single refusal would cover only the first.
    at.service.always(LINK_DOCUMENT, { answer: new Refusal(404) });
    await at.open("text");
    // The missing link is announced as soon as the form is open, so the person has already seen it
    // and one press is enough to send.
    expect(at.sheet).toMatchObject({ confirm: expect.stringContaining("no link to the PDF"), sendLabel: "Send text" });
    await at.press();
    expect(at.went.texts).toHaveLength(1);
  });
});

describe("nothing is sent", () => {
  test.each<{
    what: string;
    kind: "quotes" | "invoices";
    about?: "link";
    change: (at: Messaging) => void;
    now: string;
  }>([
    {
      what: "the quote's total",
      kind: "quotes",
      // The rows change something after the form was filled in. `now` is text that the body can
      // only contain once it was filled in anew from the changed data.
      change: at => at.documents.change("quotes", DOCUMENT, { total: 950 }),
      now: "$950.00",
    },
    {
      what: "what is due on the invoice",
      kind: "invoices",
      change: at => at.documents.change("invoices", DOCUMENT, { balance: 7 }),
      now: "$7.00 is due",
    },
    {
      what: "the invoice's customer",
      kind: "invoices",
      change: at => at.documents.change("invoices", DOCUMENT, { customer_id: "202", customer_name: "Bob Lee" }),
      now: "Hi Bob",
    },
    {
      what: "what is left to pay on the link",
      kind: "quotes",
      about: "link",
      // The link was for $500.00, so a payment of 400 leaves the $100.00 that the new body has to
      // ask for.
      change: at => at.service.zoho.of(SquareLinks).pay("link-6100001", dec("400")),
      now: "$100.00",
    },
    {
      what: "the salesperson's number",
      kind: "quotes",
      // The number comes with the account, not with the document. So besides the change in the
      // service the app has to be told to read the account again, which the other rows don't need.
      change(at) {
        at.service.person = { ...SAM, rep: { name: "Sam Ortiz", phone: "(614) 555-0199" } };
        at.app.payments.refreshAccount();
      },
      now: "(614) 555-0199",
    },
  ])("once $what has changed, until the person has checked it", async ({ kind, about, change, now }) => {
    const at = await Messaging.at(kind);
    await at.open("email", about);
    change(at);
    await at.atRest();
    // The first press finds the difference, fills the form in again and stops there. Only the
    // second press, made with the new text in view, sends it.
    await at.press();
    expect(at.sheet).toMatchObject({
      error: expect.stringMatching(/changed.* since this message was filled in\..* send/),
      body: expect.stringContaining(now),
    });
    expect(count(at)).toBe(0);
    await at.press();
    expect(at.went.emails).toEqual([expect.objectContaining({ body: expect.stringContaining(now) })]);
  });
});

test.each([
  { channel: "email", field: "email", before: "ann@mail.example", now: "ann@new.example" },
  { channel: "text", field: "mobile", before: "(614) 555-0101", now: "(614) 555-0199" },
] as const)(
  "once a colleague has corrected the customer, an $channel waits for the person, and one to a typed recipient doesn't",
  async ({ channel, field, before, now }) => {
    const at = await Messaging.at("quotes");
    // The customer's contact is changed in the service alone. The app has to find out by itself
    // when Send is pressed.
    const correct = (text: string) => at.service.zoho.of(Contacts).change("201", { [field]: text });
    for (const about of ["document", "link"] as const) {
      // Puts the old value back first, because the round before left the corrected one. Without it
      // the second round would open with the new recipient, and there would be no change to find.
      correct(before);
      await at.open(channel, about);
      correct(now);
      await at.press();
      expect(at.sheet).toMatchObject({ to: now, error: expect.stringMatching(/^The customer has another .* send/) });
      at.send.closeMessage();
    }
    expect(count(at)).toBe(0);
    await at.open(channel);
    // A customer whose address was removed altogether is a case of its own: the old one must not
    // be used, and there is no new one to offer, so the field is emptied.
    correct("");
    await at.press();
    expect(at.sheet).toMatchObject({ to: "", error: expect.stringMatching(/^The customer has no /) });
    // From here on the recipient was typed by the person. It is the customer's old value again,
    // but a later correction of the contact neither replaces it nor holds the message back, so one
    // press sends it.
    at.send.updateMessage("to", before);
    correct(now);
    await at.press();
    expect([at.sheet, count(at)]).toEqual([null, 1]);
  },
);

test("nor does an e-mail go to the customer's old address beside others that somebody has typed", async () => {
  const at = await Messaging.at("quotes");
  await at.open("email");
  // The first address ends with the whole of the second. A plain text replacement of the
  // customer's old address would therefore change the colleague's as well, so addresses have to be
  // compared as a whole.
  at.send.updateMessage("to", "joann@mail.example, ann@mail.example");
  at.service.zoho.of(Contacts).change("201", { email: "ann@new.example" });
  await at.press();
  expect([at.sheet?.to, count(at)]).toEqual(["joann@mail.example, ann@new.example", 0]);
  await at.press();
  expect(at.went.emails).toMatchObject([{ to: ["joann@mail.example", "ann@new.example"] }]);
});

describe("no customer gets a second one unasked", () => {
  const CHANNELS = ["email", "text"] as const;

  test.each(CHANNELS)("after an %s whose answer was lost, which is called neither sent nor failed", async channel => {
    const files = signedInFiles(connectionWith());
    const at = await Messaging.at("invoices", files);
    // The service takes the message, but the app gets no answer. To the app this looks the same as
    // a message that never arrived, so it may claim neither.
    at.service.next(ROUTES[channel], { answer: "dropped", landed: true });
    await at.open(channel);
    await at.press();
    expect(at.sheet).toMatchObject({ error: expect.stringContaining("It may have been sent"), sendDisabled: false });
    // No toast, since it would have to say sent or failed. The list has the entry all the same,
    // marked as not confirmed.
    expect([at.toast, at.sent]).toEqual([null, [expect.stringMatching(/^(Email|Text) to .* · not confirmed by Zoho/)]]);

    const restarted = await Messaging.at("invoices", files, at.service);
    await restarted.open(channel);
    // The app that had the failure and the one that was restarted must both ask. The first knows
    // of it from its own run, the second only from the files.
    for (const each of [at, restarted]) {
      await each.press();
      expect(each.sheet).toMatchObject({
        confirm: expect.stringContaining("hasn't confirmed"),
        sendLabel: "Send again",
      });
    }
    // Both presses above asked and sent nothing, so the one message that landed is still the only
    // one. The next press is the answer to the question, and sends the second.
    expect(count(at)).toBe(1);
    await restarted.press();
    expect([restarted.sheet, count(at)]).toEqual([null, 2]);
  });

  test.each(CHANNELS)("after the app was killed while it sent an %s", async channel => {
    const files = signedInFiles(connectionWith());
    const killed = await Messaging.at("invoices", files);
    // With no answer ever coming, waiting for the press to finish would hang the test. So it calls
    // `sendMessage` and waits just until the request has been made. The killed app never learned
    // the outcome, hence the entry must have been written before the request went out.
    killed.service.next(ROUTES[channel], { answer: "never", landed: true });
    await killed.open(channel);
    killed.send.sendMessage();
    await killed.until(ROUTES[channel]);
    const at = await Messaging.at("invoices", files, killed.service);
    await at.open(channel);
    await at.press();
    expect([at.sheet?.sendLabel, count(at)]).toEqual(["Send again", 1]);
  });

  // The question about a confirmed message lasts ten minutes. An entry that seems to lie in the
  // future, as after setting the clock back an hour, still counts as recent. Recipients are
  // compared as phone numbers, not as typed text.
  test.each([
    { when: "within ten minutes", minutes: 9, asks: true },
    { when: "after ten minutes", minutes: 10, asks: false },
    { when: "after the clock was set back", minutes: -60, asks: true },
    { when: "with another way to write the number", minutes: 1, to: "+1 614 555 0101", asks: true },
    { when: "to somebody else", minutes: 1, to: "614 555 0102", asks: false },
  ])("$when: $asks", async ({ minutes, to, asks }) => {
    const at = await Messaging.at("invoices");
    await at.open("text");
    await at.press();
    // The time since the first text is the given minutes plus the moments the test took: 9 stays
    // under the limit, and 10 is already past it.
    const now = Date.now() + minutes * MINUTE;
    vi.spyOn(clock, "now").mockReturnValue(now);
    await at.open("text");
    if (to) at.send.updateMessage("to", to);
    await at.press();
    // Without a question `confirm` is empty, and the same press has sent the second text. With
    // one, the press stopped there, so the count is still 1.
    expect(at.sheet?.confirm ?? "").toMatch(asks ? /^This went to \(614\) 555-0101 at .*\. Send it again\?$/ : /^$/);
    expect(count(at)).toBe(asks ? 1 : 2);
  });

  test("after a power cut that has spoiled the newest list of them", async () => {
    const disk = new Map<string, Uint8Array>();
    const files = signedInFiles(connectionWith(), memoryFiles(disk));
    const at = await Messaging.at("invoices", files);
    // While flushing fails, the app can't be sure that the new list is on the disk, so the older
    // one stays beside it. That copy is what the restarted app has to fall back on.
    vi.spyOn(files, "flush").mockImplementation(() => {
      throw new Error("EIO");
    });
    at.service.next(EMAIL, { answer: "dropped", landed: true });
    // The email comes first and is the one in doubt. The text after it makes the app write the
    // list again, so the older copy already has the email in it when the newest list is spoiled.
    for (const channel of CHANNELS) {
      await at.open(channel);
      await at.press();
      at.send.closeMessage();
    }
    // Nine zero bytes are not JSON, as a file may look whose length reached the disk but whose
    // content didn't.
    disk.set(LOG, new Uint8Array(9));
    vi.spyOn(console, "error").mockReturnValue();
    const next = await Messaging.at("invoices", files, at.service);
    await next.open("email");
    await next.press();
    expect([next.sheet?.sendLabel, at.went.emails.length]).toEqual(["Send again", 1]);
  });

  /** Restarts the app after an email whose response was lost. */
  async function inDoubt(change: (files: Files, disk: Map<string, Uint8Array>) => void): Promise<Messaging> {
    const disk = new Map<string, Uint8Array>();
    const files = signedInFiles(connectionWith(), memoryFiles(disk));
    const before = await Messaging.at("invoices", files);
    before.service.next(EMAIL, { answer: "dropped", landed: true });
    await before.open("email");
    await before.press();
    // Runs between the two apps: the first has written its entry, and the second hasn't read
    // anything yet. The app that is returned has the email form open but Send not pressed, so the
    // caller's first press shows whether it asks.
    change(files, disk);
    vi.spyOn(console, "error").mockReturnValue();
    const next = await Messaging.at("invoices", files, before.service);
    await next.open("email");
    return next;
  }

  test("while another program has the list of them: it says so, and asks once it can read that", async () => {
    let isHeld = true;
    const at = await inDoubt(files => {
      // Taken before the spy replaces it, so that other files, and later the list itself, are
      // still read for real.
      const { read } = files;
      vi.spyOn(files, "read").mockImplementation(path => {
        if (isHeld && path === LOG) throw new HeldFile(path);
        return read(path);
      });
    });
    await at.press();
    // A locked list can't say whether the message went out before. Sending is refused, and the
    // count of 1 is the email from before the restart.
    expect([at.sheet?.error, count(at)]).toEqual([expect.stringContaining("Another program has the file open."), 1]);
    isHeld = false;
    await at.press();
    expect([at.sheet, count(at)]).toEqual([expect.objectContaining({ error: null, sendLabel: "Send again" }), 1]);
    // The entry has survived. Had the app treated the locked file as an empty list and written
    // over it, the doubt about the first email would have been lost.
    expect(at.sent).toHaveLength(1);
  });

  test.each([
    { what: "was cut short", text: '{"messages":[{"key":"inv' },
    { what: "is empty", text: "" },
    { what: "has something else in it", text: '{"messages":7}' },
    {
      what: "has entries of a wrong type",
      text: '{"messages":[null,{"key":"invoices:501","channel":"email","recipient":7,"time":"x","isConfirmed":false}]}',
    },
  ])("after the list of them $what, but for a record that was made since", async ({ text }) => {
    // The old list is gone for good here, unlike a locked one, so refusing each time would block
    // the invoice forever. The app asks instead, because any message may be missing from what it
    // can read.
    const at = await inDoubt((_, disk) => disk.set(LOG, new TextEncoder().encode(text)));
    await at.press();
    expect([at.sheet?.confirm, count(at)]).toEqual([expect.stringContaining("may have gone out before"), 1]);
    await at.press();
    expect([at.sheet, count(at)]).toEqual([null, 2]);
    // With this date the invoice counts as made after the list was lost. No message about it can
    // be missing from the list, so the text goes out on the first press.
    at.documents.change("invoices", DOCUMENT, { date: "9999-12-31" });
    await at.open("text");
    await at.press();
    expect([at.sheet, at.went.texts.length]).toEqual([null, 1]);
  });

  test("but the first one is none, also where the app was killed as it began the list of them", async () => {
    // Only a half-written temporary file exists, and no list was ever put in its place. That must
    // not pass for a damaged list, or the very first message would raise a question.
    const disk = new Map([[`${LOG}.tmp-41`, new Uint8Array(9)]]);
    const at = await Messaging.at("invoices", signedInFiles(connectionWith(), memoryFiles(disk)));
    await at.open("email");
    await at.press();
    expect([at.sheet, count(at)]).toEqual([null, 1]);
  });

  test("after a power cut: what the list says of them is on the device at once", async () => {
    const files = signedInFiles(connectionWith());
    const at = await Messaging.at("invoices", files);
    const written = vi.spyOn(files, "replace");
    await at.open("email");
    await at.press();
    // Two writes are expected: one before the message goes out and one when it is confirmed. Both
    // have to be flushed. Without that, a power cut could take away the note of a message that the
    // customer already has.
    const isFlushed = written.mock.calls.flatMap(([path, , options]) => (path === LOG ? [options?.flush] : []));
    expect(isFlushed).toEqual([true, true]);
  });

  test.each([
    { kind: "quotes", status: "draft" },
    { kind: "salesOrders", status: "open" },
    { kind: "invoices", status: "overdue" },
  ] as const)(
    "nor one that a colleague has sent while this one was written: $kind, $status",
    async ({ kind, status }) => {
      const service = new MemoryService(annsDocuments());
      service.zoho.of(Documents).change(kind, DOCUMENT, { status });
      // Both apps get the same service but files of their own, as on two PCs. The list of the one
      // knows nothing of the other's email, so the app can learn of it only from the service.
      const at = await Messaging.at(kind, undefined, service);
      const colleague = await Messaging.at(kind, undefined, service);
      // Both forms have to be open before either is sent. Opened later, the form would already
      // show the document as sent.
      for (const each of [at, colleague]) await each.open("email");
      await colleague.press();
      await at.press();
      expect([at.sheet?.error, count(at)]).toEqual([expect.stringContaining("was sent to the customer since"), 1]);
      await at.press();
      expect([at.sheet, count(at)]).toEqual([null, 2]);
    },
  );

  test.each(CHANNELS)("after a sign-out, which leaves no address of theirs behind: %s", async channel => {
    const disk = new Map<string, Uint8Array>();
    const files = signedInFiles(connectionWith(), memoryFiles(disk));
    const at = await Messaging.at("invoices", files);
    at.service.next(ROUTES[channel], { answer: "dropped", landed: true });
    await at.open(channel);
    await at.press();
    vi.spyOn(files, "flush").mockImplementation(() => {
      throw new Error("EIO"); // Unless the write is confirmed, a copy of the old file stays beside the new one.
    });
    // Two damaged lists that were set aside. The first can't be removed because another program
    // holds it, and the second has the customer's address in it. A failure at the first must not
    // keep the second from being cleared.
    const [stuck, damaged] = [`${LOG}.corrupt-1`, `${LOG}.corrupt-2`];
    disk.set(stuck, new Uint8Array()).set(damaged, disk.get(LOG) ?? new Uint8Array());
    const { remove } = files;
    vi.spyOn(files, "remove").mockImplementation(path => {
      if (path === stuck) throw new HeldFile(path);
      remove(path);
    });
    at.app.connection.disconnect();
    // Goes through every file on the disk, whatever its name, so copies and leftovers are searched
    // as well as the list.
    const left = [...disk].map(([name, bytes]) => `${name}: ${new TextDecoder().decode(bytes)}`).join("\n");
    expect(left).not.toMatch(/mail\.example|5550101/);

    const next = await Messaging.at("invoices", signedInFiles(connectionWith(), memoryFiles(disk)), at.service);
    // The entry outlives the sign-out without its recipient. It is still needed, because the next
    // person to sign in must be asked before the same invoice goes out again.
    expect(next.sent).toEqual([expect.stringMatching(/^(Email|Text) · [^·]+ · not confirmed by Zoho/)]);
    await next.open(channel);
    await next.press();
    expect([next.sheet?.confirm, count(at)]).toEqual([expect.stringContaining("hasn't confirmed"), 1]);
  });

  test("nor a sent one within ten minutes, whoever is signed in by then", async () => {
    const files = signedInFiles(connectionWith());
    const at = await Messaging.at("invoices", files);
    await at.open("text");
    await at.press();
    at.app.connection.disconnect();
    const next = await Messaging.at("invoices", signedInFiles(connectionWith(), files), at.service);
    await next.open("text");
    await next.press();
    // The recipient was removed at sign-out, so the question says "the customer". With nothing to
    // compare, the app has to assume that it was the same one.
    expect([next.sheet?.confirm, count(at)]).toEqual([expect.stringMatching(/^This went to the customer at/), 1]);
  });

  test("nor one for a yes that was said about another address", async () => {
    const at = await Messaging.at("invoices");
    // Both go out without a question, since the second has another recipient. That makes two
    // recent messages, to different addresses.
    for (const to of ["ann@mail.example", "bob@mail.example"]) {
      await at.open("email");
      at.send.updateMessage("to", to);
      await at.press();
    }
    await at.open("email");
    await at.press();
    // The press before raised the question about the first address. Changing the recipient makes
    // that question void, so the next press asks about the new address and doesn't count as a yes.
    // The count stays at 2.
    at.send.updateMessage("to", "bob@mail.example");
    await at.press();
    expect([at.sheet?.confirm, count(at)]).toEqual([expect.stringContaining("bob@mail.example"), 2]);
  });

  test("when the PC can't note it, since then it isn't sent", async () => {
    const files = signedInFiles(connectionWith());
    const at = await Messaging.at("invoices", files);
    // Put in place after the start, so that it hits the note which is written before sending. If
    // that can't be written, a crash would leave no trace of the message, so it isn't sent at all.
    const full = vi.spyOn(files, "replace").mockImplementation(() => {
      throw Object.assign(new Error("No space."), { code: "ENOSPC" });
    });
    const logged = vi.spyOn(console, "error").mockReturnValue();
    await at.open("email");
    await at.press();
    expect([at.sheet?.error, count(at)]).toEqual([expect.stringContaining("The disk is full."), 0]);
    expect(logged).toHaveBeenCalled();
    full.mockRestore();
    await at.press();
    expect([at.sheet, count(at)]).toEqual([null, 1]);
  });
});

test("a message that Zoho has confirmed is confirmed after a restart too, though the list couldn't be written then", async () => {
  const files = signedInFiles(connectionWith());
  const at = await Messaging.at("invoices", files);
  vi.spyOn(console, "error").mockReturnValue();
  await at.open("email");
  const { replace } = files;
  let writes = 0;
  const held = vi.spyOn(files, "replace").mockImplementation((path, ...written) => {
    // Only writes of the list are counted. The first, which notes the message before it goes out,
    // succeeds. Later ones, including the one that marks it confirmed, fail.
    if (path === LOG && ++writes > 1) throw new Error("EBUSY");
    replace(path, ...written);
  });
  await at.press();
  held.mockRestore();
  // Writing works again, and the tick gives the app its chance to catch up. Without that the file
  // would still call the message unconfirmed, and the restarted app would ask for no reason.
  at.app.tick();
  const next = await Messaging.at("invoices", files, at.service);
  expect(next.sent).toEqual([expect.stringMatching(/^Emailed to ann@mail.example · [^·]+$/)]);
});

test("a refused message stays as it was written, and may be sent once it is mended", async () => {
  const at = await Messaging.at("invoices");
  at.service.next(EMAIL, { answer: zohoSays(400, { code: 4, message: "No such address." }) });
  await at.open("email");
  at.send.updateMessage("subject", "Your kitchen");
  await at.press();
  expect(at.sheet).toMatchObject({ subject: "Your kitchen", error: expect.stringContaining("No such address.") });
  // A clear refusal leaves no doubt, so the entry noted before sending is taken out again and the
  // next press sends without a question.
  expect(at.sent).toEqual([]);
  await at.press();
  expect(at.went.emails).toMatchObject([{ subject: "Your kitchen" }]);
});

test("what was written by hand stays when the form is filled in late, or anew", async () => {
  const at = await Messaging.at("invoices");
  // Waits until the app has read what it reads at the start. Otherwise one of those requests could
  // use up the dropped answer that is meant for the form.
  await atRest(at.app);
  at.service.next(INVOICE, { answer: "dropped" });
  await at.open("text");
  expect(at.sheet).toMatchObject({ error: expect.stringContaining("could not be reached"), sendLabel: "Try again" });
  at.send.updateMessage("to", "(614) 555-0188");
  // The button says "Try again", so this press fills in what is missing and sends nothing. The
  // typed recipient is kept.
  await at.press();
  expect(at.sheet).toMatchObject({ to: "(614) 555-0188", error: null, sendLabel: "Send text" });

  // A new link is made at each filling in and each press: 0 at opening, 1 at the retry, 2 and 3 at
  // the presses that find a changed balance, and 4 at the one that sends. In the written text just
  // the link is exchanged.
  at.send.updateMessage("body", `Hello! ${at.went.links[1]?.url}`);
  at.documents.change("invoices", DOCUMENT, { balance: 7 });
  await at.press();
  // The body was written by hand and isn't filled in anew, so the new amounts have to be told in
  // the error instead.
  expect(at.sheet?.error).toContain("Now: Ann Smith, $189.00. $7.00 is due.");
  expect(at.sheet?.body).toBe(`Hello! ${at.went.links[2]?.url}`);
  at.documents.change("invoices", DOCUMENT, { balance: 0 });
  await at.press();
  expect(at.sheet?.error).toContain("Now: Ann Smith, $189.00. Nothing is due any more.");
  await at.press();
  expect(at.went.texts).toEqual([{ to: "+16145550188", message: `Hello! ${at.went.links[4]?.url}` }]);
});

describe("a form that is closed", () => {
  test.each([
    { when: "while it is filled in", route: `${ZOHO}?path=contacts/201`, said: null, sent: 0 },
    { when: "before Zoho has its message", route: INVOICE, said: "The email was not sent.", sent: 0 },
    { when: "when Zoho may have its message", route: EMAIL, said: "The email is on its way.", sent: 1 },
  ])("$when sends $sent", async ({ route, said, sent }) => {
    const at = await Messaging.at("invoices");
    if (said) await at.open("email");
    // Opening the form has already asked for the invoice. Waiting for one request more than before
    // makes sure that it is the one made by Send.
    const asked = at.service.askedOf(route).length;
    const answer = at.service.hold(route);
    if (said) at.send.sendMessage();
    else at.send.messageDocument(DOCUMENT, "email");
    await at.until(route, asked + 1);
    at.send.closeMessage();
    expect([at.sheet, at.toast]).toEqual([null, said]);
    answer();
    await at.atRest();
    expect([at.sheet, count(at)]).toEqual([null, sent]);
    // The first toast is given before the outcome is known. If the message did go out, the
    // confirmation replaces it, and otherwise it stays.
    await expect.poll(() => at.toast).toBe(sent ? "Email sent to ann@mail.example" : said);
  });

  test.each([
    { what: "another message", open: (at: Messaging) => at.open("text"), close: "closeMessage", said: null },
    { what: "an editor", open: (at: Messaging) => at.send.editSelected(), close: "closeEdit", said: null },
    {
      what: "a refund",
      open: ({ app }: Messaging) => {
        const invoice = app.documents.invoices.selected;
        if (invoice) app.refunds.forms.of(invoice.id).open(invoice, null);
      },
      close: "closeRefund",
      said: "Email to ann@mail.example: ",
    },
  ] as const)("comes back when its message failed, once $what is closed", async ({ open, close, said }) => {
    const at = await Messaging.at("invoices");
    await at.open("email");
    let fail = () => {};
    // The executor runs at once, so `fail` is the real function before anything can call it. The
    // request then stays open until the test lets it fail.
    at.service.next(EMAIL, { late: new Promise((_, reject) => (fail = () => reject(new NetworkError("Lost.")))) });
    at.send.sendMessage();
    await at.until(EMAIL);
    at.send.closeMessage();
    await open(at);
    fail();
    await at.atRest();
    // The failed message must not push aside what the person has opened in the meantime. It comes
    // back by itself when that is closed.
    expect(at.sheet?.title).not.toBe("Email invoice INV-501");
    if (said) expect(at.state.leftWork).toMatchObject([{ text: expect.stringContaining(said) }]);
    at.send[close]("501");
    expect(at.sheet).toMatchObject({ title: "Email invoice INV-501", error: expect.stringContaining("may have been") });
  });
});

test("whoever leaves a message finds it with its document, or behind its notice, and each channel has its own", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.send.leaveMessage();
  expect(at.state.leftWork).toEqual([]); // Nothing was typed.
  await at.open("email");
  at.send.updateMessage("body", "Until Friday.");
  at.send.leaveMessage();
  expect([at.sheet, at.state.leftWork]).toMatchObject([
    null,
    [{ text: "Not sent yet: the email about invoice INV-501." }],
  ]);
  // Has to open an empty form for the text, not the email that was left for the same invoice. Both
  // wait side by side, hence two notices below.
  await at.open("text");
  at.send.updateMessage("body", "Call me.");
  at.send.leaveMessage();
  at.app.connection.useDemo();
  at.app.connection.returnToConnectedCatalog();
  expect([at.sheet, at.state.leftWork.length]).toEqual([null, 2]);
  await expect.poll(() => at.app.activeDocument?.selectedID).toBe(DOCUMENT);
  await at.open("email");
  expect(at.sheet?.body).toBe("Until Friday.");
  at.send.leaveMessage();
  at.send.openLeft(at.state.leftWork.find(({ text }) => text.includes("text"))?.key ?? "");
  expect(at.sheet?.body).toBe("Call me.");
  // Closing discards the text for good, whereas leaving keeps it. That is why no notice is left at
  // the end, although only the email was sent.
  at.send.closeMessage();
  await at.open("email");
  await at.press();
  expect([at.went.emails, at.state.leftWork]).toMatchObject([[{ body: "Until Friday." }], []]);
});

test("a message that couldn't be sent waits behind its notice, also if nothing was typed", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.send.updateMessage("to", "");
  await at.press();
  at.send.updateMessage("to", "ann@mail.example");
  at.send.leaveMessage();
  expect(at.state.leftWork).toEqual([]); // The user had to mend the address, and gave up.
  // While the page is in use, a message that failed stays behind its notice and doesn't open by
  // itself, so the notice can be checked.
  at.app.covers.isPageInUse = () => true;
  at.service.next(INVOICE, { answer: "dropped" });
  await at.open("email");
  // The first dropped answer spoils the filling in, and this one the retry. Nothing was typed, but
  // the person wanted to send it, so leaving it has to give a notice.
  at.service.next(INVOICE, { answer: "dropped" });
  await at.press();
  at.send.leaveMessage();
  expect([at.sheet, at.state.leftWork]).toMatchObject([
    null,
    [{ text: "Not sent yet: the email about invoice INV-501." }],
  ]);
  await at.open("email");
  await at.press();
  expect([at.went.emails.length, at.state.leftWork]).toEqual([1, []]);
});

test("a message that may have been sent is never called unsent, whatever comes of the next press", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.send.updateMessage("body", "Until Friday.");
  at.service.next(EMAIL, { answer: "dropped" });
  await at.press();
  // The first press after a lost answer only asks, so this refusal is used up by the second of the
  // two presses below.
  at.service.next(EMAIL, { answer: new Refusal(503, { error: "The Plandrel is busy." }) });
  await at.press();
  await at.press();
  // The error is about the last attempt only. The one before may have arrived, so the notice must
  // still say that the message may have been sent.
  expect(at.sheet?.error).toBe("The Plandrel is busy.");
  at.send.leaveMessage();
  expect(at.state.leftWork).toMatchObject([{ text: "It may have been sent: the email about invoice INV-501." }]);
  await at.open("email");
  at.service.hold(INVOICE);
  at.send.sendMessage();
  at.send.sendMessage();
  at.send.closeMessage();
  // Closed while the invoice is read, a message is otherwise called "not sent". Here the earlier
  // attempt is still in doubt, and that outweighs what is known of this one.
  expect(at.toast).toBe("The email may have been sent.");
});

test("a message that fails in the moment of Escape comes back", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.app.covers.isPageInUse = () => true;
  at.service.next(EMAIL, { answer: new Refusal(400, { error: "Not now." }) });
  await at.press();
  at.send.leaveMessage();
  expect([at.sheet, at.state.leftWork]).toMatchObject([null, [{ text: "Email to ann@mail.example: Not now." }]]);
});

test("Escape right after Send lets the message go out once, also for somebody who looks whether it did", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.send.updateMessage("body", "Until Friday.");
  const answer = at.service.hold(INVOICE);
  at.send.sendMessage();
  at.send.leaveMessage();
  expect([at.sheet, at.toast, at.state.leftWork]).toEqual([null, "The email is on its way.", []]);
  // Opening the same message again shows the one that is under way, with its text, instead of a
  // new form. Pressing Send there adds nothing, so a single email goes out.
  at.send.messageDocument(DOCUMENT, "email");
  expect(at.sheet).toMatchObject({ body: "Until Friday.", sending: true });
  at.send.sendMessage();
  at.send.leaveMessage();
  answer();
  await at.atRest();
  expect([at.sheet, at.went.emails]).toMatchObject([null, [{ body: "Until Friday." }]]);
});

test("a message that was sent with Escape right after comes back if its document has changed", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  const answer = at.service.hold(INVOICE);
  at.send.sendMessage();
  at.send.leaveMessage();
  // Changed while the answer about the invoice is held, so the app sees the new total only after
  // the person has left. It must not send then, and brings the form back for another look.
  at.documents.change("invoices", DOCUMENT, { total: 250 });
  answer();
  await at.atRest();
  expect([at.sheet?.error, count(at)]).toEqual([expect.stringContaining("250.00"), 0]);
});

test("a message that failed waits until somebody looks at the panel, and neither types nor clicks there", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  let isInUse = false;
  at.app.covers.isPageInUse = () => isInUse;
  let fail = () => {};
  at.service.next(EMAIL, { late: new Promise((_, reject) => (fail = () => reject(new NetworkError("Lost.")))) });
  at.send.sendMessage();
  await at.until(EMAIL);
  at.send.closeMessage();
  // The failure arrives while the panel is hidden. Opening the form then would go unseen, so it
  // waits, and goes on waiting after the panel is shown as long as the page is in use.
  at.app.hidden();
  fail();
  await at.atRest();
  expect(at.sheet).toBeNull();
  isInUse = true;
  at.app.shown();
  expect([at.sheet, at.state.leftWork]).toMatchObject([
    null,
    [{ text: expect.stringContaining("may have been sent") }],
  ]);
  isInUse = false;
  await expect.poll(() => at.sheet?.title).toBe("Email invoice INV-501");
});

test.each([
  {
    what: "somebody has written in comes back, and can be sent",
    typed: "Until Friday.",
    found: "Email invoice INV-501",
  },
  { what: "nobody has changed is gone", typed: null, found: undefined },
])("after a look at the demo a message that $what", async ({ typed, found }) => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  if (typed) at.send.updateMessage("body", typed);
  at.app.connection.useDemo();
  expect(at.sheet).toBeNull();
  at.app.connection.returnToConnectedCatalog();
  expect([at.sheet?.title, at.sheet?.body]).toEqual([found, typed ?? undefined]);
  if (!typed) return;
  at.send.sendMessage();
  await at.atRest();
  expect(at.went.emails).toMatchObject([{ body: expect.stringContaining(typed) }]);
});

test("a message that wasn't sent is there again after a look at the demo, also as it was filled in", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.service.next(EMAIL, { answer: new Refusal(400, { error: "Not now." }) });
  await at.press();
  expect(at.sheet?.error).toContain("Not now.");
  at.app.connection.useDemo();
  at.app.connection.returnToConnectedCatalog();
  // Nothing was typed, but the message has failed, and that alone is reason to keep it. An
  // untouched form without an error is dropped by the same detour.
  expect(at.sheet?.error).toContain("Not now.");
});

test("a recipient who was typed before the form could be filled in comes back, too", async () => {
  const at = await Messaging.at("invoices");
  at.service.next(INVOICE, { answer: "dropped" });
  await at.open("text");
  at.send.updateMessage("to", "614 55");
  at.app.connection.useDemo();
  at.app.connection.returnToConnectedCatalog();
  await at.press();
  expect(at.sheet).toMatchObject({ to: "614 55", body: expect.stringContaining("View the PDF") });
});

// The app can't tell these two apart, as it gets no answer in either. Both must come back with the
// same doubt and the same question, and only the service knows whether there is one message or
// none.
test.each([
  { what: "that Zoho never had", fault: { answer: "never" }, sent: 0 },
  { what: "that Zoho has", fault: { answer: "never", landed: true }, sent: 1 },
] as const)(
  "a written message $what comes back from the demo, and isn't sent again unasked",
  async ({ fault, sent }) => {
    const at = await Messaging.at("invoices");
    at.service.next(EMAIL, fault);
    await at.open("email");
    at.send.updateMessage("body", "Until Friday.");
    at.send.sendMessage();
    await at.until(EMAIL);
    at.app.connection.useDemo();
    at.app.connection.returnToConnectedCatalog();
    expect(at.sheet).toMatchObject({ body: "Until Friday.", error: expect.stringContaining("may have been sent") });
    await at.press();
    expect([at.sheet?.sendLabel, count(at)]).toEqual(["Send again", sent]);
  },
);

test("a message that waits behind the tour outlasts a second look at the demo", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  at.send.updateMessage("body", "Until Friday.");
  at.app.tour.startTour();
  // Twice, because the message is put away again before it was ever shown. The second round must
  // not replace it with nothing.
  for (const _ of [1, 2]) {
    at.app.connection.useDemo();
    at.app.connection.returnToConnectedCatalog();
    expect(at.sheet).toBeNull();
  }
  at.app.tour.finishTour();
  expect(at.sheet?.body).toBe("Until Friday.");
});

describe.each([
  { change: "the demo", make: ({ app }: Messaging) => app.connection.useDemo() },
  { change: "a sign-out", make: ({ app }: Messaging) => app.connection.disconnect() },
])("$change ends a message", ({ make }) => {
  test.each([
    { when: "before Zoho has it, and says so", route: INVOICE, said: "was not sent", sent: 0 },
    { when: "and says so when Zoho may have it", route: EMAIL, said: "may have been sent", sent: 1 },
  ])("$when", async ({ route, said, sent }) => {
    const at = await Messaging.at("invoices");
    await at.open("email");
    const asked = at.service.askedOf(route).length;
    const answer = at.service.hold(route);
    at.send.sendMessage();
    await at.until(route, asked + 1);
    make(at);
    answer();
    await at.atRest();
    expect([at.sheet, count(at)]).toEqual([null, sent]);
    // The news may come as a toast or as a notice, so both are joined and searched.
    expect([at.toast, ...at.state.leftWork.map(({ text }) => text)].join()).toContain(said);
  });
});

test("a message stays about its document while another is selected, and a quit waits for it", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  expect(at.app.messages.settled).toBeNull();
  at.send.sendMessage();
  // Has to be read while the message is under way, since it is null before. Whoever quits the app
  // waits for this promise.
  const { settled } = at.app.messages;
  at.app.search.switchMode("quotes");
  await settled;
  expect(at.went.emails).toMatchObject([{ kind: "invoices", id: DOCUMENT }]);
});

test("the demo says why nothing can be sent", async () => {
  const at = await Messaging.at("invoices");
  at.app.connection.useDemo();
  at.app.search.switchMode("invoices");
  at.app.messages.messageDocument("email");
  expect([at.sheet, at.toast]).toEqual([null, "Emails and texts can't be sent with demo data."]);
});

test("a message that is written or sent while the one before goes out stays", async () => {
  const at = await Messaging.at("invoices");
  await at.open("email");
  const release = at.service.hold(EMAIL);
  at.send.sendMessage();
  await at.until(EMAIL);
  at.send.leaveMessage();
  await at.open("text");
  at.send.updateMessage("to", "(614) 555-0199");
  at.service.next(SEND_TEXT, { answer: zohoSays(400, { code: 4, message: "No such number." }) });
  release();
  await expect.poll(() => at.went.emails.length).toBe(1);
  // The email's success must close its own form only. The text that was begun in the meantime
  // stays open, with the recipient that was typed.
  expect(at.sheet?.to).toBe("(614) 555-0199");
  await at.press();
  expect(at.sheet?.error).toContain("did not confirm the text");
});
