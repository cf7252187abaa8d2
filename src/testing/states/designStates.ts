import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import { nextTurn } from "../computer/timers";
import { lookUp, officeModelAt } from "../people/office";
import { company } from "../service/company/company";
import type { Fault } from "../service/faults";
import { MemoryService } from "../service/memoryService";
import { DESIGNS, Designs } from "../service/quote/designs";
import { INSUFFICIENT_SCOPE } from "../service/routes";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

/** Panel with the newest quote, once its designs are loaded. */
async function designsOf(zoho: ZohoRecords, fault?: Fault): Promise<PanelState> {
  const service = new MemoryService(zoho);
  if (fault) service.next(DESIGNS, fault);
  const app = await lookUp(officeModelAt(service), "quotes");
  const isRead = () => service.askedOf(DESIGNS).length > 0 && app.shownQuote && !app.designs.isAwaited(app.shownQuote);
  while (!isRead()) await nextTurn();
  const { documents, ...panel } = panelState(app, ...BUILD);
  // Drawing all hundred quotes would take longer than the rest of the page.
  return { ...panel, documents: documents && { ...documents, rows: documents.rows.slice(0, 8) } };
}

function withDesigns(change: (newestQuote: string) => Designs["all"]): ZohoRecords {
  const zoho = company();
  zoho.of(Designs).all = change(String(zoho.of(Documents).all("quotes")[0]?.estimate_id));
  return zoho;
}

const LONG_NAME = "Worthington Hills clubhouse, kitchen and both pantries, second phase, with the island moved north";

export const DESIGN_STATES = {
  found: () => designsOf(company()),
  many: () =>
    designsOf(
      withDesigns(estimateID =>
        Array.from({ length: 20 }, (_, place) => ({
          id: `d${place}`,
          name: place % 3 ? `Kitchen, option ${place}` : LONG_NAME,
          estimateID,
          updatedAt: `2026-09-${30 - place}T15:30:00Z`,
          room: { width: 1171, depth: 1120 },
          itemCount: 1_482,
        })),
      ),
    ),
  none: () => designsOf(withDesigns(() => [])),
  failed: () => designsOf(company(), { answer: "dropped" }),
  notAllowed: () => designsOf(company(), { answer: INSUFFICIENT_SCOPE }),
};
