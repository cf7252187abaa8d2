/*
 * Edits a quote that exists in Zoho, by keyboard alone, and checks the result in the records of
 * the service rather than on the screen. The deal and the address are saved at different moments:
 * the deal is expected in Zoho while the editor is still open, the address only after
 * Control+Enter.
 */
import { expect, onTestFinished, test } from "vitest";
import { annsRecords } from "../people/editing";
import { crmDeal, Deals } from "../service/records/quoteDeals";
import { startService } from "../service/service";
import { Documents } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";

test("a quote gets its deal, and the address of a street that was begun, by keyboard alone", async () => {
  const service = await startService();
  // Registered before anything else can fail, so the service is stopped in that case too.
  onTestFinished(() => service.stop());
  service.zoho = annsRecords();
  service.zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen")];
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, goTo, shows, reach } = person(app);
  // A function, so that each poll reads the record as it is by then.
  const quote = () => service.zoho.of(Documents).find("quotes", "501");

  await goTo("Control+Digit3", "quotes");
  await keyboard.type("501");
  await shows("Details checked");
  await keyboard.press("Control+KeyE");
  await reach((await panel()).getByRole("button", { name: "Link deal" }));
  await keyboard.press("Enter");
  await expect.poll(() => quote()?.zcrm_potential_id).toBe("81");
  await reach((await panel()).getByRole("group", { name: "Shipping address" }).getByLabel("Street", { exact: true }));
  await keyboard.type("482 map");
  // ArrowDown needs a suggestion to go to, and they come some time after the typing.
  await (await panel()).locator(".street-suggestions .row").first().waitFor();
  for (const key of ["ArrowDown", "Enter"]) await keyboard.press(key);
  await expect
    .poll(async () => (await panel()).getByRole("group", { name: "Shipping address" }).getByLabel("City").inputValue())
    .toBe("Columbus");
  await keyboard.press("Control+Enter");
  // Only "482 map" was typed. The rest of the street and the zip come from the suggestion.
  await expect.poll(() => quote()?.shipping_address).toMatchObject({ address: "482 Maple Street", zip: "43215" });
});
