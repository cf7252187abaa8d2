/*
 * Answers the sales history route with one list made of register sales and credit notes. Both are
 * turned into rows of a common format, sorted by time, numbered, filtered and cut to a page. The
 * rows are built anew for each request, and the client keeps its place in the list by sending
 * `next` back as `before`.
 */
import { RegisterCheckout } from "../../../core/checkout/registerCheckout";
import { salesHistoryEntry } from "../../../core/salesHistory/salesHistoryEntry";
import { SalesHistoryFilter } from "../../../core/salesHistory/salesHistoryFilter";
import { SHOP_ROUTES } from "../../../core/shop/shopRoutes";
import type { JSONObject } from "../../../core/values/json";
import { type RegisterSale, saleState } from "../money/registerSales";
import { SquareRegister } from "../money/squareRegister";
import type { Answer, RouteRequest, Routes } from "../routes";
import { Documents } from "../zoho/zohoDocuments";

export const SALES_HISTORY = `GET ${SHOP_ROUTES.salesHistory}`;

const PAGE = 25;

export const salesHistoryRoutes: Routes = { [SALES_HISTORY]: { scope: "payments", answer: read } };

/** Lists sales on Square Register and refunds. The cursor counts from the oldest, so new sales don't shift it. */
function read({ zoho, query }: RouteRequest): Answer {
  const { q, kind, from = 0, to = Number.POSITIVE_INFINITY, before } = query;
  // The app's own filter decides what matches, so each row is first read as the app would read it.
  const filter = SalesHistoryFilter.read({ text: q, kind });
  const sales = zoho.of(SquareRegister).all.map(checkoutRow);
  const documents = zoho.of(Documents);
  const refunds = documents.all("creditNotes").map(note => refundRow(note, documents));
  // The places are given before filtering, so a row has the same place under any filter. Of 60
  // rows the oldest has 0 and the newest 59.
  const all = [...sales, ...refunds]
    .toSorted((left, right) => Date.parse(left.createdAt) - Date.parse(right.createdAt))
    .map((row, place) => ({ place, row }))
    .toReversed();
  const found = all.filter(({ place, row }) => {
    const time = Date.parse(row.createdAt);
    const isOlder = before === undefined || place < Number(before);
    // `from` is included and `to` is not, so a sale on the border of two adjoining periods belongs
    // to one of them.
    return (
      isOlder && time >= Number(from) && time < Number(to) && SalesHistoryFilter.matches(filter, salesHistoryEntry(row))
    );
  });
  const page = found.slice(0, PAGE);
  // With 30 matches, the first page has 25 rows and `next` is the place of the 25th. The second
  // page finds the 5 older ones and returns null.
  const next = page.length < found.length ? page.at(-1)?.place : null;
  return { entries: page.map(({ row }) => row), next, checkouts: true, refunds: true };
}

function checkoutRow(sale: RegisterSale) {
  const { id, place, quote, owner, payment, recorded, createdAt } = sale;
  const state = saleState(sale);
  // Place 7 gives the register invoice QX-000007. A sale without an owner counts as `mine`.
  return {
    ...{ id, kind: "checkout", state, stateTitle: RegisterCheckout.stateTitle(state), createdAt },
    ...{ number: quote.estimate_number, customerName: quote.customer_name, currency: quote.currency_code },
    ...{ amount: quote.total, quoteId: quote.estimate_id, registerInvoice: `QX-${String(place).padStart(6, "0")}` },
    ...{ invoiceNumber: recorded?.invoiceNumber, salesOrderNumber: recorded?.salesOrderNumber },
    ...{ receipt: payment?.receipt, mine: owner === null, ownerName: owner },
  } satisfies JSONObject;
}

function refundRow(note: JSONObject, documents: Documents) {
  const invoice = documents.find("invoices", String(note.invoice_id));
  // Only the date of a credit note is used, so each refund is sorted in at 16:00 UTC of its day.
  return {
    ...{ id: `refund-${note.creditnote_id}`, kind: "refund", state: "completed", stateTitle: "Refund complete" },
    ...{ number: invoice?.invoice_number, customerName: note.customer_name, currency: note.currency_code },
    ...{ amount: note.total, invoiceId: note.invoice_id, creditNoteNumber: note.creditnote_number },
    createdAt: `${note.date}T16:00:00.000Z`,
  } satisfies JSONObject;
}
