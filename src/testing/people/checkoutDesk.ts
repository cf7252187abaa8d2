import type { AppModel } from "../../app/appModel";
import { documentsPane } from "../../app/documents/documentsState";
import type { CheckoutSection } from "../../core/checkout/checkoutView";
import type { JSONObject } from "../../core/values/json";
import { MemoryService } from "../service/memoryService";
import { SquareRegister } from "../service/money/squareRegister";
import { ZohoRecords } from "../service/zoho/zoho";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { deskAt } from "./desk";

/** Desk with two quotes. Quote 501 over $189.00 is selected. Needs fake timers. */
export async function checkoutDesk(changes: JSONObject = {}) {
  const zoho = new ZohoRecords();
  const quote = zohoDocument("quotes", "501", { date: "2026-01-09", ...changes });
  zoho.of(Documents).set("quotes", [quote, zohoDocument("quotes", "502")]);
  const register = zoho.of(SquareRegister);
  const service = new MemoryService(zoho);
  const desk = await deskAt("quotes", service);
  const { app, send } = desk;
  return {
    ...desk,
    ...{ register, quote },
    get section(): CheckoutSection {
      return checkoutOf(app);
    },
    async start() {
      await send("startCheckout", "501");
    },
    async change(action: "checkCheckout" | "cancelCheckout") {
      await send(action, checkoutOf(app).card?.id ?? "");
    },
  };
}

/** In-person checkout of the selected quote. */
export function checkoutOf(app: AppModel): CheckoutSection {
  const section = documentsPane(app, app.documents.quotes).detail?.checkout;
  if (!section) throw new Error("No quote is in sight.");
  return section;
}
