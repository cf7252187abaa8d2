/*
 * Runs the client's handling of Square claims and review actions against the simulated service,
 * from the request to the message for the user. A test builds a hold from a freshly read sale or
 * review item, then passes it through `next` one step at a time until a message replaces it.
 * Between steps, the test sets switches on `square` to make the service slow, stopped or closed
 * for maintenance. Outcomes are checked twice: in what the client reports, and in the records that
 * the service's routes have changed. Everything is created anew before each test.
 */
import { beforeEach, expect, test } from "vitest";
import { MAKER } from "../../../core/maker";
import type { PlandrelClient } from "../../../core/plandrel/plandrelClient";
import type { ClaimDocument } from "../../../core/squareSales/claim/claimDocument";
import { heldAfter } from "../../../core/squareSales/hold/heldAfter";
import { HoldEnd, SALES_ORDER_UNCONFIRMED } from "../../../core/squareSales/hold/holdEnd";
import { actionHold, claimHold } from "../../../core/squareSales/hold/newHold";
import { readOperation } from "../../../core/squareSales/hold/operationStatus";
import { sendHeld } from "../../../core/squareSales/hold/sendHeld";
import { SquareHold } from "../../../core/squareSales/hold/squareHold";
import { SquareHolds } from "../../../core/squareSales/hold/squareHolds";
import type { ReviewAction } from "../../../core/squareSales/review/reviewAction";
import { readSquareHealth, readSquareReview, readSquareSales } from "../../../core/squareSales/squareRoutes";
import { INVOICE } from "../../records/squareSales";
import { MemoryService } from "../memoryService";
import { drivenClient } from "../plandrelClient";
import { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";
import { SquareImport } from "./squareImport";
import { CLAIM_SALE, SQUARE_SALES } from "./squareSales";

const { organizationID } = MAKER;
/**
 * The ID matches the quote added in `beforeEach`. All other fields are the invoice's, customer
 * included.
 */
const QUOTE: ClaimDocument = { ...INVOICE, kind: "quote", id: "601", number: "QT-601" };

let service: MemoryService;
let client: PlandrelClient;
/**
 * `square` and `documents` have to come from the same `ZohoRecords` as the service, or the tests
 * would set and read state that the routes don't use.
 */
let square: SquareImport;
let documents: Documents;

/** Ann Smith owes $106.25 on an invoice, and has a quote. */
beforeEach(() => {
  const zoho = new ZohoRecords();
  documents = zoho.of(Documents);
  documents.add("invoices", zohoDocument("invoices", "501", { total: 106.25, balance: 106.25 }));
  documents.add("quotes", zohoDocument("quotes", "601"));
  square = zoho.of(SquareImport);
  service = new MemoryService(zoho);
  client = drivenClient({}, { transport: service.transport }).client;
});

const firstSale = async () => {
  const [sale] = (await readSquareSales(client, organizationID)).rows;
  if (!sale) throw new Error("No sale waits for a claim.");
  return sale;
};
const claim = async (document = INVOICE) => claimHold(await firstSale(), document, 0);
/**
 * Reads the open queue each time, so the hold carries the item as it is now. An item that an
 * earlier step closed is no longer found, and this throws.
 */
const action = async (code: string, name: ReviewAction, noSalesOrder = false) => {
  const { rows } = await readSquareReview(client, organizationID, { resolved: false });
  const item = rows.find(each => each.code === code);
  if (!item) throw new Error(`No item is there for ${code}.`);
  return actionHold(item, { action: name, reason: "Checked", booksRecord: "PMT-1", noSalesOrder }, INVOICE, 0);
};

/** Sends a hold, or asks for its outcome if already sent. Returns what remains of the hold, or the message for the user. */
async function next(hold: SquareHold): Promise<SquareHold | string | null> {
  const holds = SquareHolds.with({ ...SquareHolds.none, operations: true }, hold);
  const end =
    hold.state === "sending"
      ? HoldEnd.ofSent(hold, await sendHeld(client, organizationID, hold, () => null), holds, true)
      : HoldEnd.ofStatus(hold, await readOperation(client, organizationID, hold), holds);
  // A hold that is still there takes precedence over a message. The code comes last, for an end
  // that has no toast, such as "expected_mismatch".
  return heldAfter(holds, hold, end, 1, 0).byKey.get(hold.key) ?? end.toast ?? end.code;
}

async function held(hold: SquareHold): Promise<SquareHold> {
  const left = await next(hold);
  if (left === null || typeof left === "string") throw new Error(`It isn't held: ${left}`);
  return left;
}

const CLAIMED = "Square sale of $106.25 claimed for invoice INV-501";
/**
 * One entry for each payment in Books, so the length also shows whether a claim was recorded
 * twice.
 */
const paid = () => documents.all("paymentsReceived").map(({ amount }) => String(amount));

test("a claim whose answer is lost is in Books once, however often it is sent", async () => {
  const hold = await claim();
  // With `landed`, the service carries out the claim and only the answer is lost.
  service.next(CLAIM_SALE, { answer: "dropped", landed: true });
  const lost = await held(hold);
  expect(lost.state).toBe("unknown");
  expect(await next(lost)).toBe(CLAIMED);
  // `hold` is still in the state "sending", so this sends the claim a second time instead of
  // asking for its status. The service knows the operation key and repeats the stored result.
  expect(await next(hold)).toBe(CLAIMED);
  expect(paid()).toEqual(["106.25"]);
  expect(documents.find("invoices", "501")).toMatchObject({ status: "paid" });
  expect((await firstSale()).id).not.toBe(hold.key);
});

test("a claim that never arrived is sent again under its key", async () => {
  // Without `landed`, the service never sees the request. The first step therefore ends in
  // "unknown", and the second asks for the status and learns that the key is unknown.
  service.next(CLAIM_SALE, { answer: "dropped" });
  const missing = await held(await held(await claim(QUOTE)));
  expect([missing.state, SquareHold.canResend(missing), paid()]).toEqual(["not_received", true, []]);
  expect(await next(SquareHold.resent(missing))).toBe("Square sale of $106.25 claimed for quote QT-601");
  expect(documents.all("retainerInvoices")).toMatchObject([{ project_or_estimate_name: "QT-601", status: "paid" }]);
});

test("while a claim is running no other computer can claim the sale", async () => {
  // Both holds are built before either is sent, so both expect the unclaimed sale.
  const [first, second] = [await claim(), await claim(QUOTE)];
  square.books = "slow";
  const running = await held(first);
  // The service checks for a running operation before it compares the expected values, so this is
  // refused as busy and can be sent again.
  const busy = await held(second);
  expect([running.state, busy.state]).toEqual(["pending", "not_received"]);
  square.books = "answers";
  // Asking for the status finishes the operation, now that Books isn't slow.
  expect(await next(running)).toBe(CLAIMED);
  // The resent claim still expects the sale as it was before the first claim, so it no longer
  // matches.
  expect(await next(SquareHold.resent(busy))).toBe("expected_mismatch");
  expect(paid()).toEqual(["106.25"]);
});

test("maintenance lets nothing begin", async () => {
  square.isDraining = true;
  const paused = await held(await claim());
  expect([paused.state, paid()]).toEqual(["draining", []]);
  square.isDraining = false;
  // Maintenance refuses a request before its key is stored, so the same hold can start normally
  // afterwards.
  expect(await next(SquareHold.resent(paused))).toBe(CLAIMED);
});

test.each<[action: ReviewAction, said: string, state: string, payments: number]>([
  ["finish_claim", "Claim finished", "claimed", 1],
  ["undo_claim", "Claim undone", "unclaimed", 0],
  ["settle_claim", "Claim settled by hand", "manual", 0],
])("a claim that stopped waits in the queue until somebody does %s", async (name, said, state, payments) => {
  square.books = "stops";
  const stopped = await held(await claim());
  expect(stopped.state).toBe("interrupted");
  square.books = "answers";
  const hold = await action("claim_interrupted", name);
  expect(hold.subject).toBe(stopped.key);
  expect(await next(hold)).toContain(said);
  // The key of a claim's hold is also the ID of its sale. Only finishing the claim records a
  // payment.
  expect([square.sale(stopped.key)?.state, paid().length]).toEqual([state, payments]);
});

test("the review queue is worked through by those who may", async () => {
  expect(await next(await action("possible_duplicate", "already_in_books"))).toBe("Marked as already in Zoho Books");
  // The refusal leaves the item open, so the next line can find it again and confirm that there is
  // no sales order.
  expect(await next(await action("amount_mismatch", "resolve"))).toBe(SALES_ORDER_UNCONFIRMED);
  expect(await next(await action("amount_mismatch", "resolve", true))).toBe("Checkout QT-00007 closed");
  square.can = { resolve: false, recover: false };
  // Without the right, the item stays open, which is why "payout_total" is missing from the
  // resolved items below.
  expect((await held(await action("payout_total", "resolve"))).state).toBe("unknown");
  const resolved = await readSquareReview(client, organizationID, { resolved: true });
  expect(resolved).toMatchObject({ rights: square.can, next: null });
  expect(resolved.rows.map(({ code }) => code)).toEqual(["amount_mismatch", "possible_duplicate"]);
});

test("the sales take two pages, and the import says how it gets on", async () => {
  const first = await readSquareSales(client, organizationID);
  const second = await readSquareSales(client, organizationID, first.next);
  // Equal sizes show that the two pages together leave out no sale.
  expect(new Set([...first.rows, ...second.rows].map(({ id }) => id)).size).toBe(square.sales.length);
  expect(second.next).toBeNull();
  expect(service.askedOf(`${SQUARE_SALES}?before=${first.next}`)).toHaveLength(1);
  expect(await readSquareHealth(client, organizationID)).toMatchObject({ level: "amber", openReviews: 4 });
  // Trouble outranks open reviews, so the level turns red although the queue hasn't changed.
  square.trouble = "Square has ended the connection.";
  expect(await readSquareHealth(client, organizationID)).toMatchObject({ level: "red", reasons: [square.trouble] });
});
