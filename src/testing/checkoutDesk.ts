import { vi } from "vitest";
import type { AppModel } from "../app/appModel";
import { documentsPane } from "../app/documents/documentsState";
import type { CheckoutSection } from "../core/checkout/checkoutView";
import type { JSONObject } from "../core/values/json";
import { panelIntents } from "../main/panel/panelIntents";
import { testWindows } from "./models";
import { connectionWith } from "./plandrel";
import { MemoryService } from "./service/memoryService";
import { SquareRegister } from "./service/squareRegister";
import { ZohoRecords } from "./service/zoho";
import { Documents, zohoDocument } from "./service/zohoDocuments";
import { signedInFiles, signedInModel } from "./signedIn";

/** Long enough for whatever was begun, and too short for a poll. */
export const aMoment = () => vi.advanceTimersByTimeAsync(600);

/** A customer stands at the counter with the quote 501 over $189.00, which is in sight above 502. Needs fake timers. */
export async function checkoutDesk(changes: JSONObject = {}) {
  const zoho = new ZohoRecords();
  const quote = zohoDocument("quotes", "501", { date: "2026-01-09", ...changes });
  zoho.of(Documents).set("quotes", [quote, zohoDocument("quotes", "502")]);
  const register = zoho.of(SquareRegister);
  const service = new MemoryService(zoho);
  const app = signedInModel(signedInFiles(connectionWith()), { transport: service.transport });
  const toasts = new Set<string>();
  app.subscribe(() => void (app.toast.text && toasts.add(app.toast.text)));
  app.shown();
  app.search.search("", "quotes");
  await vi.advanceTimersByTimeAsync(2_000);
  const send = panelIntents(app, testWindows());
  return {
    ...{ app, service, register, quote, send, toasts },
    get section(): CheckoutSection {
      return sectionOf(app);
    },
    /** Presses Checkout. */
    async start() {
      send.startCheckout("501");
      await aMoment();
    },
    async change(action: "checkCheckout" | "cancelCheckout") {
      send[action](sectionOf(app).card?.id);
      await aMoment();
    },
  };
}

function sectionOf(app: AppModel): CheckoutSection {
  const section = documentsPane(app, app.documents.quotes).detail?.checkout;
  if (!section) throw new Error("No quote is in sight.");
  return section;
}
