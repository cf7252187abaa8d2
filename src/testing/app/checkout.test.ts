import { expect, test } from "vitest";
import { startApp } from "./app";
import { person } from "./person";

test("the demo takes a payment by keyboard, and still lists the sale after a restart", async () => {
  const app = await startApp();
  const { keyboard, panel, goTo, shows, pressButton } = person(app);
  const tryDemo = async () => {
    await (await panel()).getByRole("button", { name: "Try the demo" }).click();
    await shows("Demo · Fictional products");
  };
  await tryDemo();
  await goTo("Control+Digit3", "quotes");
  await keyboard.type("QT-002");
  await shows("1 shown");
  await pressButton("Checkout on Square Register");
  await shows("Ready on Square Register");
  await pressButton("Check payment");
  await shows("Payment received · recording in Zoho");
  expect(await (await panel()).getByRole("button", { name: "Cancel checkout…" }).count()).toBe(0);
  await pressButton("Refresh & resume");
  await shows("Sale complete");

  await app.restart();
  await tryDemo();
  await keyboard.press("Control+KeyK");
  await (await panel()).locator(".palette input:focus").waitFor();
  await keyboard.type("all checkouts");
  await keyboard.press("Enter");
  const sheet = (await panel()).getByRole("dialog", { name: "Checkouts" });
  await sheet.getByText("QT-002").waitFor();
  await keyboard.press("Escape");
  await sheet.waitFor({ state: "detached" });
});
