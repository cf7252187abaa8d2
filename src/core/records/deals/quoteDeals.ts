import { RecordEditError } from "../recordWrite";
import type { QuoteDealEntry, QuoteDealState } from "./quoteDeal";

/** Quotes with these statuses can't be changed in Books. */
const FINISHED = ["invoiced", "declined"];

export const QuoteDeals = {
  /** True if the user can choose another deal or unlink the quote. */
  changeable: ({ crmConnected, status }: QuoteDealState): boolean => crmConnected && !FINISHED.includes(status),

  /** Made-up deals for a quote in the demo. */
  demo(quoteID: string, quoteNumber: string, customerName: string): QuoteDealState {
    const kitchen: QuoteDealEntry = {
      id: "9100000000000000001",
      name: `${customerName} kitchen`,
      stage: "Qualification",
      dealIDNumber: "D-DEMO-1",
      crmURL: null,
      driveFolderURL: "https://drive.google.com/drive/folders/quorvel-demo-kitchen",
    };
    const laundry: QuoteDealEntry = {
      id: "9100000000000000002",
      name: `${customerName} laundry room`,
      stage: "Proposal",
      dealIDNumber: "D-DEMO-2",
      crmURL: null,
      driveFolderURL: null,
    };
    return {
      quoteID,
      quoteNumber,
      customerName,
      status: "draft",
      dealID: kitchen.id,
      deal: kitchen,
      deals: [kitchen, laundry],
      crmConnected: true,
      crmMessage: "",
    };
  },

  /**
   * Links a demo quote to a deal, or unlinks it if `dealID` is null. Throws an error if the deal belongs to another
   * customer.
   */
  demoChanged(state: QuoteDealState, dealID: string | null): QuoteDealState {
    const deal = state.deals.find(({ id }) => id === dealID) ?? null;
    if (deal || dealID === null) return { ...state, dealID, deal };
    throw new RecordEditError(
      "conflict",
      "Zoho CRM has this deal for another customer’s account, so it wasn’t linked. Choose one of this customer’s deals.",
    );
  },
};
