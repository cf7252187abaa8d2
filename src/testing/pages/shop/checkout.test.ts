/*
 * Plays the payment of a quote in a browser page, from the offer through a running checkout to the
 * completed sale. Each test opens the panel in a prepared state, and the tests that need a later
 * one push it themselves. What counts is what a user would notice: where the focus goes, whether
 * things move, what is announced, and which intents the page sends.
 */
import { expect, test } from "vitest";
import { CHECKOUT_STATES } from "../../states/checkoutStates";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

test("a press of Enter puts a quote on Register once, however long it lasts, and the keyboard stays there", async () => {
  const { page, intents, push, lastReport } = await pages.open("panel", await CHECKOUT_STATES.offered());
  await page.getByRole("button", { name: "Checkout on Square Register" }).focus();
  // Without a release in between, Playwright reports the second and third press as repeats of a
  // held key, so one intent has to come of three.
  for (let repeats = 0; repeats < 3; repeats += 1) await page.keyboard.down("Enter");
  expect(await intents()).toEqual([["startCheckout", "501"]]);
  await push(await CHECKOUT_STATES.ready());
  expect(await page.locator(":focus").innerText()).toContain("Check payment");
  await expect.poll(lastReport).toMatchObject({ control: true }); // The next Enter must not copy a search result.
});

test("the room of a checkout is given back, but not under a hand that aims at what is below", async () => {
  const { page, push } = await pages.open("panel", await CHECKOUT_STATES.ready());
  const below = page.getByRole("heading", { name: "Square payment" });
  // The box is measured from the window's edge, so scrolling changes it as much as layout does.
  const place = async () => (await below.boundingBox())?.y ?? 0;
  await page.locator(".checkout").evaluate(checkout => checkout.scrollIntoView({ block: "start" }));
  await below.hover();
  const before = await place();
  await push(await CHECKOUT_STATES.complete());
  // The pointer still rests on the heading, so the shorter checkout must not pull it away. Moving
  // up to the title lifts that hold.
  expect(await place()).toBe(before);
  await page.locator(".checkout .title").hover();
  await expect.poll(place).toBeLessThan(before);
});

test("a checkout is cancelled only by a second press, for which another button has to be chosen", async () => {
  const { page, intents } = await pages.open("panel", await CHECKOUT_STATES.ready());
  const cancel = page.getByRole("button", { name: "Cancel checkout…" });
  await cancel.dblclick();
  await page.keyboard.press("Enter");
  expect([await page.getByRole("dialog").count(), await intents()]).toEqual([0, []]);
  await cancel.click();
  // Without the exact match, this name would also fit the button that ends in an ellipsis.
  await page.getByRole("button", { name: "Cancel checkout", exact: true }).click();
  expect(await intents()).toEqual([["cancelCheckout", "checkout-1"]]);
});

test("what happens to a quote's payment is heard once, but not what had happened before it was in sight", async () => {
  const { page, push } = await pages.open("panel", await CHECKOUT_STATES.offered());
  const heard = page.getByRole("status");
  await push(await CHECKOUT_STATES.ready());
  await heard.getByText(/^Ready on Square Register: \$2,000\.00\.$/).waitFor();
  await push(await CHECKOUT_STATES.recording());
  await heard.getByText(/^Paid, \$2,000\.00 on Square Register\.$/).waitFor();
  const { documents, ...panel } = await CHECKOUT_STATES.complete();
  await push({ ...panel, documents });
  await heard.getByText(/^Sale complete\./).waitFor();
  // The sale goes out of sight and comes back complete. The toast shows that the last push was
  // heard, and its anchored pattern leaves no room for the sale beside it.
  await push({ ...panel, documents: null });
  await push({ ...panel, documents, footer: { ...panel.footer, toast: "Seen" } });
  await heard.getByText(/^Seen\.$/).waitFor();
});
