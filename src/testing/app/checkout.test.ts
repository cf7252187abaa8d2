/*
 * Follows a Square Register checkout through two different endings. The first test uses the demo,
 * pays, restarts the app and looks for the sale in the list of checkouts. The second uses a fake
 * service that refuses the checkout while another quote is shown, and checks where the reason
 * appears and when its notice goes away.
 */
import { expect, onTestFinished, test } from "vitest";
import { START_CHECKOUT } from "../service/money/checkouts";
import { Refusal } from "../service/routes";
import { startService } from "../service/service";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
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
  // Once the payment is received, the checkout must no longer offer to be cancelled, even though
  // its recording isn't finished.
  expect(await (await panel()).getByRole("button", { name: "Cancel checkout…" }).count()).toBe(0);
  await pressButton("Refresh & resume");
  await shows("Sale complete");

  await app.restart();
  // The demo has to be entered again after the restart; the sale must nevertheless still be
  // listed.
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

test("why nothing was taken stays over the panes until it is in sight under its quote", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  const zoho = new ZohoRecords([zohoItem("1", "B30", 5)]);
  // Eight lines in a window only 460 high push the warning below the visible part, which the check
  // for sight depends on.
  const line_items = Array.from({ length: 8 }, (_, at) =>
    zohoLine(`6${at}`, zohoItem(`${at + 1}`, `B${30 + at}`, 5), 1),
  );
  // The dates count down, 2026-01-09 for 501 and 2026-01-08 for 502, so QT-501 is the newer quote.
  const quotes = ["501", "502"].map((id, at) => zohoDocument("quotes", id, { date: `2026-01-0${9 - at}`, line_items }));
  zoho.of(Documents).set("quotes", quotes);
  service.zoho = zoho;
  const app = await startApp({ signedIn: service, workArea: { width: 720, height: 460 } });
  const { panel, goTo, shows, pressButton } = person(app);
  const page = await panel();
  const row = (number: string) => page.getByRole("option").filter({ hasText: number }).first();
  const banner = page.locator(".left-work", { hasText: "Checkout of QT-501: Register is busy." });
  const sentence = page.locator(".detail .warning", { hasText: "Register is busy." });
  // Compares the lower edge with the window's height. The warning starts out below the window, so
  // this edge is the one that shows when it has been scrolled into sight.
  const isInSight = () => sentence.evaluate(element => element.getBoundingClientRect().bottom <= innerHeight);

  await goTo("Control+Digit3", "quotes");
  await shows("QT-501");
  service.next(START_CHECKOUT, { answer: new Refusal(409, { error: "Register is busy." }) });
  let goOn = () => {};
  // Holds the reading of quote 501 until goOn is called, so the refusal comes only after QT-502
  // has been opened. The promise sets goOn at once, before anything can call it.
  service.always("GET /api/tessan/zoho?path=estimates/501", { late: new Promise<void>(resolve => (goOn = resolve)) });
  await pressButton("Checkout on Square Register");
  await row("QT-502").click();
  await shows("QT-502");
  goOn();
  await banner.waitFor({ timeout: 15000 });
  await row("QT-501").click();
  await sentence.waitFor({ state: "attached" });
  // Opening the quote by its row isn't enough: the warning exists but is out of sight, so the
  // banner has to stay.
  expect([await isInSight(), await banner.isVisible()]).toEqual([false, true]);
  await banner.getByRole("button", { name: "Open it" }).click();
  await expect.poll(isInSight).toBe(true);
  await banner.waitFor({ state: "detached" });
  await row("QT-502").click();
  await shows("QT-502");
  // The reason has been seen by now, so leaving the quote again must not bring the banner back.
  expect(await banner.count()).toBe(0);
});
