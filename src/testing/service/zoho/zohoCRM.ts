/*
 * Simulates Zoho CRM from a new lead to a customer in Books. A posted lead is checked and stored,
 * conversion turns it into an account, a contact and perhaps a deal, and the import copies an
 * account with its contacts into Books. The routes share the one `CRM` that `zoho.of(CRM)`
 * creates. Its lists are replaced rather than changed in place, so a list read earlier stays as it
 * was. Checks come before storing, so a refused request leaves the lists alone, though it may use
 * up an ID.
 */
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../../core/values/json";
import { characterCount } from "../../../core/values/text";
import type { ZohoRecords } from "./zoho";
import { crmPage, refused, relayed, success } from "./zohoAnswers";
import { booksContacts, Contacts, zohoContact } from "./zohoCustomers";
import type { ZohoRoutes } from "./zohoRelay";

/**
 * Greatest number of characters per field. A last name of 80 characters passes, and one of 81 is
 * refused.
 */
const LEAD_LENGTHS = { First_Name: 40, Last_Name: 80, Company: 100, Email: 100, Phone: 50 };
const DEAL_LENGTHS = { Deal_Name: 120, Stage: 120 };

export interface DealLayout {
  readonly row: JSONObject;
  readonly pipelines: readonly JSONObject[];
}

/** Simulated CRM, without leads or customers at first. Converted leads stay in the list, marked as converted. */
export class CRM {
  leads: readonly JSONObject[] = [];
  accounts: readonly JSONObject[] = [];
  contacts: readonly JSONObject[] = [];
  deals: readonly JSONObject[] = [];
  layouts: readonly DealLayout[] = [
    dealLayout("7101", "Standard", ["Showroom sales", "Kitchen remodels"]),
    dealLayout("7102", "Trade", ["Builders & dealers"]),
    dealLayout("7103", "Dayton Outlet", ["Outlet sales"], { status: "inactive" }),
  ];
  campaigns: readonly JSONObject[] = [
    zohoCampaign("7201", "Columbus Home Show"),
    zohoCampaign("7202", "Google Ads"),
    zohoCampaign("7203", "Referral"),
    zohoCampaign("7204", "Walk-in"),
  ];
  private lastID = 7_300_000;

  /** Unique among all records, so that tests notice a mix-up of two kinds. */
  nextID(): string {
    // Counts up first, so the first ID is "7300001". IDs are strings because lookups compare them
    // strictly with IDs from paths and queries. Imported customers and their contact persons draw
    // on the same counter.
    this.lastID += 1;
    return String(this.lastID);
  }
}

