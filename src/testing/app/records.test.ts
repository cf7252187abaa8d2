/*
 * Goes through the modes for records by keyboard. The first test leaves a mode with a search and a
 * selection and returns to it by different ways; the second signs in, reads customers and
 * invoices, and signs out. The second needs its service prepared before the app starts, because
 * the app begins to read as soon as it is signed in.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { seen } from "../computer/seen";
import { startService } from "../service/service";
import { ZOHO, zohoSays } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { startApp } from "./app";
import { person } from "./person";
import { signIn } from "./signingIn";

test("in the demo a mode is as it was left, whether one comes back by key, arrow, palette or link", async () => {
  const app = await startApp();
  const { keyboard, panel, inMode, goTo, shows, typed, selected } = person(app);
  await (await panel()).getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");
  await goTo("Control+Digit6", "invoices");
  await keyboard.type("kitchen");
  await keyboard.press("Control+BracketLeft");
  await shows("2 shown · 3 indexed");
  await keyboard.press("ArrowDown");
  await expect.poll(selected).toContain("INV-002");

  await goTo("Control+Alt+Digit0", "sales returns");
  await goTo("ArrowLeft", "payments received");
  // Starts the app a second time with a link, which the running app takes over. The link asks for
  // the customers matching "smith 555".
  await app.startAgain("com.quorvel.tessan://open/?mode=customers&q=smith%20555");
  await inMode("customers");
  await shows("1 shown · 6 customers");
  await keyboard.press("Control+KeyK");
  await (await panel()).locator(".palette input:focus").waitFor();
  await keyboard.type("invoices");
  await goTo("Enter", "invoices");
  // Neither the other modes nor the link's own search have changed what was left in the invoices.
  expect([await typed(), await selected()]).toEqual(["kitchen", expect.stringContaining("INV-002")]);
  await shows("2 shown · 3 indexed");
});

test("a customer's address and what they owe are found by keyboard, and go with the sign-in", async () => {
  // app is declared further down. That works because the link is opened only during the sign-in,
  // when app has its value.
  const service = await startService({ openLink: link => void app.startAgain(link) });
  onTestFinished(() => service.stop());
  const address = { address: "12 Foundry Road", city: "Columbus" };
  service.zoho.of(Contacts).all = [
    zohoContact("1", "Bo Lee"),
    zohoContact("2", "Cy Smith", { billing_address: address }),
  ];
  service.zoho.of(Documents).set(
    "invoices",
    ["142", "42"].map(id => zohoDocument("invoices", id, { balance: id })),
  );
  // Refuses one request for packages, so the rest of the sign-in's reading goes on normally.
  service.next(`${ZOHO}?path=packages`, { answer: zohoSays(403, { code: 57, message: "Not allowed." }) });
  const app = await startApp({ service: service.address });
  const { keyboard, panel, goTo, shows, selected } = person(app);
  const inSettings = async (name: string) => (await app.page("settings")).getByRole("button", { name });
  await keyboard.press("Control+Comma");
  await app.inFront("settings");
  await signIn(app);
  await seen(await app.page("settings"), "items · synced").waitFor();
  await (await inSettings("Open search")).click();
  await app.inFront("panel");

  await goTo("Control+Digit7", "packages");
  await shows("Zoho Inventory denied access to packages.");
  await goTo("Control+Digit2", "customers");
  await keyboard.type("smi");
  await shows("12 Foundry Road");
  await goTo("Control+Digit6", "invoices");
  await keyboard.type("42");
  await expect.poll(selected).toContain("INV-42");
  await shows("$42.00");
  const saved = () => existsSync(join(app.dataFolder, "Directories", "customers-v1.jsonl"));
  // Proves that the customers are on disk before the sign-out. Otherwise their absence at the end
  // would say nothing.
  await expect.poll(saved).toBe(true);

  await goTo("Control+Digit7", "packages");
  await (await panel()).getByRole("button", { name: "Open Settings", exact: true }).click();
  await app.inFront("settings");
  await (await inSettings("Sign out")).click();
  // The sign-in button shows that the sign-out is done, so the folder can be checked once, without
  // polling.
  await (await inSettings("Sign in to Quorvel")).waitFor();
  expect(existsSync(join(app.dataFolder, "Directories"))).toBe(false);
});
