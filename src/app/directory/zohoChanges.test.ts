import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DocumentKind } from "../../core/documents/documentKind";
import { documentRecord } from "../../core/documents/documentReader";
import { goOnInFakeTime } from "../../testing/computer/fakeTime";
import { checkoutDesk } from "../../testing/people/checkoutDesk";
import { deskAt } from "../../testing/people/desk";
import { annsDocuments } from "../../testing/people/messaging";
import { lineID, Quoting, smallShop } from "../../testing/people/quoting";
import { refundCounter } from "../../testing/people/refundCounter";
import { salesOrderDesk } from "../../testing/people/salesOrderDesk";
import { squareDesk } from "../../testing/people/squareDesk";
import { MemoryService } from "../../testing/service/memoryService";
import { CHECKOUTS } from "../../testing/service/money/checkouts";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { Refusal } from "../../testing/service/routes";
import { Pickups } from "../../testing/service/shop/pickups";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../testing/service/zoho/zohoEstimates";
import { isIncomplete } from "../quote/out/waysOut";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Desk = Awaited<ReturnType<typeof deskAt>>;
const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1_000);
async function until(isSo: () => boolean): Promise<void> {
  for (let seconds = 0; seconds < 300 && !isSo(); seconds += 1) await later(1);
}

/** Response delays of 100 to 900 ms, different for each request. */
function slowly(): () => number {
  let turn = 0;
  return () => {
    turn += 370;
    return 100 + (turn % 800);
  };
}

/** Number and status of every row in all document lists. */
async function listed({ app }: Pick<Desk, "app">): Promise<readonly string[]> {
  const rows: string[] = [];
  for (const kind of DocumentKind.allCases) {
    app.search.switchMode(kind);
    await later(3);
    rows.push(...app.documents[kind].records.map(({ number, status }) => `${number} ${status}`));
  }
  return rows.sort();
}

function inBooks({ zoho }: MemoryService): readonly string[] {
  const of = (kind: DocumentKind) =>
    zoho
      .of(Documents)
      .all(kind)
      .map(row => documentRecord(row, kind, 0))
      .map(({ number, status }) => `${number} ${status}`);
  return DocumentKind.allCases.flatMap(of).sort();
}

