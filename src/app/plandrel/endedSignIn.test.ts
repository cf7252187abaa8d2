/*
 * Checks what the user reads, and what is kept, when a sign-in ends in the middle of work. In most
 * cases the service refuses one write and then the token request, so the app loses its sign-in
 * while that write is under way. The payment test ends the session directly instead. The tests
 * then look at the welcome message, the toasts, the requests sent and the saved files.
 */
import { afterEach, expect, test, vi } from "vitest";
import { checkoutDesk } from "../../testing/people/checkoutDesk";
import { aMoment } from "../../testing/people/desk";
import { Editing } from "../../testing/people/editing";
import { Messaging } from "../../testing/people/messaging";
import { Quoting } from "../../testing/people/quoting";
import { squareDesk } from "../../testing/people/squareDesk";
import type { MemoryService } from "../../testing/service/memoryService";
import { CLAIM_SALE } from "../../testing/service/money/squareSales";
import { saveRoute } from "../../testing/service/records/records";
import { Refusal, UNKNOWN_TOKEN } from "../../testing/service/routes";
import { ZOHO_WRITE } from "../../testing/service/zoho/zoho";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";
import type { AppModel } from "../appModel";
import { panelState } from "../panel/panelState";
import { FileStorage } from "../storage/persistence";

/**
 * Wording for a write whose result is unknown. It would be wrong here, because the service has
 * clearly refused the write.
 */
const DOUBT = /may have|still being|Could not confirm/;

// Two tests use fake timers, which would otherwise stay on for the tests after them.
afterEach(() => void vi.useRealTimers());

/** Ends the sign-in on the service. The app only notices when it sends this write. */
function endAt(write: string, service: MemoryService): void {
  service.always(write, { answer: UNKNOWN_TOKEN });
  // Refuses the token request too, so that the app can't get a new token and carry on with the
  // write.
  service.always("POST /api/oauth/token", { answer: new Refusal(400, { error: "invalid_grant" }) });
}

interface Desk {
  readonly app: AppModel;
  readonly service: MemoryService;
  readonly send: Quoting["send"];
}

/**
 * One kind of unfinished work. `begin` prepares it, `press` sends it, and `write` must be the
 * route that `press` calls, because the refusal is set up for that route. In the edit case,
 * "Laundry" is typed into the reference of QT-501, and saving it meets the refusal.
 */
interface Cut {
  readonly what: string;
  begin(): Promise<Desk>;
  press(send: Desk["send"]): void;
  readonly write: string;
  /** Name of the unfinished work in the panel's notice. */
  readonly waits: string;
}

test.each<Cut>([
  {
    what: "a quote",
    async begin() {
      const at = await Quoting.forAnn("B30_WS");
      return at;
    },
    press: send => send.createOrOpenQuoteDraft(),
    write: CREATE_ESTIMATE,
    waits: "the quote that you were composing",
  },
  {
    what: "an edit",
    async begin() {
      const at = await Editing.at("quote");
      at.type("reference", "Laundry");
      return at;
    },
    press: send => send.saveEdit(),
    write: saveRoute("quote"),
    waits: "your changes to QT-501",
  },
  {
    what: "a message",
    async begin() {
      const at = await Messaging.at("invoices");
      await at.open("email");
      at.send.updateMessage("body", "Until Friday");
      return at;
    },
    press: send => send.sendMessage(),
    write: `${ZOHO_WRITE}?path=invoices/501/email`,
    waits: "the email about invoice INV-501",
  },
])("whoever loses their sign-in over $what reads that it waits, and looks nothing up", async cut => {
  const { begin, press, write, waits } = cut;
  const { app, service, send } = await begin();
  const said = new Set<string | null>();
  // Collects the toast text at every notification, since a later toast could replace a doubtful
  // one before the test looks.
  app.subscribe(() => said.add(app.toast.text));
  endAt(write, service);
  press(send);
  await expect.poll(() => app.payments.isConnected).toBe(false);
  // A single request shows that the refused write wasn't repeated.
  expect(service.askedOf(write)).toHaveLength(1);
  expect([...said].filter(text => text !== null && DOUBT.test(text))).toEqual([]);
  // A function, because the panel state has to be built anew for each check.
  const message = () => panelState(app, "1.0.0", null).welcome?.message;
  expect(message()).toContain(`Not finished yet: ${waits}.`);
  // Awaited only after the cancellation, so that the message can also be checked during the
  // attempt. The notice has to survive both starting and cancelling a sign-in.
  const signIn = app.payments.signIn();
  expect(message()).toContain(`Not finished yet: ${waits}.`);
  app.payments.cancelSignIn();
  await signIn;
  expect(message()).toContain(`Not finished yet: ${waits}.`);
});

test("whoever loses their sign-in while a customer pays reads where that goes on", async () => {
  vi.useFakeTimers();
  const { app, start } = await checkoutDesk();
  await start();
  app.payments.client?.session.end("Sign in again.");
  await aMoment();
  expect(panelState(app, "1.0.0", null).welcome?.message).toMatch(
    /The payment for QT-501 goes on at Square Register, under invoice QX-/,
  );
});

test("nothing is held of a claim when the sign-in ended before it", async () => {
  vi.useFakeTimers();
  const desk = await squareDesk();
  endAt(CLAIM_SALE, desk.service);
  await desk.claim("sq-1002");
  expect([desk.app.payments.isConnected, desk.service.askedOf(CLAIM_SALE).length]).toEqual([false, 1]);
  // A new storage over the same files reads what was really saved, independent of the app's
  // memory.
  expect(new FileStorage("", desk.files).readCopy("square-holds-v2.json")).toEqual({});
});
