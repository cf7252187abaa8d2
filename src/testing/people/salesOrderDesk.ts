/*
 * Prepares a paid quote with its customer and retainer, opens the app on it, and offers steps and
 * views for turning it into a sales order. All records and the signed-in person are in place
 * before deskAt starts the app. The views are getters that derive their result from the app's
 * current state, so they follow each step sent. The steps name quote 501 themselves, whichever
 * quote is selected.
 */
import { documentsPane } from "../../app/documents/documentsState";
import { salesOrdersState } from "../../app/salesOrders/salesOrdersState";
import type { CheckoutSection } from "../../core/checkout/checkoutView";
import type { ReviewState, SalesOrderSection } from "../../core/salesOrders/salesOrdersView";
import type { JSONObject } from "../../core/values/json";
import { SAM } from "../service/account";
import { MemoryService } from "../service/memoryService";
import { PaidQuotes } from "../service/shop/paidQuotes";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { deskAt } from "./desk";

/**
 * The two addresses have only the state in common, so a test can tell which one was used.
 */
const MILL_ROAD = { address: "9 Mill Road", city: "Dublin", state: "OH", zip: "43017" };
const ELM_COURT = { address: "12 Elm Court", street2: "Suite 4", city: "Columbus", state: "OH", zip: "43215" };

/**
 * Opens a quote (501) whose retainer Ann Smith has paid. Its last check found no phone, no delivery method and free
 * delivery. Needs fake timers.
 */
export async function salesOrderDesk(customer: JSONObject = {}) {
  const zoho = new ZohoRecords();
  const ann = { first_name: "Ann", email: "ann@mail.example", phone: "", is_primary_contact: true };
  const addresses = { billing_address: ELM_COURT, shipping_address: MILL_ROAD };
  const documents = zoho.of(Documents);
  const quotes = zoho.of(PaidQuotes);
  // `customer` is spread last, so it can replace the addresses or the whole contact_persons list.
  // Ann's phone is empty unless it does.
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith", { contact_persons: [ann], ...addresses, ...customer })];
  const quote = zohoDocument("quotes", "501", { date: "2026-01-09", sub_total: 189 });
  documents.set("quotes", [quote, zohoDocument("quotes", "502")]);
  // The retainer refers to the quote by its number, QT-501, not by its ID 501.
  const retainer = { status: "paid", project_or_estimate_name: "QT-501" };
  documents.add("retainerInvoices", zohoDocument("retainerInvoices", "601", retainer));
  // Date.now() is read here, so fake timers must be installed before this function is called. The
  // shipment date lies far ahead, and no delivery method is among the choices.
  quotes.change(quote, { choices: { shipmentDate: "2099-01-05" }, checkedAt: Date.now() });
  const service = new MemoryService(zoho);
  service.person = { ...SAM, canOverride: true };
  const desk = await deskAt("quotes", service);
  const { app } = desk;
  // Looks up the pane at each call. It throws unless both the sales order and the checkout are
  // there, so neither getter returns half a view.
  const detail = () => {
    const { detail: shown } = documentsPane(app, app.documents.quotes);
    if (!shown?.salesOrder || !shown.checkout) throw new Error("No quote is in sight.");
    return { salesOrder: shown.salesOrder, checkout: shown.checkout };
  };
  // Call the methods on this object, because they use `this`. Spreading it into another object
  // would run the getters once and keep those values, or throw if the quote hasn't been checked.
  return {
    ...desk,
    quotes,
    get section(): SalesOrderSection {
      return detail().salesOrder;
    },
    get checkout(): CheckoutSection {
      return detail().checkout;
    },
    get sheet() {
      return salesOrdersState(app);
    },
    /** Checks of the selected quote. */
    get review(): ReviewState {
      const { review } = this.section;
      if (!review) throw new Error("The quote hasn't been checked.");
      return review;
    },
    async type(field: string, text: string) {
      await this.send("typeSalesOrderFix", "501", field, text);
    },
    /** Solves all problems, so that the sales order can be submitted. */
    async prepare() {
      // The check comes first, and each value is typed before the step that acts on its field. The
      // last three steps match the three findings: phone, delivery method and free delivery.
      await this.send("checkSalesOrder");
      await this.type("phone", "(614) 555-0100");
      await this.type("deliveryMethod", "Own truck");
      await this.send("fixSalesOrderContact", "501", "phone");
      await this.send("chooseSalesOrder", "501", "deliveryMethod");
      await this.send("acknowledgeSalesOrder", "501", "charge", true);
    },
  };
}