const DEEDS: readonly {
  readonly what: string;
  readonly begin: () => Promise<{ readonly desk: Desk; readonly act: () => Promise<void> }>;
}[] = [
  {
    what: "a sale on Register",
    async begin() {
      const desk = await checkoutDesk();
      const act = async () => {
        await desk.start();
        await later(5);
        desk.register.collect(desk.section.card?.id, "card");
        await later(20);
      };
      return { desk, act };
    },
  },
  {
    what: "a sales order of a paid quote",
    async begin() {
      const desk = await salesOrderDesk();
      const act = async () => {
        await desk.send("checkSalesOrder");
        await later(2);
        for (const [field, text] of [
          ["phone", "(614) 555-0100"],
          ["deliveryMethod", "Own truck"],
        ] as const)
          await desk.type(field, text);
        await desk.send("fixSalesOrderContact", "501", "phone");
        await later(2);
        await desk.send("chooseSalesOrder", "501", "deliveryMethod");
        await later(2);
        await desk.send("acknowledgeSalesOrder", "501", "charge", true);
        await later(2);
        await desk.send("submitSalesOrder", "501");
        await later(5);
        expect(desk.toasts.join()).toMatch(/SO-/);
      };
      return { desk, act };
    },
  },
  {
    what: "a refund",
    async begin() {
      const desk = await refundCounter();
      const act = async () => {
        await desk.choose();
        await later(3);
        await desk.send("startRefund", "501");
        await later(5);
        await desk.say("confirmRefund");
        for (const _ of "1234") {
          await later(3);
          await desk.check();
        }
        await later(3);
        expect(desk.section.card?.stateTitle).toBe("Refund complete");
      };
      return { desk, act };
    },
  },
  {
    what: "an exchange, from its order to the rest of its money,",
    async begin() {
      const desk = await refundCounter();
      const act = async () => {
        await desk.choose();
        await desk.send("refundKind", "501", "exchange");
        await desk.send("refundQuote", "501", "QT-701");
        await later(3);
        await desk.send("startRefund", "501");
        for (const _ of "12") {
          await later(5);
          await desk.check();
        }
        await later(3);
        expect(desk.section.card?.stateTitle).toBe("Refund complete");
      };
      return { desk, act };
    },
  },
  {
    what: "a sale that is claimed for an invoice",
    async begin() {
      const desk = await squareDesk();
      const act = async () => {
        await desk.send("openSquareClaim");
        await later(3);
        await desk.send("claimSquareSale", "sq-1002");
        await later(5);
      };
      return { desk, act };
    },
  },
  {
    what: "a payment link that is paid",
    async begin() {
      const desk = await checkoutDesk();
      const links = desk.service.zoho.of(SquareLinks);
      desk.service.zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
      const act = async () => {
        await desk.send("beginPaymentRequest");
        await desk.send("requestPayment", "501");
        await later(5);
        const [link = expect.unreachable()] = links.all;
        links.pay(link.id);
        await desk.send("checkPaymentLink", link.id);
        await later(5);
      };
      return { desk, act };
    },
  },
  {
    what: "a pickup that is handed over",
    async begin() {
      const service = new MemoryService(smallShop());
      const [documents, pickups] = [service.zoho.of(Documents), service.zoho.of(Pickups)];
      documents.set("salesOrders", [zohoDocument("salesOrders", "501")]);
      const packed = { salesorder_id: "501", salesorder_number: "SO-501" };
      const other = { date: "2026-01-09", salesorder_number: "SO-502" };
      documents.set("packages", [zohoDocument("packages", "602", other), zohoDocument("packages", "601", packed)]);
      pickups.all = [{ salesorderId: "501", salesorderNumber: "SO-501", state: "picked_up", revision: 1 }];
      const desk = await deskAt("salesOrders", service);
      const act = async () => {
        await desk.send("showPickups");
        await later(2);
        desk.app.pickups.act("501", { action: "fulfill", revision: 1 });
        await later(3);
        desk.app.pickups.close();
      };
      return { desk, act };
    },
  },
  {
    what: "an e-mail with a draft",
    async begin() {
      const desk = await deskAt("quotes", new MemoryService(annsDocuments()));
      const act = async () => {
        await desk.send("messageDocument", "501", "email");
        await later(3);
        await desk.send("sendMessage");
        await later(10);
      };
      return { desk, act };
    },
  },
];

test.each(DEEDS)("the lists have at once what $what has made and changed in Books", async ({ begin }) => {
  const { desk, act } = await begin();
  const { service, app } = desk;
  const { mode } = app.search;
  await listed(desk);
  const before = inBooks(service);
  app.search.switchMode(mode);
  await later(3);
  service.delay = slowly();
  await act();
  expect(inBooks(service)).not.toEqual(before);
  expect(await listed(desk)).toEqual(inBooks(service));
});

async function minutes(count: number, { app }: Pick<Desk, "app">): Promise<void> {
  for (let turn = 0; turn < 2 * count; turn += 1) {
    await later(30);
    app.tick();
  }
  await later(3);
}

test("the invoice of a sale is found by whoever looked elsewhere while the customer paid", async () => {
  const desk = await checkoutDesk();
  const { app, service, register } = desk;
  await listed(desk);
  app.search.switchMode("quotes");
  await later(3);
  await desk.start();
  await later(5);
  const saleID = desk.section.card?.id;
  app.search.search("Ann Smith", "invoices");
  await deskAt("quotes", service); // A colleague has the same quote open.
  register.collect(saleID, "card");
  await minutes(1, desk);
  expect(app.documents.invoices.results).toMatchObject([{ customer: "Ann Smith", status: "paid" }]);
  const lists = () => service.askedOf(CHECKOUTS).filter(({ query }) => !query.estimateId).length;
  const asked = lists();
  await minutes(5, desk);
  expect(lists()).toBe(asked); // The app has stopped polling for the sale.
});

