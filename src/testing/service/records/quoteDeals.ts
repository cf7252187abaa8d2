/*
 * Reads and changes the CRM deal that a quote is linked to. The link is a field of the quote,
 * while the deals to choose from have two sources: a set made up from the first quotes, and deals
 * created in the CRM under the customer's account. Both are brought into one shape. A change has
 * to name the deal that the client last saw, and it answers with a fresh read.
 */
import { type JSONObject, objectValue } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { nth } from "../company/companyContacts";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { CRM } from "../zoho/zohoCRM";
import { Contacts } from "../zoho/zohoCustomers";
import { Documents } from "../zoho/zohoDocuments";

export const READ_DEAL = "GET /api/tessan/quote-deal";
export const CHANGE_DEAL = "PUT /api/tessan/quote-deal";

const FINISHED = ["invoiced", "declined"];
const UNKNOWN = new Refusal(404, { code: "not_found" });
const QUOTES_WITH_DEALS = 40;
const ROOMS = ["kitchen", "primary bath", "laundry room"];
const STAGES = ["Qualification", "Proposal", "Negotiation", "Closed won"];

interface Deal extends JSONObject {
  readonly id: string;
  /**
   * Matches deals with customers inside the service. `dealsOf` takes it out before deals are sent.
   */
  readonly customerID: unknown;
}

/** Existing deals in the CRM: one to three for each customer with a recent quote. */
export class Deals {
  /**
   * Sent as it is with the answer to a read. The routes here don't act on it.
   */
  crm: JSONObject = { connected: true };
  all: readonly Deal[];

  constructor(zoho: ZohoRecords) {
    const quotes = zoho.of(Documents).all("quotes").slice(0, QUOTES_WITH_DEALS);
    // A customer with several quotes comes once, under the name on the last of them.
    const customers = new Map(quotes.map(({ customer_id, customer_name }) => [customer_id, customer_name]));
    // The customer at place 4, counted from 0, gets 1 + 4 % 3 = 2 deals, with the IDs 7500041 and
    // 7500042. Steps of ten leave room for the three rooms without duplicate IDs.
    this.all = [...customers].flatMap(([customerID, name], place) =>
      ROOMS.slice(0, 1 + (place % 3)).map((room, index) => {
        const id = String(7_500_001 + place * 10 + index);
        return crmDeal(id, customerID, `${name} ${room}`, { stage: nth(STAGES, place + index) });
      }),
    );
  }
}

export const quoteDealRoutes: Routes = {
  [READ_DEAL]: { scope: "payments", answer: ({ zoho, query }) => read(zoho, query.id) },
  [CHANGE_DEAL]: { scope: "payments", answer: change },
};

/**
 * `changes` come last and so override the defaults, such as the stage. The deal number takes the
 * last four digits of the ID: 7500041 becomes D-0041.
 */
export function crmDeal(id: string, customerID: unknown, name: string, changes: JSONObject = {}): Deal {
  return {
    ...{ id, customerID, name, stage: "Proposal", dealIdNumber: `D-${id.slice(-4)}` },
    crmUrl: `https://crm.zoho.com/crm/org1/tab/Potentials/${id}`,
    driveFolderUrl: `https://drive.google.com/drive/folders/deal-${id}`,
    ...changes,
  };
}

function read(zoho: ZohoRecords, id: unknown): Answer {
  const quote = zoho.of(Documents).find("quotes", fieldText(id));
  if (!quote) return UNKNOWN;
  const { customer_id, customer_name, estimate_number, status, zcrm_potential_id: dealId = null } = quote;
  const deals = dealsOf(zoho, customer_id);
  // A linked deal that isn't among the customer's deals is still reported, with nothing but its
  // ID. Without a link, `deal` is null like `dealId`.
  return {
    quote: { id, number: estimate_number, customerName: customer_name, status, dealId },
    deal: dealId && (deals.find(deal => deal.id === dealId) ?? { id: dealId }),
    deals,
    crm: zoho.of(Deals).crm,
  };
}

function change({ zoho, body }: RouteRequest): Answer {
  const { id, dealId, expectedDealId } = body;
  const quote = zoho.of(Documents).find("quotes", fieldText(id));
  if (!quote) return UNKNOWN;
  // A missing field counts as null, just as in `read`, so a client that saw no deal has to send
  // null. Leaving `expectedDealId` out is refused.
  if ((quote.zcrm_potential_id ?? null) !== expectedDealId) return new Refusal(409, { code: "deal_changed" });
  if (FINISHED.includes(String(quote.status)))
    return new Refusal(400, { error: "This quote's deal can't be changed." });
  // Null removes the link, so there is no deal whose customer could be checked.
  if (dealId !== null && !dealsOf(zoho, quote.customer_id).some(deal => deal.id === dealId)) {
    return new Refusal(409, { error: "Zoho CRM has this deal for another customer’s account, so it wasn’t linked." });
  }
  // An unlinked quote holds undefined here, which both `read` and the check above take for null.
  zoho.of(Documents).change("quotes", fieldText(id), { zcrm_potential_id: dealId ?? undefined });
  return read(zoho, id);
}

/** Includes deals that were created together with a new customer. */
function dealsOf(zoho: ZohoRecords, customerID: unknown): readonly JSONObject[] {
  const account = zoho.of(Contacts).all.find(({ contact_id }) => contact_id === customerID)?.zcrm_account_id;
  // Without the test of `account`, a customer who has no account would match deals whose account
  // has no ID, as both are undefined.
  const made = zoho.of(CRM).deals.filter(deal => account && objectValue(deal.Account_Name)?.id === account);
  return [
    ...made.map(({ id, Deal_Name, Stage }) => crmDeal(String(id), customerID, String(Deal_Name), { stage: Stage })),
    ...zoho.of(Deals).all.filter(deal => deal.customerID === customerID),
  ].map(({ customerID: _, ...deal }) => deal);
}
