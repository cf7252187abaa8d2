/*
 * Checks that what is typed or pasted while a reply from Zoho is pending is neither lost nor
 * overruled. atAnnsQuote brings the app to a selected quote and returns its hands with helpers for
 * the clipboard and the email form. The tests then hold one reply, use the keyboard while it is
 * pending, and let it go. A hold has to be in place before the key or button that causes the
 * request.
 */
import { expect, test } from "vitest";
import { seen } from "../computer/seen";
import { annsDocuments } from "../people/messaging";
import { READ_CUSTOMER } from "../service/records/customers";
import { Messages } from "../service/records/messages";
import { ZOHO } from "../service/zoho/zoho";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

async function atAnnsQuote() {
  const { app, service } = await start(annsDocuments());
  const hands = person(app);
  await hands.inMode("items");
  await hands.goTo("Control+Digit3", "quotes");
  await hands.keyboard.type("501");
  await expect.poll(hands.selected).toContain("QT-501");
  const page = await hands.panel();
  const address = page.getByLabel("Email address", { exact: true });
  return {
    ...{ ...hands, service, page, address },
    // The text goes in as an argument because the function runs in the page, where variables of
    // the test don't exist.
    copied: (text: string) => app.screen.evaluate(own => navigator.clipboard.writeText(own), text),
    /** Opens the email form while the customer's address is still loading. The returned function lets the address arrive. */
    async email() {
      const answer = service.hold(`${ZOHO}?path=contacts/201`);
      await hands.pressButton("Email…");
      // Waits for the field to have focus, not only to be there, because the tests type or paste
      // blindly right afterwards.
      await address.and(page.locator(":focus")).waitFor();
      return answer;
    },
  };
}

test.each(["typed, then Tab", "pasted"])("an address that comes while the email is filled in counts: %s", async way => {
  const { page, keyboard, address, copied, email } = await atAnnsQuote();
  await copied("son@mail.example");
  const answer = await email();
  if (way === "pasted") await keyboard.press("Control+KeyV");
  else await keyboard.type("son@mail.example");
  // Typing ends with the focus outside the field, pasting with the focus still in it. The late
  // address must spare the text in both cases.
  if (way !== "pasted") await keyboard.press("Tab");
  await expect.poll(() => address.inputValue()).toBe("son@mail.example");
  answer();
  // Send becomes enabled only after the held answer. Reading the field sooner could pass before
  // the late address had a chance to replace the text.
  await page.locator(".message-send:not([aria-disabled=true])").waitFor();
  await expect.poll(() => address.inputValue()).toBe("son@mail.example");
});

test("whoever sends an email before it is filled in, and leaves, hears that it didn't go", async () => {
  const { service, page, keyboard, email } = await atAnnsQuote();
  const answer = await email();
  await keyboard.press("Control+Enter");
  await keyboard.press("Escape");
  await seen(page, "The email was not sent.").waitFor();
  answer();
  expect(service.zoho.of(Messages).emails).toEqual([]);
});

test("what is pasted right after Ctrl+E is in the editor's first field", async () => {
  const { service, page, keyboard, goTo, copied, selected } = await atAnnsQuote();
  await goTo("Control+Digit2", "customers");
  await expect.poll(selected).toContain("Ann Smith");
  await copied("Smith Kitchens");
  // Held from here, so that the sheet opens and takes the paste while the customer is still being
  // read.
  const answer = service.hold(READ_CUSTOMER);
  await keyboard.press("Control+KeyE");
  const sheet = page.getByRole("dialog", { name: "Edit customer" });
  await sheet.waitFor();
  await keyboard.press("Control+KeyV");
  answer();
  await expect.poll(() => sheet.getByLabel("Display name").inputValue()).toContain("Smith Kitchens");
});
