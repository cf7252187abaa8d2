import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { joinPresent, trim } from "../../values/text";
import { fieldID, fieldText } from "../../zoho/fields";

const LONGEST_ADDRESS = 2000;
const WEB_ADDRESS = /^https?:\/\/[^\s/?#\\@]+([/?#]\S*)?$/i;
/** Matches the address of a Zoho CRM page in any of Zoho's regions. */
const CRM_PAGE = /^https:\/\/crm\.(zoho\.(com|eu|in|com\.au|com\.cn|jp|sa|uk)|zohocloud\.ca)([/?#]|$)/i;

/** A deal in Zoho CRM. */
export interface QuoteDealEntry {
  readonly id: string;
  readonly name: string;
  readonly stage: string;
  /** Deal number given by the company, such as "D-1042". */
  readonly dealIDNumber: string | null;
  readonly crmURL: string | null;
  readonly driveFolderURL: string | null;
}

/** The CRM deal of a quote, and the deals that the user can choose instead. */
export interface QuoteDealState {
  readonly quoteID: string;
  readonly quoteNumber: string;
  readonly customerName: string;
  readonly status: string;
  /** Null if the quote has no deal. */
  readonly dealID: string | null;
  /** Null if the quote has no deal, or if the service can't read the deal. */
  readonly deal: QuoteDealEntry | null;
  /** Deals of the quote's customer. */
  readonly deals: readonly QuoteDealEntry[];
  readonly crmConnected: boolean;
  /** Message from the service about Zoho CRM, or empty. */
  readonly crmMessage: string;
}

/** Number and name of a deal, such as "D-1042 · Smith kitchen". */
export function quoteDealTitle({ dealIDNumber, name }: QuoteDealEntry): string {
  return joinPresent([dealIDNumber ?? "", name], " · ");
}

/**
 * Reads a quote's CRM deal, and the deals that the user can choose instead, from a response. Null if the response is
 * invalid.
 */
export function quoteDealState(json: JSONObject): QuoteDealState | null {
  const quote = objectValue(json.quote);
  const [quoteID, dealID] = [fieldID(quote?.id), fieldID(quote?.dealId)];
  const linked = quoteCRMDeal(json.deal);
  if (!quote || !quoteID || (linked && linked.id !== dealID)) return null;
  const crm = objectValue(json.crm);
  return {
    quoteID,
    quoteNumber: fieldText(quote.number),
    customerName: fieldText(quote.customerName),
    status: fieldText(quote.status),
    dealID,
    deal: isIDAlone(json.deal) ? null : linked,
    deals: Array.isArray(json.deals) ? json.deals.map(quoteCRMDeal).filter(deal => deal !== null) : [],
    crmConnected: crm?.connected === true,
    crmMessage: fieldText(crm?.message),
  };
}

/** Reads a CRM deal from a response. Null if the value has no deal ID. */
export function quoteCRMDeal(value: unknown): QuoteDealEntry | null {
  const json = objectValue(value);
  const id = fieldID(json?.id);
  if (!json || !id) return null;
  const crmPage = webURL(json.crmUrl);
  return {
    id,
    name: fieldText(json.name) || (isIDAlone(json) ? `Deal ${id}` : "Untitled deal"),
    stage: fieldText(json.stage),
    dealIDNumber: fieldText(json.dealIdNumber) || null,
    crmURL: crmPage && CRM_PAGE.test(crmPage) ? crmPage : null,
    driveFolderURL: webURL(json.driveFolderUrl)?.replace(/^http:/i, "https:") ?? null,
  };
}

function webURL(value: unknown): string | null {
  const address = JSONValue.string(value) ?? "";
  return address.length <= LONGEST_ADDRESS && WEB_ADDRESS.test(trim(address)) ? trim(address) : null;
}

/** True if the service returned nothing but the deal's ID. */
function isIDAlone(deal: unknown): boolean {
  return Object.keys(objectValue(deal) ?? {}).length === 1;
}
