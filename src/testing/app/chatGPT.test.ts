/*
 * Plays ChatGPT's side of the screen link against a running app with a fake service. Commands go
 * through askPanel, and each answer carries the panel's state, which the test compares with what
 * the person sees. The person first turns the link on from the tray, later ends it with Stop, and
 * turns it on again to see that quitting ends it as well.
 */
import { expect, onTestFinished, test } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { seen } from "../computer/seen";
import { askPanel, rowOf } from "../people/chatGPT";
import { smallShop } from "../people/quoting";
import { ChatGPT } from "../service/screenLink";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

/**
 * Sent as the request's identity with both add commands below, so the second counts as a repeat of
 * the first.
 */
const DIGEST = "0123456789abcdefghij-_";

test("ChatGPT finds things and builds the quote on the panel, until the person stops it or quits", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = smallShop();
  const chatGPT = service.zoho.of(ChatGPT);
  const ask = (command: JSONObject, request?: string) => askPanel(chatGPT, command, request);
  const app = await startApp({ signedIn: service });
  const { panel, shows, selected } = person(app);
  const chooseInTray = async (name: string) => {
    await app.screen.locator(".tray").click();
    await app.screen.getByRole("menuitem", { name }).click();
  };

  await chooseInTray("Talk to Tessan from your phone…");
  const phone = await app.inFront("chatgpt");
  const isOn = seen(phone, "On: ChatGPT, through the Plandrel as sam");
  // Matches the switch only while it is off, so the click can't turn a running link off by
  // mistake.
  const turnOn = () => phone.getByRole("switch", { name: "Let ChatGPT control Tessan", checked: false }).click();
  await turnOn();
  await isOn.waitFor();

  const found = await ask({ kind: "show", mode: "items", search: "ws" });
  expect(found).toMatchObject({ ok: true, state: { search: "ws", selected: 1, visible: true } });
  await app.screen.locator("[data-window=panel]").waitFor();
  // The panel opened by the command must not take the keyboard from the window that the person is
  // using.
  expect(await phone.evaluate(() => document.hasFocus()), "the keyboard stays where it is").toBe(true);
  await ask({ kind: "show", step: "next" });
  await expect.poll(selected).toContain("TK8_WS");

  // Names the row from the first answer. The selection has since moved on to TK8_WS, yet B30_WS
  // must be the item added.
  const add: JSONObject = { kind: "act", action: "add", ...rowOf(found.state, 1), quantity: "2" };
  expect(await ask(add, DIGEST)).toMatchObject({ ok: true, note: "Added 2 × B30_WS (Cabinet B30_WS) to the quote." });
  const again = await ask(add, DIGEST);
  expect(again.note).toBe("Tessan already did this request, so it wasn't done again.");
  // The quantity is still 2; a request carried out twice would have made it 4 or added a second
  // line.
  expect(again.state.quote?.lines).toMatchObject([{ sku: "B30_WS", quantity: "2" }]);

  await ask({ kind: "show", mode: "customers", search: "bill" });
  // Asks again until the search has narrowed to one customer, because the next command names none
  // and relies on the selection.
  await expect.poll(async () => (await ask({ kind: "state" })).state.count).toBe(1);
  expect(await ask({ kind: "act", action: "customer" })).toMatchObject({
    ok: true,
    state: { quote: { customer: "Bill Ohio" } },
  });
  await ask({ kind: "show", quote: true });
  await shows("Showed the quote");
  await shows("Bill Ohio");

  await app.screen.mouse.click(20, 20);
  await (await panel()).getByRole("button", { name: "Stop" }).click();
  await expect.poll(() => chatGPT.link).toBeNull();
  await app.screen.mouse.click(20, 20);
  await app.screen.locator("[data-window=panel]").waitFor({ state: "hidden" });

  await chooseInTray("Talk to Tessan from your phone…");
  await turnOn();
  await isOn.waitFor();
  // The service carries out the deletion but never answers it. Quitting must still end with exit
  // code 0, and the link must be gone.
  service.next("DELETE /api/tessan/screen-link", { answer: "never", landed: true });
  await chooseInTray("Quit");
  await app.screen.getByRole("dialog").getByRole("button", { name: "Quit" }).click();
  expect([await app.ended, chatGPT.link]).toEqual([0, null]);
});
