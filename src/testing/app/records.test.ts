import { afterEach, beforeEach, expect, test } from "vitest";
import { type RunningApp, startApp } from "./app";

let app: RunningApp;
beforeEach(async () => {
  app = await startApp();
});
afterEach(() => app.stop());

test("a customer's address and what an invoice still owes are a key and a few letters away", async () => {
  const { keyboard } = app.screen;
  const panel = await app.page("panel");
  const searching = (what: string) => panel.locator(`input[aria-label="Search ${what}"]:focus`).waitFor();
  await panel.getByRole("button", { name: "Try the demo" }).click();
  await panel.waitForFunction(() => getSelection()?.toString() === "B30");

  await keyboard.press("Control+Digit2");
  await searching("customers");
  await keyboard.type("cop");
  await panel.getByText("903 Demo Avenue").waitFor();

  await keyboard.press("Control+Digit6");
  await searching("invoices");
  await keyboard.type("002");
  await expect.poll(() => panel.locator(".metric", { hasText: "Balance due" }).innerText()).toContain("$378.00");
  await panel.getByText("PAY-002").waitFor();
  await keyboard.press("Enter");
  await panel.getByText("Invoice details copied").waitFor();

  await keyboard.press("Control+Digit2");
  await panel.getByText("903 Demo Avenue").waitFor();
});
