/*
 * Runs the app's checkout client against the checkout routes over real HTTP on this computer, and
 * checks both the client's results and the records left behind. The tests share one starting
 * point, built anew before each: a quote in Zoho, a paid deposit and a CRM deal. From there they
 * follow a sale through lost answers, a silent Square, payment, cancellation and paging. Tests
 * reach into `SquareRegister` where no customer or developer could act through the client.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test } from "vitest";
import { startMayHaveLanded } from "../../../core/checkout/checkoutFailures";
import {
  changeCheckout,
  readCheckouts,
  readQuoteCheckouts,
  readStart,
  startCheckout,
} from "../../../core/checkout/checkoutRoutes";
import { MAKER } from "../../../core/maker";
import type { PlandrelClient } from "../../../core/plandrel/plandrelClient";
import { Decimal } from "../../../core/values/decimal";
import { fetchTransport } from "../../computer/nodeNetwork";
import { company } from "../company/company";
import { drivenClient } from "../plandrelClient";
import { crmDeal, Deals } from "../records/quoteDeals";
import { Service } from "../service";
import { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";
import { CHECKOUTS, checkoutRoutes, REGISTER, START_CHECKOUT } from "./checkouts";
import { SquareRegister } from "./squareRegister";

const { organizationID } = MAKER;
/**
 * The operation key identifies one attempt. Tests replace it with "key-2" to ask for a second sale
 * of the same quote.
 */
const START = { organizationID, quoteID: "501", operationKey: "key-1" };
const always = () => true;

let service: Service;
let client: PlandrelClient;

/** Ann Smith has a quote of $189, of which $50 are paid. */
beforeEach(async () => {
  // Port 0 lets the system pick a free port, which is known only once the server listens. That is
  // why the address is read after the "listening" event.
  const server = createServer().listen(0, "127.0.0.1");
  await once(server, "listening");
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  service = new Service(server, address, checkoutRoutes, {});
  service.zoho = new ZohoRecords();
  const documents = service.zoho.of(Documents);
  // The potential ID "7" ties the quote to the deal added below, which the finished sale later
  // reports as done.
  documents.add("quotes", zohoDocument("quotes", "501", { zcrm_potential_id: "7" }));
  // The deposit names its quote by number, not by ID. With a balance of 0 it counts as paid, which
  // leaves 189 − 50 = 139 to charge.
  const deposit = { project_or_estimate_name: "QT-501", total: 50, balance: 0 };
  documents.add("retainerInvoices", zohoDocument("retainerInvoices", "601", deposit));
  service.zoho.of(Deals).all = [crmDeal("7", "201", "Ann's kitchen")];
  client = drivenClient(await service.connection(), { transport: fetchTransport, now: Date.now }).client;
});
afterEach(() => service.stop());

test("a Start whose answer is lost is found by its key, and the same key makes no second sale", async () => {
  expect(await readStart(client, organizationID, "key-1")).toMatchObject({ state: "none", checkout: null });
  // The service starts the sale and then drops the answer, so the client can't know from the error
  // alone whether the sale exists.
  service.next(START_CHECKOUT, { answer: "dropped", landed: true });
  const lost = await startCheckout(client, START, always).catch(error => error);
  expect(startMayHaveLanded(lost)).toBe(true);
  const start = await readStart(client, organizationID, "key-1");
  expect(start).toMatchObject({ state: "ready", checkout: { quoteID: "501", charge: Decimal.of(139) } });
  // Repeating the same key gives back the start that was found, with the same checkout.
  expect(await startCheckout(client, START, always)).toEqual({ checkout: start?.checkout, start });
  // Even a new key gets the existing checkout while that one waits for payment, so the register
  // still holds a single sale.
  const other = await startCheckout(client, { ...START, operationKey: "key-2" }, always);
  expect(other.checkout).toEqual(start?.checkout);
  expect(service.zoho.of(SquareRegister).all).toHaveLength(1);
});