export const crmRoutes: ZohoRoutes = {
  "crm GET settings/layouts": ({ zoho }) => relayed(200, { layouts: zoho.of(CRM).layouts.map(({ row }) => row) }),
  "crm GET settings/pipeline": ({ zoho, query }) => {
    const layout = zoho.of(CRM).layouts.find(({ row }) => row.id === query.layout_id);
    return layout ? relayed(200, { pipeline: layout.pipelines }) : invalid("layout_id");
  },
  "crm GET Campaigns": ({ zoho, query }) => crmPage(zoho.of(CRM).campaigns, query),
  "crm GET Leads": ({ zoho, query }) => {
    const { leads } = zoho.of(CRM);
    // Converted leads are left out unless the query asks for "both".
    const listed = query.converted === "both" ? leads : leads.filter(({ $converted }) => !$converted);
    // New leads are appended, so reversing puts the newest first. This happens before paging, so
    // page 1 starts with the newest lead, and `toReversed` leaves the stored order alone.
    return crmPage(query.sort_order === "desc" ? listed.toReversed() : listed, query);
  },
  "crm GET Leads/:id": ({ zoho, ids }) => crmRecord(zoho.of(CRM).leads, ids.id),
  "crm GET Accounts/search": ({ zoho, query }) => {
    // The greedy group runs to the last bracket, so names may contain brackets themselves.
    const [, name] = /^\(Account_Name:equals:(.+)\)$/.exec(query.criteria ?? "") ?? [];
    // Removes the escaping: `Miller \(Ohio\)` becomes `Miller (Ohio)`.
    const wanted = name?.replace(/\\(.)/g, "$1");
    return crmPage(
      zoho.of(CRM).accounts.filter(({ Account_Name }) => isSame(Account_Name, wanted)),
      query,
    );
  },
  "crm GET Contacts/search": ({ zoho, query }) =>
    crmPage(
      zoho.of(CRM).contacts.filter(({ Email }) => isSame(Email, query.email)),
      query,
    ),
  "crm GET Accounts/:id": ({ zoho, ids }) => crmRecord(zoho.of(CRM).accounts, ids.id),
  "crm GET Deals/:id": ({ zoho, ids }) => crmRecord(zoho.of(CRM).deals, ids.id),
  "crm POST Leads": ({ zoho, body }) => {
    const crm = zoho.of(CRM);
    // The order of the spread matters: sent fields can replace the generated ID, but not
    // `$converted` or `Created_Time`. Only the first record in `data` is used. Without one, the
    // lead lacks a last name and is refused below.
    const lead = { id: crm.nextID(), ...objectArray(body.data)?.[0], $converted: false, Created_Time: now() };
    const problem = leadProblem(lead);
    if (problem) return problem;
    crm.leads = [...crm.leads, lead];
    return written({ id: lead.id }, 201);
  },
  "crm GET Accounts/:id/Deals": ({ zoho, ids, query }) => {
    // A deal refers to its account by an object with ID and name. Only the ID counts here, so
    // deals stay with an account that is renamed.
    const deals = zoho.of(CRM).deals.filter(({ Account_Name }) => idOf(Account_Name) === ids.id);
    return crmPage(deals.toReversed(), query);
  },
  "crm POST Deals": ({ zoho, body }) => {
    const crm = zoho.of(CRM);
    const deal = { id: crm.nextID(), ...objectArray(body.data)?.[0], Created_Time: now() };
    const problem = dealProblem(crm, deal);
    if (problem) return problem;
    crm.deals = [...crm.deals, deal];
    return written({ id: deal.id }, 201);
  },
  "crm GET Leads/:id/__conversion_options": ({ zoho, ids }) => {
    const crm = zoho.of(CRM);
    // A converted lead is treated like an unknown one here, whereas the conversion itself reports
    // the two cases differently.
    const lead = crm.leads.find(({ id, $converted }) => id === ids.id && !$converted);
    return lead ? relayed(200, { __conversion_options: { ...matches(crm, lead), Deals: null } }) : invalid("id");
  },
  "crm POST Leads/:id/actions/convert": ({ zoho, ids, body }) => {
    const crm = zoho.of(CRM);
    const lead = crm.leads.find(({ id }) => id === ids.id);
    if (!lead) return invalid("id");
    if (lead.$converted) return notWritten("ID_ALREADY_CONVERTED", "id", "id already converted");
    const { Accounts, Contacts, Deals } = objectArray(body.data)?.[0] ?? {};
    const deal = objectValue(Deals);
    // References with a known ID select existing records. A missing or unknown one gives
    // undefined, and `convert` then creates a new record.
    const known = { account: withIDOf(crm.accounts, Accounts), contact: withIDOf(crm.contacts, Contacts) };
    // `convert` runs only if the deal has no problem. After a refusal the lead is still
    // unconverted, so the request can be repeated with a corrected deal.
    return (deal && dealProblem(crm, deal)) ?? written(convert(crm, lead, deal, known));
  },
  "books POST crm/account/:id/import": ({ zoho, ids }) => {
    const account = zoho.of(CRM).accounts.find(({ id }) => id === ids.id);
    if (!account) return refused("The CRM account does not exist.");
    // A name is taken if a customer with another CRM account, or with none, already has it. The
    // account's own customer doesn't count, so a second import gets through. Unlike the CRM's
    // searches, this comparison is case-sensitive.
    const isTaken = booksContacts(zoho).some(
      ({ contact_name, zcrm_account_id }) => contact_name === account.Account_Name && zcrm_account_id !== account.id,
    );
    if (isTaken)
      return refused(`The customer "${account.Account_Name}" already exists. Please specify a different name.`);
    return success({ data: { contact_id: importAccount(zoho, account) } }, 201);
  },
};

