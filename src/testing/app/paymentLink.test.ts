/*
 * Follows a deposit on a quote from the request to the recorded payment. The test's service plays
 * both Zoho and Square: the app creates a link there, the test pays it, and the app sees the
 * payment when asked to check.
 */
import { expect, onTestFinished, test } from "vitest";
import { annsDocuments } from "../people/messaging";
import { SquareLinks } from "../service/money/squareLinks";
import { startService } from "../service/service";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

test("a quote's deposit is asked for by a link, and seen paid, by keyboard alone", async () => {
  const service = await startService();
  // Registered before `person` registers the app's stop. Vitest runs these hooks in reverse, so
  // the app stops before the service it uses.
  onTestFinished(() => service.stop());
  service.zoho = annsDocuments();
  service.zoho.of(Documents).add("quotes", zohoDocument("quotes", "502", { total: 2000 }));
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, goTo, shows, pressButton } = person(app);

  await goTo("Control+Digit3", "quotes");
  await keyboard.type("502");
  await shows("Details checked");
  await pressButton("Request payment with Square…");
  await (await panel()).locator("[placeholder=Amount]:focus").waitFor();
  await keyboard.type("$1,250.00");
  await pressButton("Create link");
  await shows("Waiting for payment");
  const square = service.zoho.of(SquareLinks);
  const links = square.ofQuote("502");
  // The typed "$1,250.00" must arrive as the plain amount 1250, in exactly one link.
  expect(links.map(({ amount }) => String(amount))).toEqual(["1250"]);

  square.pay(links[0]?.id ?? "");
  await pressButton("Check now");
  await shows("Recorded in Zoho");
  await shows("$1,250.00 paid");
});
