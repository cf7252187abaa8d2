import { isID } from "./identifiers";

const REGIONS = ["com", "eu", "in", "com.au", "com.cn", "jp", "ca", "sa", "uk"] as const;

/** One of Zoho's data centres, by the ending of its domain. */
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

  /** The item's page in Zoho Inventory. Null unless both IDs are digits. */
  itemURL(region: ZohoRegion, organizationID: string, { id, kind }: LinkedItem): string | null {
    const list = kind === "composite" ? "compositeitems" : "items";
    return ZohoRegion.recordURL(region, organizationID, { app: "inventory", list: `inventory/${list}`, id });
  },

  /** A record's page in one of Zoho's web apps. Null unless both IDs are digits. */
  recordURL(region: ZohoRegion, organizationID: string, { app, list, id }: RecordPage): string | null {
    if (!isID(organizationID) || !isID(id)) return null;
    return `https://${app}.${domain(region)}/app/${organizationID}#/${list}/${id}`;
  },
};

function domain(region: ZohoRegion): string {
  return region === "ca" ? "zohocloud.ca" : `zoho.${region}`;
}
