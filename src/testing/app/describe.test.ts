/*
 * Has a quote drafted from typed sentences, with the AI's answers prepared by the test. Each
 * answer is queued before the sentence that asks for it, so the queue has to match the order of
 * the requests. The draft is changed by a second sentence, applied to the quote, and then taken
 * back with one Undo.
 */
import { expect, onTestFinished, test } from "vitest";
import { ServiceAI } from "../service/quote/assistant";
import { startService } from "../service/service";
import { showroom } from "../service/zoho/zoho";
import { startApp } from "./app";
import { person } from "./person";

test("a quote is described, drafted, changed, applied and taken back, by keyboard alone", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = showroom();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, shows, reach, pressButton } = person(app);
  const { toSay } = service.zoho.of(ServiceAI);
  const answer = (lines: object, pricing = {}) => toSay.push({ text: JSON.stringify({ lines, pricing }) });
  const add = (sku: string, quantity: number) => ({ action: "add", sku, quantity, source: "said" });

  await shows("Tessan · Zoho Inventory"); // The catalog has synced.
  await keyboard.press("Control+Shift+D");
  await shows("Quorvel's AI drafts");
  // The prepared answer contains a discount that the sentence below doesn't mention, so the app
  // must drop it and say so.
  answer([add("SB36_WS", 1), add("B30_WS", 2)], { discountPercent: 15 });
  await keyboard.type("a 36 inch sink base and two b30");
  await keyboard.press("Control+Enter");
  await shows("Left out a discount of 15: it wasn't said.");
  // This delivery charge is also in the sentence, so unlike the discount it is kept.
  answer([add("B30_WS", 1)], { delivery: 150 });
  await keyboard.type("one more b30, delivery 150");
  await keyboard.press("Control+Enter");
  await shows("Delivery $150.00");
  await pressButton("Apply 2 changes");
  // The third B30_WS joins the two already drafted, so two lines are added and not three.
  await shows("Added 2 lines. Delivery $150.00.");
  const told = (await panel()).getByRole("dialog").getByRole("status");
  await expect.poll(() => told.innerText()).toMatch(/^Added 2 lines\. Delivery \$150\.00\. Estimated total \$/);
  // Looks only in the dialog, because the quote below has its own Undo button.
  await reach((await panel()).getByRole("dialog").getByRole("button", { name: "Undo" }));
  await keyboard.press("Enter");
  await shows("The quote is as it was before the draft.");
  await keyboard.press("Escape");
  await shows("No items yet");
  // Two sentences must have led to exactly two requests, both asking for a streamed answer;
  // applying and undoing need none.
  expect(service.askedOf("POST /api/tessan/assistant").map(({ body }) => body.stream)).toEqual([true, true]);
});
