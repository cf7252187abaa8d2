/*
 * Takes a quote through checks, fixes and an override to a sales order, using the app's functions
 * against a service in memory. `beforeEach` sets up one contact and one quote, and `fix` and
 * `make` send a change and return the view that the service answers with. Each change has to start
 * from the latest view, because the service refuses one whose fingerprint is out of date. The last
 * test swaps in the records of a whole company.
 */
import { beforeEach, expect, test } from "vitest";
import { MAKER } from "../../../core/maker";
import type { PlandrelClient } from "../../../core/plandrel/plandrelClient";
import { checkedFix } from "../../../core/salesOrders/checkedFix";
import { FixForm } from "../../../core/salesOrders/fixForm";
import { whyNotReady } from "../../../core/salesOrders/reviewRules";
import { acknowledgement, checkedOverride, type SalesOrderChange } from "../../../core/salesOrders/salesOrderChange";
import type { SalesOrderFix } from "../../../core/salesOrders/salesOrderCheck";
import { changeSalesOrder, checkSalesOrder, readSalesOrderPipeline } from "../../../core/salesOrders/salesOrderRoutes";
import type { SalesOrderView } from "../../../core/salesOrders/salesOrderView";
import { Decimal } from "../../../core/values/decimal";
import { SAM } from "../account";
import { company } from "../company/company";
import { MemoryService } from "../memoryService";
import { drivenClient } from "../plandrelClient";
import { ZohoRecords } from "../zoho/zoho";
import { Contacts, zohoContact } from "../zoho/zohoCustomers";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";
import { PaidQuotes } from "./paidQuotes";
import { SALES_ORDER } from "./salesOrders";

const { organizationID } = MAKER;
/**
 * Has to be the primary contact, because the service writes a new phone number to primary contact
 * persons only.
 */
const ANN = { first_name: "Ann", email: "ann@mail.example", phone: "", is_primary_contact: true };

let service: MemoryService;
let client: PlandrelClient;

/** Ann Smith has an unpaid quote and no phone number, and lives at 9 Mill Road. */
beforeEach(() => {
  const zoho = new ZohoRecords();
  const billing_address = { address: "9 Mill Road" };
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith", { contact_persons: [ANN], billing_address })];
  zoho.of(Documents).add("quotes", zohoDocument("quotes", "501", { sub_total: 189 }));
  service = new MemoryService(zoho);
  // `readyQuote` overrides a check, which the service refuses to people without `canOverride`.
  service.person = { ...SAM, canOverride: true };
  client = drivenClient({}, { transport: service.transport }).client;
});

/**
 * The service ignores case when it looks for a quote number.
 */
const check = () => checkSalesOrder(client, { organizationID, estimateNumber: "qt-501" });

async function make(view: SalesOrderView, change: SalesOrderChange | null): Promise<SalesOrderView> {
  // Without this, a fix that the app's own rules turn down would go unnoticed until a later step.
  if (!change) throw new Error("That can't be changed.");
  return changeSalesOrder(client, view, change);
}

async function fix(view: SalesOrderView, field: SalesOrderFix, text: string): Promise<SalesOrderView> {
  // The form is built from the view for each fix, so nothing typed for an earlier field is carried
  // over.
  const form = FixForm.type(FixForm.shipToBilling(FixForm.of(view)), field, text);
  return make(view, checkedFix(form, field, Date.now()).change);
}

/** Prepares a quote up to the last step before it is submitted. */
async function readyQuote(): Promise<SalesOrderView> {
  let view = await check();
  view = await fix(view, "phone", "(614) 555-0100");
  view = await fix(view, "shipping", "");
  view = await fix(view, "deliveryMethod", "Own truck");
  // Far enough ahead to stay in the future whenever the tests run.
  view = await fix(view, "shipmentDate", "2099-01-05");
  // The quote has no deposit, so this check needs a reason instead. The reason is later expected
  // in the notes of the order.
  view = await make(view, checkedOverride(view, "retainer", "Paid by check.").change);
  // One warning is all that is left, which shows that the steps above have settled every error.
  expect(whyNotReady(view)).toBe("acknowledge 1 warning");
  return make(view, acknowledgement(view, "charge", true).change);
}

test("a quote is put right, and becomes one sales order", async () => {
  const { state } = await check();
  expect(state).toBe("blocked");
  const ready = await readyQuote();
  expect(ready).toMatchObject({ state: "ready", customer: { phone: "(614) 555-0100" } });
  const submitted = await changeSalesOrder(client, ready, { kind: "submit" });
  expect(submitted).toMatchObject({ state: "submitted", salesOrderNumber: "SO-00001" });
  const order = { estimate_id: "501", delivery_method: "Own truck", total: Decimal.of(189) };
  // Matching against an array also compares its length, so this proves that there is exactly one
  // order.
  expect(service.zoho.of(Documents).all("salesOrders")).toMatchObject([
    { ...order, notes: "Sam Ortiz: Paid by check." },
  ]);
});

test("a submit whose answer is lost shows with the next check, and isn't done twice", async () => {
  const ready = await readyQuote();
  // The query limits the fault to the submit, as checks and fixes go to the same route.
  service.next(`${SALES_ORDER}?action=submit`, { answer: "dropped", landed: true });
  await expect(changeSalesOrder(client, ready, { kind: "submit" })).rejects.toMatchObject({ mayHaveLanded: true });
  // Uses the old view on purpose. The refusal brings the current view along, and that shows the
  // order made by the first submit.
  const again = changeSalesOrder(client, ready, { kind: "submit" });
  await expect(again).rejects.toMatchObject({ mayHaveLanded: false, view: { state: "submitted" } });
  expect((await check()).salesOrderNumber).toBe("SO-00001");
});

test("the service asks Books again for what became of a submit", async () => {
  const quotes = service.zoho.of(PaidQuotes);
  quotes.booksAnswers = false;
  const waiting = await changeSalesOrder(client, await readyQuote(), { kind: "submit" });
  // Null means that nothing keeps the user from submitting again, which is how an uncertain submit
  // gets settled.
  expect([waiting.state, whyNotReady(waiting)]).toEqual(["uncertain", null]);
  quotes.booksAnswers = true;
  expect(await changeSalesOrder(client, waiting, { kind: "submit" })).toMatchObject({ state: "submitted" });
});

test("nobody changes a quote or a customer that has changed meanwhile", async () => {
  const view = await check();
  // Changes the record directly and not through the app, so `view` now has an outdated
  // fingerprint.
  service.zoho.of(Contacts).change("201", { billing_address: { address: "12 Elm Court" } });
  // Turns the error into a value, so that the view inside it can be examined. If the fix went
  // through, the next expectation would fail.
  const refused = await fix(view, "phone", "1").catch(error => error);
  expect(refused).toMatchObject({ mayHaveLanded: false, view: { customer: { phone: "" } } });
  expect(refused.view.customer.billing.address).toBe("12 Elm Court");
});

test("the company has paid quotes that nobody has checked", async () => {
  service.zoho = company();
  const { entries } = await readSalesOrderPipeline(client, organizationID);
  const states = entries.map(({ state }) => state);
  // Sets ignore order and repetition: there has to be at least one quote in each of these two
  // states and none in another.
  expect(new Set(states)).toEqual(new Set(["unchecked", "submitted"]));
  const [unchecked] = entries.filter(({ state }) => state === "unchecked");
  expect(await checkSalesOrder(client, { organizationID, estimateID: unchecked?.estimateID ?? "" })).toMatchObject({
    state: "blocked",
  });
});
