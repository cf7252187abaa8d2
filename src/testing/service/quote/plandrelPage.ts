import type { Browser } from "playwright-core";
import { onTestFinished } from "vitest";
import { MAKER } from "../../../core/maker";
import type { PlandrelLinkItem } from "../../../core/quote/plandrel/plandrelLink";

interface LinkPayload {
  readonly booksOrganizationId?: string;
  readonly booksQuote?: { readonly id: string; readonly number: string };
  readonly customerId?: string;
  readonly items: readonly PlandrelLinkItem[];
}

/** Data that a link of the app passes to the Plandrel's page. */
export function linkPayload(address: string): LinkPayload {
  return JSON.parse(decodeURIComponent(new URL(address).hash.replace("#tessan-quote=", "")));
}

/** Link that the Plandrel opens for "Finish in Tessan", with these quantities by SKU. */
export function finishInTessan(quantities: Readonly<Record<string, number>>, others: object = {}): string {
  const design = { id: "k7Qe2", name: "Smith kitchen", cloud: true };
  const items = Object.entries(quantities).map(([sku, quantity]) => ({ sku, quantity }));
  const body = { version: 1, design, booksOrganizationId: MAKER.organizationID, items, ...others };
  return `com.quorvel.tessan://quote/open#tessan-design=${encodeURIComponent(JSON.stringify(body))}`;
}

/**
 * Shows an empty page instead of the Plandrel in all tabs, until the test ends. Playwright's own routes don't see
 * redirects.
 */
export async function standInForPlandrel(browser: Browser | null): Promise<void> {
  if (!browser) throw new Error("There is no browser.");
  const session = await browser.newBrowserCDPSession();
  onTestFinished(() => session.detach());
  session.on("Fetch.requestPaused", ({ requestId }) => {
    const responseHeaders = [{ name: "Content-Type", value: "text/html" }];
    const page = { requestId, responseCode: 200, responseHeaders, body: btoa("<title>Plandrel</title>") };
    session.send("Fetch.fulfillRequest", page).catch(() => {}); // The tab may be closed already.
  });
  await session.send("Fetch.enable", { patterns: [{ urlPattern: `${MAKER.service}/*` }] });
}
