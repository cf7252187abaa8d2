import { afterEach, expect, test, vi } from "vitest";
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
import { FileStorage } from "../storage/persistence";

const DOUBT = /may have|still being|Could not confirm/;

afterEach(() => void vi.useRealTimers());

/** The service has ended the sign-in, which nobody notices before this write. */
function endAt(write: string, service: MemoryService): void {
  service.always(write, { answer: UNKNOWN_TOKEN });
  service.always("POST /api/oauth/token", { answer: new Refusal(400, { error: "invalid_grant" }) });
}

interface Desk {
  readonly app: AppModel;
  readonly service: MemoryService;
  readonly send: Quoting["send"];
}

test.each<{ what: string; begin(): Promise<Desk>; press(send: Desk["send"]): void; write: string }>([
  {
    what: "a quote",
    async begin() {
      const at = await Quoting.with("B30_WS");
      await at.choose("Ann");
      return at;
    },
    press: send => send.createOrOpenQuoteDraft(),
    write: CREATE_ESTIMATE,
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
  },
  {
    what: "a message",
    async begin() {
      const at = await Messaging.at("invoices");
      await at.open("email");
      return at;
    },
    press: send => send.sendMessage(),
    write: `${ZOHO_WRITE}?path=invoices/501/email`,
  },
])("nobody has to look up what became of $what when the sign-in ended before it", async ({ begin, press, write }) => {
  const { app, service, send } = await begin();
  const said = new Set<string | null>();
  app.subscribe(() => said.add(app.toast.text));
  endAt(write, service);
  press(send);
  await expect.poll(() => app.payments.isConnected).toBe(false);
  expect(service.askedOf(write)).toHaveLength(1);
  expect([...said].filter(text => text !== null && DOUBT.test(text))).toEqual([]);
});

test("nothing is held of a claim when the sign-in ended before it", async () => {
  vi.useFakeTimers();
  const desk = await squareDesk();
  endAt(CLAIM_SALE, desk.service);
  await desk.claim("sq-1002");
  expect([desk.app.payments.isConnected, desk.service.askedOf(CLAIM_SALE).length]).toEqual([false, 1]);
  expect(new FileStorage("", desk.files).readCopy("square-holds-v2.json")).toEqual({});
});
