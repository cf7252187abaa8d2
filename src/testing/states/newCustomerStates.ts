import type { NewCustomerText } from "../../core/newCustomers/newCustomerForm";
import type { PanelState } from "../../core/panel/panelView";
import { nextTurn } from "../computer/timers";
import type { Quoting } from "../people/quoting";
import { ZOHO, ZOHO_WRITE, zohoSays } from "../service/zoho/zoho";
import { CRM, dealLayout, zohoCampaign } from "../service/zoho/zohoCRM";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { CREATE_ESTIMATE } from "../service/zoho/zohoEstimates";
import { quoting, shown } from "./quoteStates";

type Texts = { readonly [Field in NewCustomerText]?: string };

const MARIA: Texts = {
  firstName: "Maria",
  lastName: "Gonzalez",
  email: "maria.gonzalez@example.com",
  phone: "(614) 555-0142",
  dealName: "Gonzalez kitchen",
};

const LONG_NAMES: Texts = {
  firstName: "Maximiliana Bartholomea",
  lastName: "Abernathy-Featherstonehaugh",
  email: "maximiliana.abernathy-featherstonehaugh@kitchens.example.com",
  phone: "+1 (614) 555-0142 ext. 20417",
  dealName: "Abernathy-Featherstonehaugh lake house, both kitchens and the mudroom",
  amount: "99999999.99",
};

const LONG_CAMPAIGN = zohoCampaign("7205", "Columbus Home & Garden Show, spring 2027");

/** Last ID in the CRM, as long as real IDs. The next ones are for the lead, the account, the contact and the deal. */
const LAST_ID = 5_725_767_000_000_498_012n;
const [LEAD_ID, ACCOUNT_ID] = [LAST_ID + 1n, LAST_ID + 2n];

const MAKE_LEAD = `${ZOHO_WRITE}?path=Leads`;
const CONVERT_LEAD = `${ZOHO_WRITE}?path=Leads/${LEAD_ID}/actions/convert`;
const IMPORT_ACCOUNT = `${ZOHO_WRITE}?path=crm/account/${ACCOUNT_ID}/import`;

/** Quote with three lines for a customer who isn't in Zoho yet. */
export async function newcomer(texts: Texts = {}): Promise<Quoting> {
  const at = await quoting(["B30_WS", "W3030_WS", "SB36_WS"]);
  const crm = at.service.zoho.of(CRM);
  let lastID = LAST_ID;
  crm.nextID = () => {
    lastID += 1n;
    return String(lastID);
  };
  crm.campaigns = [...crm.campaigns, LONG_CAMPAIGN];
  at.send.startNewCustomerQuote();
  await at.quote.newCustomer.dealChoices.atRest();
  at.send.updateNewCustomer(texts);
  return at;
}

/** Panel while Zoho is carrying out this write request. */
async function during(write: string): Promise<PanelState> {
  const at = await newcomer(MARIA);
  at.service.hold(write);
  at.send.createOrOpenQuoteDraft();
  while (at.service.askedOf(write).length === 0) await nextTurn();
  return shown(at);
}

/** Panel after the response to a write request was lost. */
async function without(answerTo: string, texts: Texts): Promise<PanelState> {
  const at = await newcomer(texts);
  at.service.next(answerTo, { answer: "dropped" });
  at.send.createOrOpenQuoteDraft();
  await at.atRest();
  return shown(at);
}

/** Every state of the form for a new customer, for tests of the page. */
export const NEW_CUSTOMERS = {
  empty: async () => shown(await newcomer()),
  filled: async () => shown(await newcomer(MARIA)),
  async longNames() {
    const at = await newcomer(LONG_NAMES);
    at.send.selectCampaign(String(LONG_CAMPAIGN.id));
    return shown(at);
  },
  /** The quote's picture had another name, which its section offers. */
  async walkIn() {
    const at = await newcomer();
    at.send.setSheet("prospectName", `${LONG_NAMES.firstName} ${LONG_NAMES.lastName}`);
    at.send.setSheet("phone", "(614) 555-0199");
    at.send.differentNewCustomer();
    at.send.updateNewCustomer(MARIA);
    return shown(at);
  },
  async syncing() {
    const at = await newcomer(MARIA);
    at.service.hold(`${ZOHO}?path=settings/layouts`);
    at.send.refreshPipelines();
    return shown(at);
  },
  /** The CRM no longer has the pipeline, and the campaigns can't be loaded. */
  async choicesGone() {
    const at = await newcomer(MARIA);
    at.service.zoho.of(CRM).layouts = [dealLayout("7104", "Standard", ["Retail", "Contractors"])];
    at.service.next(`${ZOHO}?path=Campaigns`, { answer: zohoSays(503, {}) });
    at.send.refreshPipelines();
    await at.quote.newCustomer.dealChoices.atRest();
    return shown(at);
  },
  creating: () => during(MAKE_LEAD),
  importing: () => during(IMPORT_ACCOUNT),
  async refused() {
    const at = await newcomer(MARIA);
    at.service.next(CONVERT_LEAD, { answer: zohoSays(400, { message: "The deal can't be made." }) });
    at.send.createOrOpenQuoteDraft();
    await at.atRest();
    return shown(at);
  },
  /** The CRM already has an account with this name. */
  async known() {
    const at = await newcomer(LONG_NAMES);
    const name = `${LONG_NAMES.firstName} ${LONG_NAMES.lastName}`;
    at.service.zoho.of(CRM).accounts = [{ id: "7401", Account_Name: name }];
    at.send.createOrOpenQuoteDraft();
    await at.atRest();
    return shown(at);
  },
  /** Books already has a customer with this name, and refuses a second one. */
  async namesake() {
    const at = await newcomer(MARIA);
    at.service.zoho.of(Contacts).add(zohoContact("7402", "Maria Gonzalez"));
    at.send.createOrOpenQuoteDraft();
    await at.atRest();
    return shown(at);
  },
  unconfirmed: () => without(MAKE_LEAD, MARIA),
  quoteUnconfirmed: () => without(CREATE_ESTIMATE, LONG_NAMES),
  /** The quote was created, and the user returns to the composer. */
  async created() {
    const at = await newcomer(MARIA);
    at.send.createOrOpenQuoteDraft();
    await at.atRest();
    at.app.quoteActions.showQuoteComposer();
    return shown(at);
  },
} satisfies Record<string, () => Promise<PanelState>>;