test("while Square doesn't answer, the Start goes on and no other is taken", async () => {
  const register = service.zoho.of(SquareRegister);
  register.squareAnswers = false;
  // The start is recorded but has no sale yet, which the route reports as a refusal with this
  // code.
  await expect(startCheckout(client, START, always)).rejects.toMatchObject({ code: "start_in_progress" });
  expect(await readStart(client, organizationID, "key-1")).toMatchObject({ state: "preparing" });
  // The quote is still being prepared under the first key, so a different key is turned away.
  const second = startCheckout(client, { ...START, operationKey: "key-2" }, always);
  await expect(second).rejects.toMatchObject({ code: "busy" });
  register.squareAnswers = true;
  // Reading the start is enough to finish it once Square answers; no second POST is sent.
  expect(await readStart(client, organizationID, "key-1")).toMatchObject({ state: "ready" });
});

test("a developer takes the money at the Register's page, and the sale gets into Zoho once", async () => {
  const { checkout } = await startCheckout(client, START, always);
  const page = `${service.address}${REGISTER}`;
  expect(checkout.waiting).toContain(page);
  expect(await (await fetch(page)).text()).toContain("QT-501: $139.00");
  // Posts the same fields as the form on the page, where the pressed button supplies `tender`.
  await fetch(page, { method: "POST", body: new URLSearchParams({ id: checkout.id, tender: "cash" }) });
  const state = async () => (await readQuoteCheckouts(client, organizationID, "501")).checkouts[0]?.state;
  // The array evaluates its reads in order. The first reports the payment and, after building its
  // rows, has the sale recorded; the second therefore shows it completed.
  expect([await state(), await state()]).toEqual(["recording", "completed"]);
  expect(await changeCheckout(client, checkout.id, "check", always)).toMatchObject({
    ...{ state: "completed", deal: "done", canCheck: false, payment: { tender: "cash", amount: Decimal.of(139) } },
  });
  const documents = service.zoho.of(Documents);
  expect(documents.find("quotes", "501")).toMatchObject({ status: "invoiced" });
  // The invoice covers the whole quote, 50 + 139 = 189, while the payment below is only what the
  // Register took.
  expect(documents.all("invoices")).toMatchObject([{ status: "paid", total: 189 }]);
  expect(documents.all("paymentsReceived")).toMatchObject([{ amount: Decimal.of(139), payment_mode: "Cash" }]);
  // A new key is needed here, because "key-1" would be answered with its finished checkout instead
  // of a refusal.
  const again = startCheckout(client, { ...START, operationKey: "key-2" }, always);
  await expect(again).rejects.toMatchObject({ code: "quote_already_sold" });
});

test("a sale can be cancelled until it is paid", async () => {
  const register = service.zoho.of(SquareRegister);
  const { checkout } = await startCheckout(client, START, always);
  expect(await changeCheckout(client, checkout.id, "cancel", always)).toMatchObject({ state: "cancelled" });
  // A cancelled sale doesn't block the quote, so a new key may start another.
  const next = await startCheckout(client, { ...START, operationKey: "key-2" }, always);
  register.collect(next.checkout.id);
  // The payment came first, so the cancel request acts as a check: it records the sale and returns
  // it completed.
  expect(await changeCheckout(client, next.checkout.id, "cancel", always)).toMatchObject({ state: "completed" });
});

test("the company's sales take several pages", async () => {
  service.zoho = company();
  const first = await readCheckouts(client, organizationID);
  const second = await readCheckouts(client, organizationID, first.next);
  const times = [...first.checkouts, ...second.checkouts].map(({ createdAt }) => createdAt);
  // Two full pages of 25 with no ID in both: `before` leaves out the sale it names.
  expect(new Set([...first.checkouts, ...second.checkouts].map(({ id }) => id)).size).toBe(50);
  expect(times).toEqual(times.toSorted().reverse());
  // The second page must be asked for with exactly the place the first one returned.
  expect(service.askedOf(`${CHECKOUTS}?before=${first.next}`)).toHaveLength(1);
});
