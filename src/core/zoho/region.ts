import { isID } from "./identifiers";

const REGIONS = ["com", "eu", "in", "com.au", "com.cn", "jp", "ca", "sa", "uk"] as const;

/** Zoho data center, named by the ending of its domain, such as "eu". */
export type ZohoRegion = (typeof REGIONS)[number];

interface LinkedItem {
  readonly id: string;
  readonly kind: "regular" | "composite";
}

interface RecordPage {
  readonly app: "books" | "inventory";
  readonly list: string;
  readonly id: string;
}

export const ZohoRegion = {
  allCases: REGIONS,

  /** URL of the item's page in Zoho Inventory. Null if an ID isn't made of digits. */
  itemURL(region: ZohoRegion, organizationID: string, { id, kind }: LinkedItem): string | null {
    const list = kind === "composite" ? "compositeitems" : "items";
    return ZohoRegion.recordURL(region, organizationID, { app: "inventory", list: `inventory/${list}`, id });
  },

  /** URL of a record's page in one of Zoho's web apps. Null if an ID isn't made of digits. */
  recordURL(region: ZohoRegion, organizationID: string, { app, list, id }: RecordPage): string | null {
    if (!isID(organizationID) || !isID(id)) return null;
    return `https://${app}.${domain(region)}/app/${organizationID}#/${list}/${id}`;
  },
};

function domain(region: ZohoRegion): string {
  return region === "ca" ? "zohocloud.ca" : `zoho.${region}`;
}
