/*
 * Gives sendTool a fake send function for each delivery status, then checks the request it
 * received and the result built from its answer.
 */
import { expect, test } from "vitest";
import { cabinets } from "../../testing/records/cabinets";
import { quotingCatalog } from "../../testing/records/quotingCatalog";
import { dec } from "../values/decimal";
import type { HandOffDelivery, QuoteHandOffRequest } from "./quoteHandOff";
import { sendTool } from "./sendTool";

/**
 * The SKU is in lower case with a space, so it matches by its normalized form. The request must
 * carry the catalog's spelling, B36_WS.
 */
const given = { lines: [{ sku: "b36 ws", quantity: 2 }] };

test.each<{ delivery: HandOffDelivery; delivered: boolean; said: string }>([
  { delivery: { status: "shown" }, delivered: true, said: "review this quote of 1 line. Nothing changes" },
  { delivery: { status: "replaced" }, delivered: true, said: "in place of an earlier one that was still waiting" },
  { delivery: { status: "throttled" }, delivered: false, said: "Wait a few seconds" },
  { delivery: { status: "notRunning" }, delivered: false, said: "isn't open on this computer" },
  {
    delivery: { status: "refused", reason: "It is busy." },
    delivered: false,
    said: "take the quote: It is busy. Give",
  },
])("the assistant hears that a quote was $delivery.status", async ({ delivery, delivered, said }) => {
  const sent: QuoteHandOffRequest[] = [];
  const result = await sendTool(given, quotingCatalog(cabinets("B36_WS")), async request => {
    sent.push(request);
    return delivery;
  });
  // Exactly one request is expected, with the same quoteText that the assistant gets back.
  expect(sent).toEqual([{ quoteText: result.quoteText, lines: [{ sku: "B36_WS", quantity: dec("2") }] }]);
  // Two cabinets at 189.00 make 378.00. The total is present even when the quote wasn't delivered.
  expect(result).toMatchObject({ delivered, status: delivery.status, lines: 1, currency: "USD", total: "378.00" });
  expect(result.message).toContain(said);
});
