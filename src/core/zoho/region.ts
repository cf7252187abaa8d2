import { isID } from "./identifiers";

const REGIONS = ["com", "eu", "in", "com.au", "com.cn", "jp", "ca", "sa", "uk"] as const;

/** One of Zoho's data centres, by the ending of its domain. */
export type ZohoRegion = (typeof REGIONS)[number];

interface LinkedItem {
  readonly id: string;
  readonly kind: "regular" | "composite";
}

export const ZohoRegion = {
  allCases: REGIONS,

  /** The item's page in Zoho Inventory. Null unless both IDs are digits. */
  itemURL(region: ZohoRegion, organizationID: string, { id, kind }: LinkedItem): string | null {
    if (!isID(organizationID) || !isID(id)) return null;
    const list = kind === "composite" ? "compositeitems" : "items";
    return `https://inventory.${domain(region)}/app/${organizationID}#/inventory/${list}/${id}`;
  },
};

function domain(region: ZohoRegion): string {
  return region === "ca" ? "zohocloud.ca" : `zoho.${region}`;
}
