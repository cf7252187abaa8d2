/*
 * Runs `crmCampaigns` against an in-memory Zoho to check the order of the list, its limit and its
 * error messages. `serviceWith` stores the campaigns to be read page by page, while the last test
 * puts one prepared answer in front of an empty store, so that the message depends on that answer
 * alone.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM, zohoCampaign } from "../../testing/service/zoho/zohoCRM";
import { zohoAt } from "../../testing/service/zohoSource";
import type { JSONObject } from "../values/json";
import { RECONNECT_CRM } from "../zoho/reconnect";
import { CRMCampaigns, crmCampaigns } from "./crmCampaigns";

function serviceWith(campaigns: readonly JSONObject[]): MemoryService {
  const zoho = new ZohoRecords();
  zoho.of(CRM).campaigns = campaigns;
  return new MemoryService(zoho);
}

test.each<{ names: readonly string[]; listed: readonly string[]; chosen: string | null }>([
  { names: [], listed: [], chosen: null },
  {
    names: ["spring", "Éclat", "Walk - In", "Ads"],
    listed: ["Walk - In", "Ads", "Éclat", "spring"],
    chosen: "Walk - In",
  },
  { names: ["Spring", "walk in", "WALK-IN"], listed: ["walk in", "WALK-IN", "Spring"], chosen: null },
  { names: ["Walkin", "Walk-ins"], listed: ["Walk-ins", "Walkin"], chosen: null },
])("of the campaigns $names, $chosen is the one to begin with", async ({ names, listed, chosen }) => {
  // Each name is stored with a space in front, so the expected names also show that it is trimmed.
  // The index serves as ID, which keeps all campaigns distinct.
  const campaigns = await crmCampaigns(zohoAt(serviceWith(names.map((name, id) => zohoCampaign(`${id}`, ` ${name}`)))));
  expect(campaigns.map(({ name }) => name)).toEqual(listed);
  expect(CRMCampaigns.defaultCampaign(campaigns)?.name ?? null).toBe(chosen);
});

// Five pages of 200 rows hold exactly 1,000 campaigns, so the fifth page reports no more and the
// list is returned. With one campaign more, the fifth page still has a successor and the whole
// list is refused without a sixth request.
test("a thousand campaigns are listed, and more are refused after the fifth page", async () => {
  const thousand = Array.from({ length: 1_000 }, (_, id) => zohoCampaign(`${id}`, `Fair ${id}`));
  expect(await crmCampaigns(zohoAt(serviceWith(thousand)))).toHaveLength(1_000);
  const service = serviceWith([...thousand, zohoCampaign("1000", "Ads")]);
  await expect(crmCampaigns(zohoAt(service))).rejects.toThrow("more than 1,000 campaigns");
  expect(service.asked).toHaveLength(5);
});

// The two answers with status 200 fail at different steps: without `data` there are no rows to
// read, while a blank name gets as far as `fromJSON`, which refuses the row.
test.each<{ status: number; body: JSONObject; said: string }>([
  { status: 401, body: {}, said: `access was denied. ${RECONNECT_CRM}, and check your permission to read campaigns.` },
  { status: 429, body: {}, said: "Zoho CRM is limiting requests. Wait a minute before refreshing campaigns." },
  { status: 400, body: { message: "No." }, said: "Could not load CRM campaigns: No. (HTTP 400)." },
  { status: 200, body: {}, said: "Could not load CRM campaigns: Incomplete campaign list. (HTTP 200)." },
  { status: 200, body: { data: [zohoCampaign("7", " ")] }, said: "Zoho CRM returned an incomplete campaign list." },
])("the CRM's $status with $body: $said", async ({ status, body, said }) => {
  const service = serviceWith([]);
  service.next(ZOHO, { answer: zohoSays(status, body) });
  await expect(crmCampaigns(zohoAt(service))).rejects.toThrow(said);
});
