/*
 * Reads all campaigns from Zoho CRM, page by page, and returns them sorted, or throws if a page
 * fails, a row is incomplete or the list is too long. Walk-in campaigns are recognized by their
 * normalized name, which decides both their place in the list and which campaign is the default.
 */
import { TessanError } from "../values/errors";
import type { JSONObject } from "../values/json";
import { theOnly } from "../values/lists";
import { splitWhitespace } from "../values/text";
import { fieldID, fieldText } from "../zoho/fields";
import { RECONNECT_CRM } from "../zoho/reconnect";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmRows } from "./crmAnswers";

/**
 * Together with the 200 rows per page in `readPage`, this gives the 1,000 campaigns named in the
 * error message. Change all three together.
 */
const MOST_PAGES = 5;

/** Campaign of Zoho CRM, which tells how a customer came to the company. */
export interface CRMCampaign {
  readonly id: string;
  readonly name: string;
}

export const CRMCampaigns = {
  walkInName: "Walk-in",

  fromJSON(row: JSONObject): CRMCampaign {
    const [id, name] = [fieldID(row.id), fieldText(row.Campaign_Name)];
    // One row without a valid ID or name fails the whole list, rather than being left out
    // unnoticed.
    if (!id || !name) {
      throw TessanError.message("Zoho CRM returned an incomplete campaign list. Refresh campaigns and try again.");
    }
    return { id, name };
  },

  /** Accepts "Walk-in" and "walk in", but not "Walkin". */
  isWalkIn(name: string): boolean {
    return plain(name) === plain(CRMCampaigns.walkInName);
  },

  /** Sorts by name, with walk-in campaigns first. */
  sorted(campaigns: readonly CRMCampaign[]): readonly CRMCampaign[] {
    // Base sensitivity ignores case and accents, so "Éclat" sorts between "Ads" and "spring".
    // Names that count as equal are then ordered by ID, compared as text, which keeps the order
    // independent of the order of the rows.
    const names = new Intl.Collator(undefined, { sensitivity: "base" });
    const place = ({ name }: CRMCampaign) => (CRMCampaigns.isWalkIn(name) ? 0 : 1);
    return campaigns.toSorted(
      (left, right) =>
        place(left) - place(right) || names.compare(left.name, right.name) || (left.id < right.id ? -1 : 1),
    );
  },

  /** Walk-in campaign if there is exactly one. Null if there are none or several. */
  defaultCampaign(campaigns: readonly CRMCampaign[]): CRMCampaign | null {
    return theOnly(campaigns.filter(({ name }) => CRMCampaigns.isWalkIn(name)));
  },
};

export async function crmCampaigns(source: ZohoSource): Promise<readonly CRMCampaign[]> {
  const campaigns = new Map<string, CRMCampaign>();
  for (let page = 1; page <= MOST_PAGES; page += 1) {
    const { rows, hasMore } = await readPage(source, page);
    // Keyed by ID, so a campaign that turns up on two pages is listed once, with its later values.
    for (const campaign of rows.map(CRMCampaigns.fromJSON)) campaigns.set(campaign.id, campaign);
    if (!hasMore) return CRMCampaigns.sorted([...campaigns.values()]);
  }
  // Reached only if the last permitted page reports more rows. No partial list is returned.
  throw TessanError.message(
    "Zoho CRM has more than 1,000 campaigns, more than Tessan lists. Choose None, or remove old campaigns in CRM.",
  );
}

/**
 * Makes spellings comparable: "Walk - In" becomes "walk   in" and then "walk in", as does
 * "Walk-in". "Walkin" has nothing to split at and stays different.
 */
function plain(name: string): string {
  return splitWhitespace(name.toLowerCase().replaceAll("-", " ")).join(" ");
}

function readPage(source: ZohoSource, page: number) {
  return crmRows(source, {
    path: "Campaigns",
    key: "data",
    query: [
      ["fields", "Campaign_Name"],
      ["per_page", "200"],
      ["page", String(page)],
    ],
    denied: `Zoho CRM campaign access was denied. ${RECONNECT_CRM}, and check your permission to read campaigns. You can choose None meanwhile.`,
    next: "refreshing campaigns",
    failed: "Could not load CRM campaigns",
    incomplete: "Incomplete campaign list.",
  });
}