export function zohoCampaign(id: string, name: string): JSONObject {
  return { id, Campaign_Name: name };
}

/** IDs of the pipelines begin with the layout's ID. */
export function dealLayout(
  id: string,
  name: string,
  pipelines: readonly string[],
  changes: JSONObject = {},
): DealLayout {
  // The second pipeline of layout "7101" gets the ID "71012". Deals name their pipeline by
  // `actual_value`, not by this ID.
  return {
    row: { id, name, visible: true, status: "active", ...changes },
    pipelines: pipelines.map((title, place) => ({
      id: `${id}${place + 1}`,
      display_value: title,
      actual_value: title,
    })),
  };
}

/**
 * Finds existing records that a lead could be joined to. The company is also compared with
 * contacts' full names, because `convert` stores the company there.
 */
function matches({ accounts, contacts }: CRM, { Company, Email }: JSONObject): JSONObject {
  return {
    Accounts: accounts.filter(account => isSame(account.Account_Name, Company)),
    Contacts: contacts.filter(contact => isSame(contact.Full_Name, Company) || isSame(contact.Email, Email)),
  };
}

function isSame(one: unknown, other: unknown): boolean {
  // Without the check for undefined, two records that both lack an email would match, as both
  // values would become the text "undefined".
  return one !== undefined && String(one).toLowerCase() === String(other).toLowerCase();
}

/** Converts a lead as the CRM does, with a deal unless `sent` is null. Returns the records in the CRM's format. */
export function convert(
  crm: CRM,
  lead: JSONObject,
  sent: JSONObject | null,
  known: { readonly account?: JSONObject | undefined; readonly contact?: JSONObject | undefined } = {},
): JSONObject {
  const { First_Name, Last_Name, Company, Email, Phone } = lead;
  // A known account is kept as it is, so the lead's company and phone don't overwrite its fields.
  // The same goes for a known contact, whose link to an account stays unchanged.
  const account = known.account ?? { id: crm.nextID(), Account_Name: Company, Phone };
  const ofAccount = { Account_Name: { id: account.id, name: account.Account_Name } };
  const person = { First_Name, Last_Name, Full_Name: Company, Email, Phone, ...ofAccount };
  const contact = known.contact ?? { id: crm.nextID(), ...person };
  // The account comes after the sent fields, so the deal belongs to the account of this
  // conversion, whatever `sent` says.
  const deal: JSONObject | null = sent && { id: crm.nextID(), ...sent, ...ofAccount, Created_Time: now() };
  const $converted_detail = { account: account.id, contact: contact.id, deal: deal?.id };
  // Finds the lead by identity, so callers have to pass the very object from `crm.leads`. A copy
  // would create the other records but leave the lead unconverted.
  crm.leads = crm.leads.map(each => (each === lead ? { ...lead, $converted: true, $converted_detail } : each));
  // Known records are in the lists already, and adding them again would create duplicates.
  if (!known.account) crm.accounts = [...crm.accounts, account];
  if (!known.contact) crm.contacts = [...crm.contacts, contact];
  if (deal) crm.deals = [...crm.deals, deal];
  return {
    Accounts: { id: account.id, name: account.Account_Name },
    Contacts: { id: contact.id, name: contact.Full_Name },
    Deals: deal && { id: deal.id, name: deal.Deal_Name },
  };
}

function crmRecord(records: readonly JSONObject[], wanted: string | undefined): JSONObject {
  const record = records.find(({ id }) => id === wanted);
  // An unknown ID gives status 204 without a body, not a 404 as in Books and Inventory.
  return record ? relayed(200, { data: [record] }) : relayed(204, null);
}

