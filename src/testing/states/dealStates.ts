import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import type { JSONObject } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { nextTurn } from "../computer/timers";
import { testWindows } from "../people/models";
import { lookUp, officeModelAt } from "../people/office";
import { MemoryService } from "../service/memoryService";
import { CHANGE_DEAL, crmDeal, Deals, READ_DEAL } from "../service/records/quoteDeals";
import { showroom } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

const LONG = "Featherstonehaugh & Daughters, second floor apartment above the showroom, kitchen with pantry and bar";

/** Opens the editor of Ann's quote. She has two deals in the CRM. */
async function quoteWith(changes: JSONObject, prepare: (service: MemoryService) => void = () => {}) {
  const zoho = showroom();
  const line_items = zoho.items.slice(0, 3).map((item, place) => zohoLine(`${601 + place}`, item));
  zoho.of(Documents).add("quotes", zohoDocument("quotes", "501", { status: "draft", line_items, ...changes }));
  zoho.of(Deals).all = [crmDeal("7500081", "201", "Ann Smith kitchen"), crmDeal("7500082", "201", LONG)];
  const service = new MemoryService(zoho);
  const app = await lookUp(officeModelAt(service), "quotes", "501");
  const send = panelIntents(app, testWindows());
  prepare(service);
  send.editSelected();
  const { record } = app.editors.current;
  const rest = async () => {
    do await nextTurn();
    while (record.isLoading || record.deal.isLoading || record.deal.isChanging);
  };
  await rest();
  return { send, rest, state: (): PanelState => panelState(app, ...BUILD) };
}

const linked = { zcrm_potential_id: "7500081" };

/** Every state of the deal in a quote's editor, for tests of the page. */
export const DEALS = {
  linked: async () => (await quoteWith(linked)).state(),
  unlinked: async () => (await quoteWith({})).state(),
  long: async () => (await quoteWith({ zcrm_potential_id: "7500082" })).state(),
  finished: async () => (await quoteWith({ ...linked, status: "invoiced" })).state(),
  unread: async () => (await quoteWith(linked, service => service.next(READ_DEAL, { answer: "dropped" }))).state(),
  async doubtful() {
    const at = await quoteWith(linked, service => service.next(CHANGE_DEAL, { answer: "dropped" }));
    at.send.unlinkQuoteDeal();
    await at.rest();
    return at.state();
  },
  noCRM: async () =>
    (
      await quoteWith(linked, ({ zoho }) => {
        zoho.of(Deals).crm = {
          connected: false,
          message: "Connect Zoho CRM in the Plandrel to see this quote's deal.",
        };
      })
    ).state(),
} as const;
