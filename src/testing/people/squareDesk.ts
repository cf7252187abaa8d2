import { squareSalesState } from "../../app/squareSales/squareSalesState";
import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { withID } from "../../core/values/lists";
import { nth } from "../service/company/companyContacts";
import { MemoryService } from "../service/memoryService";
import { SquareImport } from "../service/money/squareImport";
import { ZohoRecords } from "../service/zoho/zoho";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { deskAt } from "./desk";
import type { TestSurroundings } from "./models";

/** IDs in the review queue: one for the sale "sq-1001", and one for a checkout. */
export const DUPLICATE = "00000000-0000-4000-8000-000000000001";
export const CHECKOUT = "00000000-0000-4000-8000-000000000003";
const AMOUNTS = [42_500, 10_000, 10_000, 18_975];

/** Test data: Ann Smith owes $100.00 on invoice 501. Two of four Square sales, "sq-1001" and "sq-1002", have this amount. */
export function squareCounter(): MemoryService {
  const zoho = new ZohoRecords();
  const invoice = (id: string, date: string) => zohoDocument("invoices", id, { date, total: 100, balance: 100 });
  zoho.of(Documents).set("invoices", [invoice("501", "2026-01-09"), invoice("502", "2026-01-08")]);
  const square = zoho.of(SquareImport);
  square.sales = AMOUNTS.map((amount, place) => {
    const sale = nth(square.sales, place);
    return { ...sale, amount, tenders: [{ paymentId: sale.id, amount, sourceType: "CARD" }] };
  });
  return new MemoryService(zoho);
}

/** Opens the app with invoice 501 selected. Needs fake timers. */
export async function squareDesk(service = squareCounter(), surroundings: TestSurroundings = {}) {
  const desk = await deskAt("invoices", service, surroundings);
  return {
    ...desk,
    square: service.zoho.of(SquareImport),
    get sheet(): SquareSalesState {
      const sheet = squareSalesState(desk.app);
      if (!sheet) throw new Error("The sheet is closed.");
      return sheet;
    },
    /** Finds a sale or a review item in the open sheet. */
    row(id: string) {
      const { claim, sales, review } = this.sheet;
      return withID([...(claim ? [...claim.sales, ...claim.items] : [...sales.rows, ...review.rows])], id);
    },
    async claim(paymentID: string) {
      await this.send("openSquareClaim");
      await this.send("claimSquareSale", paymentID);
    },
  };
}
