const REGIONS = ["com", "eu", "in", "com.au", "com.cn", "jp", "ca", "sa", "uk"] as const;

/** One of Zoho's data centres, by the ending of its domain. */
export type ZohoRegion = (typeof REGIONS)[number];

export const ZohoRegion = { allCases: REGIONS };