function withIDOf(records: readonly JSONObject[], reference: unknown): JSONObject | undefined {
  return records.find(({ id }) => id === idOf(reference));
}

function now(): string {
  return new Date().toISOString();
}

/** Creates a new customer each time, so that tests notice a repeated import. */
function importAccount(zoho: ZohoRecords, account: JSONObject): string {
  const crm = zoho.of(CRM);
  const [id, name] = [crm.nextID(), String(account.Account_Name)];
  // The first linked contact in stored order becomes the primary one. An account without contacts
  // gives a customer without contact persons.
  const people = crm.contacts.filter(({ Account_Name }) => idOf(Account_Name) === account.id);
  zoho.of(Contacts).add(
    zohoContact(id, name, {
      zcrm_account_id: account.id,
      contact_persons: people.map(({ First_Name, Last_Name, Email, Phone }, place) => ({
        contact_person_id: crm.nextID(),
        first_name: First_Name,
        last_name: Last_Name,
        email: Email ?? "",
        phone: Phone ?? "",
        is_primary_contact: place === 0,
      })),
    }),
  );
  return id;
}

function leadProblem(lead: JSONObject): JSONObject | null {
  // An email may be absent, but an empty one is refused, as is one without a dot after the @.
  const hasEmail = lead.Email === undefined || /^\S+@\S+\.\S+$/.test(String(lead.Email));
  return textProblem(lead, ["Last_Name", "Company"], LEAD_LENGTHS) ?? (hasEmail ? null : invalid("Email"));
}

function dealProblem({ layouts, campaigns }: CRM, deal: JSONObject): JSONObject | null {
  // A deal without a layout is checked against the first one, so by default its pipeline has to be
  // one of "Standard".
  const { Layout = layouts[0]?.row, Pipeline, Campaign_Source, Closing_Date } = deal;
  const [amount, layoutID, campaignID] = [JSONValue.number(deal.Amount), idOf(Layout), idOf(Campaign_Source)];
  const layout = layouts.find(({ row }) => row.id === layoutID);
  // The order of the keys decides which field is reported if several are wrong. A pipeline has to
  // belong to the deal's own layout: "Showroom sales" is refused with layout "7102".
  const problems = {
    Amount: !amount || amount.isNegative(),
    Closing_Date: !/^\d{4}-\d{2}-\d{2}$/.test(String(Closing_Date)),
    Layout: !layout,
    Pipeline: Pipeline !== undefined && !layout?.pipelines.some(({ actual_value }) => actual_value === Pipeline),
    Campaign_Source: Campaign_Source !== undefined && !campaigns.some(({ id }) => id === campaignID),
  };
  const wrong = Object.entries(problems).find(([, isWrong]) => isWrong);
  // Missing or overlong texts are reported before the problems above.
  return textProblem(deal, ["Deal_Name", "Stage"], DEAL_LENGTHS) ?? (wrong ? invalid(wrong[0]) : null);
}

function idOf(record: unknown): unknown {
  return objectValue(record)?.id;
}

function textProblem(
  row: JSONObject,
  required: readonly string[],
  lengths: { readonly [field: string]: number },
): JSONObject | null {
  // An empty string counts as missing too.
  const missing = required.find(field => !row[field]);
  if (missing) return notWritten("MANDATORY_NOT_FOUND", missing, "required field not found");
  // An absent optional field counts as empty text, so it passes.
  const long = Object.entries(lengths).find(([field, longest]) => characterCount(String(row[field] ?? "")) > longest);
  return long ? invalid(long[0]) : null;
}

function written(details: JSONObject, status = 200): JSONObject {
  return relayed(status, { data: [{ code: "SUCCESS", details, message: "record added", status: "success" }] });
}

function invalid(field: string): JSONObject {
  return notWritten("INVALID_DATA", field, "invalid data");
}

function notWritten(code: string, field: string, message: string): JSONObject {
  // `api_name` tells the app which field was refused. The error is an entry in `data`, where a
  // success would have its details.
  return relayed(400, { data: [{ code, details: { api_name: field }, message, status: "error" }] });
}
