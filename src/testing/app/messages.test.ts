/*
 * Sends an invoice by email and a quote by text from the keyboard, then looks at what the
 * simulated service received. Both records are found by the same number, 501, so the mode chosen
 * first decides which one is opened. The comparison with whole arrays also shows that nothing was
 * sent twice.
 */
import { expect, onTestFinished, test } from "vitest";
import { annsDocuments } from "../people/messaging";
import { Messages } from "../service/records/messages";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

test("an invoice is e-mailed and a quote texted to its customer, once each and by keyboard alone", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = annsDocuments();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, goTo, shows, reach } = person(app);

  // Opens the message sheet by its button and sends. Ctrl+Enter has to wait until the send button
  // is no longer marked as disabled, since the sheet can have the focus before it is ready.
  const write = async (number: string, title: string, field: string) => {
    await keyboard.type(number);
    await shows("Details checked");
    await reach((await panel()).getByTitle(title));
    await keyboard.press("Enter");
    await (await panel()).locator(`[aria-label="${field}"]:focus`).waitFor();
    await (await panel()).locator(".message-send:not([aria-disabled=true])").waitFor();
    await keyboard.press("Control+Enter");
  };

  await goTo("Control+Digit6", "invoices");
  await write("501", "Email this invoice", "Email address");
  await shows("Emailed to ann@mail.example");
  await goTo("Control+Digit3", "quotes");
  await write("501", "Text this quote", "Mobile number");
  await shows("Texted to (614) 555-0101");

  const { emails, texts } = service.zoho.of(Messages);
  expect(emails).toEqual([expect.objectContaining({ kind: "invoices", to: ["ann@mail.example"], hasPdf: true })]);
  // The panel shows (614) 555-0101, but the number is sent in international form, with +1 in front
  // and without punctuation.
  expect(texts).toEqual([{ to: "+16145550101", message: expect.stringContaining("here is quote QT-501") }]);
});
