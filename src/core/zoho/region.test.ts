import { expect, test } from "vitest";
import { ZohoRegion } from "./region";

test.each([
  ["com", "700", "1", "regular", "https://inventory.zoho.com/app/700#/inventory/items/1"],
  ["ca", "700", "2", "composite", "https://inventory.zohocloud.ca/app/700#/inventory/compositeitems/2"],
  ["com", "700", "1/../x", "regular", null],
  ["com", "demo", "1", "regular", null],
] as const)("in %s, organization %s's item %s has its page", (region, organizationID, id, kind, address) =>
  expect(ZohoRegion.itemURL(region, organizationID, { id, kind })).toBe(address),
);
