import { expect, test } from "vitest";
import { quoteCRMDeal, quoteDealState } from "./quoteDeal";
import { QuoteDeals } from "./quoteDeals";

const QUOTE = { id: "501", dealId: "81", status: "sent" };
const PAGE = "https://crm.zoho.eu/crm/org1/tab/Potentials/81";

test.each([
  [{ deal: { id: "82", name: "Bath" } }, null],
  [{ quote: { ...QUOTE, id: "EST-1" } }, null],
  [{ deal: { id: "81" } }, { dealID: "81", deal: null }],
  [
    { deal: null, deals: [{ id: "81" }, { id: "D-1" }, 7] },
    { dealID: "81", deals: [{ name: "Deal 81" }] },
  ],
  [
    { deals: {}, crm: { connected: "true" } },
    { deals: [], crmConnected: false },
  ],
])("an answer with %j reads as %j", (changes, read) => {
  const state = quoteDealState({ quote: QUOTE, ...changes });
  if (read) expect(state).toMatchObject(read);
  else expect(state).toBeNull();
});

test.each([
  { crmUrl: PAGE, driveFolderUrl: "http://drive.example/81", crmURL: PAGE, driveFolderURL: "https://drive.example/81" },
  { crmUrl: PAGE.replace("https", "http"), driveFolderUrl: "javascript:alert(1)" },
  { crmUrl: PAGE.replace(".eu", ".eu:8443"), driveFolderUrl: "https://" },
  { crmUrl: PAGE.replace(".eu", ".eu@pages.example"), driveFolderUrl: `https://drive.example/${"x".repeat(2000)}` },
  { crmUrl: PAGE.replace(".eu", ".eu.pages.example"), driveFolderUrl: "https://drive.example/a b" },
])("only a deal's own pages are opened: $crmUrl", ({ crmURL = null, driveFolderURL = null, ...links }) =>
  expect(quoteCRMDeal({ id: "81", stage: "Won", ...links })).toMatchObject({
    ...{ name: "Untitled deal", crmURL, driveFolderURL },
  }),
);

test.each([
  ["sent", true, true],
  ["invoiced", true, false],
  ["declined", true, false],
  ["sent", false, false],
])("the deal of a quote that is %s can change with the CRM there (%s): %s", (status, crmConnected, can) =>
  expect(QuoteDeals.changeable({ ...QuoteDeals.demo("501", "QT-501", "Ann"), status, crmConnected })).toBe(can),
);
