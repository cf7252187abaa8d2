/*
 * Totals a quote with estimateTool, passes its text and lines to the given send function, and
 * reports the outcome with a message for the assistant. The quote text is returned whatever the
 * status, so the person can still paste it when the app didn't take it.
 */
import type { JSONObject } from "../values/json";
import { estimateTool } from "./estimateTool";
import { delivered, type HandOffDelivery, type QuoteHandOffRequest } from "./quoteHandOff";
import type { QuotingCatalog } from "./quotingCatalog";

/**
 * A rejected promise isn't caught by sendTool, so a failure that should reach the assistant as an
 * answer must resolve to a status.
 */
export type SendHandOff = (request: QuoteHandOffRequest) => Promise<HandOffDelivery>;

/** Sends a quote to the running app. Throws if the quote can't be totalled. */
export async function sendTool(given: JSONObject, catalog: QuotingCatalog, send: SendHandOff) {
  // Totalling comes first, so a ToolError for a bad line or charge is thrown before anything is
  // sent.
  const { lines, currency, total, quoteText } = estimateTool(given, catalog);
  const delivery = await send({ quoteText, lines: lines.map(({ sku, quantity }) => ({ sku, quantity })) });
  return {
    delivered: delivered(delivery),
    status: delivery.status,
    message: message(delivery, lines.length),
    lines: lines.length,
    currency,
    total,
    quoteText,
  };
}

function message(delivery: HandOffDelivery, lines: number): string {
  const asking = `Tessan is asking the person to review this quote of ${lines} line${lines === 1 ? "" : "s"}`;
  const unchanged = "Nothing changes on their quote until they choose to review it there.";
  switch (delivery.status) {
    case "shown":
      return `${asking}. ${unchanged}`;
    case "replaced":
      return `${asking}, in place of an earlier one that was still waiting. ${unchanged}`;
    case "throttled":
      return "Tessan took another quote moments ago, so it didn't take this one. Wait a few seconds before sending again, and only if the person asks.";
    case "notRunning":
      return "Quorvel Tessan isn't open on this computer, so the quote wasn't sent. Ask the person to open Tessan and try again, or give them quoteText to paste into Tessan's quote composer with Import.";
    case "refused":
      // The reason goes in unchanged and needs its own full stop: "It is busy." is followed
      // directly by "Give the person".
      return `Tessan didn't take the quote: ${delivery.reason} Give the person quoteText to paste into Tessan's quote composer with Import.`;
  }
}