test("the credit note of a refund is found by whoever looked elsewhere while it went on", async () => {
  const desk = await refundCounter();
  const { app, service } = desk;
  await listed(desk);
  app.search.switchMode("invoices");
  await later(3);
  await desk.start();
  await desk.say("confirmRefund");
  expect(desk.section.card?.stateTitle).toBe("Waiting for Square to complete the refund");
  app.search.switchMode("creditNotes");
  const colleague = await refundCounter(service);
  for (const _ of "123") await colleague.check();
  expect(colleague.section.card?.stateTitle).toBe("Refund complete");
  await minutes(1, desk);
  expect(app.documents.creditNotes.results).toMatchObject([{ number: "CN-00001", customer: "Ann Smith" }]);
  const asked = service.asked.length;
  colleague.app.hidden();
  await minutes(5, desk);
  expect(service.asked.slice(asked).filter(({ route }) => route.includes("refunds"))).toEqual([]);
});

test("a sales order whose answer was lost is found by the number that its quote names", async () => {
  const desk = await salesOrderDesk();
  const { app, service } = desk;
  await listed(desk);
  app.search.switchMode("quotes");
  await later(3);
  await desk.prepare();
  service.next("POST /api/tessan/sales-order-checks", { answer: "dropped", landed: true });
  await desk.send("submitSalesOrder", "501");
  await later(70);
  expect(desk.checkout.message).toContain("SO-00001");
  app.search.search("SO-00001", "salesOrders");
  expect(app.documents.salesOrders.selected).toMatchObject({ number: "SO-00001", customer: "Ann Smith" });
});

test("a customer who was changed isn't listed before their name has been read", async () => {
  const zoho = annsDocuments();
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
  const denied = ["contacts", "contacts/201"];
  const { app } = await deskAt("quotes", new MemoryService(zoho, denied));
  app.zohoChanges.customerChanged("501");
  app.search.switchMode("customers");
  await later(3);
  expect(app.customers.results).toEqual([]);
  denied.length = 0;
  app.customers.readDue();
  await later(3);
  expect(app.customers.results).toMatchObject([{ name: "Ann Smith" }]);
});

/** Composer with more quotes in Books than fit on one page of the quotes list. */
async function composer() {
  vi.useRealTimers();
  const at = await Quoting.with("B30_WS");
  const documents = at.service.zoho.of(Documents);
  const old = Array.from({ length: 450 }, (_, place) => zohoDocument("quotes", String(1_000 - place)));
  documents.set("quotes", old);
  await at.choose("Ann Plain");
  goOnInFakeTime();
  for (const mode of ["customers", "quotes"] as const) {
    at.app.search.switchMode(mode);
    await later(5);
  }
  at.service.delay = slowly();
  return { at, made: () => documents.all("quotes").slice(0, -old.length) };
}

test("each draft is found by its own number, whatever sync began before it and whether somebody waits for it or not", async () => {
  const { at, made } = await composer();
  const { app, send } = at;
  for (let turn = 1; turn <= 10; turn += 1) {
    app.documents.quotes.sync();
    app.search.search("Ann Plain", "customers");
    send.addSelectedToQuote();
    send.toggleQuoteComposer();
    send.setQuantity(lineID("B30_WS"), String(turn));
    send.createOrOpenQuoteDraft();
    await later(turn % 3 === 0 ? 0.05 : 4);
    send.clearQuote();
    at.press("B30_WS");
    await later(1);
  }
  await later(60);
  expect(made()).toHaveLength(10);
  const found = made().map(({ estimate_number: number }) => {
    app.search.search(String(number), "quotes");
    return app.documents.quotes.selected?.number;
  });
  expect(found).toEqual(made().map(({ estimate_number: number }) => number));
});

test("a new customer is in Customers as soon as Books has them, also when their quote isn't made", async () => {
  const { at } = await composer();
  const { app, send, service } = at;
  send.startNewCustomerQuote();
  send.updateNewCustomer({ firstName: "Ann", lastName: "Lee", phone: "(614) 555-0199", dealName: "Lee kitchen" });
  await until(() => !isIncomplete(app.quote, "create"));
  app.customers.sync();
  service.next(CREATE_ESTIMATE, { answer: new Refusal(500) });
  send.createOrOpenQuoteDraft(); // The first press only asks about the lines that were added for another customer.
  await later(2);
  send.createOrOpenQuoteDraft();
  await until(() => service.zoho.of(Contacts).all.some(({ contact_name }) => contact_name === "Ann Lee"));
  await later(2);
  app.search.search("614 555 0199", "customers");
  expect(app.customers.selected).toMatchObject({ name: "Ann Lee" });
});
