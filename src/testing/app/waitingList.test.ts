import { expect, test } from "vitest";
import { listen } from "../pages/hands/listening";
import { listPdf, oneLine, PICTURES } from "../pages/list/listFiles";
import { ASSISTANT, ServiceAI } from "../service/quote/assistant";
import { showroom } from "../service/zoho/zoho";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

async function atList(typed = "2 B30, ") {
  const { app, service } = await start(showroom());
  const hands = person(app);
  const page = await hands.panel();
  const box = page.getByLabel("Cabinet list", { exact: true });
  await hands.keyboard.press("Control+Alt+KeyV");
  await box.and(page.locator(":focus")).waitFor();
  await hands.keyboard.type(typed);
  return { ...hands, page, box, service };
}

test("a picture that the AI is reading isn't dropped without a word by whoever is called away", async () => {
  const { keyboard, page, box, service } = await atList("");
  service.zoho.of(ServiceAI).toSay.push({ text: JSON.stringify({ lines: ["7 SB36"], note: null }) });
  const answer = service.hold(ASSISTANT);
  const buffer = Buffer.from(PICTURES["image/jpeg"], "base64");
  await page.getByLabel("List pictures").setInputFiles({ name: "list.jpg", mimeType: "image/jpeg", buffer });
  await expect.poll(() => service.askedOf(ASSISTANT).length).toBe(1);
  await keyboard.press("Escape");
  await keyboard.press("Control+Alt+KeyV");
  answer();
  await expect.poll(() => box.inputValue()).toContain("7 SB36");
});

test("a PDF that is being prepared isn't lost without a word to whoever is called away", async () => {
  const { keyboard, page, box, service } = await atList();
  service.zoho.of(ServiceAI).toSay.push({ text: JSON.stringify({ lines: ["7 SB36"], note: null }) });
  const pdf = Buffer.from(await listPdf(...Array.from({ length: 9 }, () => oneLine)));
  await page.getByLabel("List pictures").setInputFiles({ name: "kitchen.pdf", mimeType: "", buffer: pdf });
  await page
    .getByText(/Preparing page/)
    .first()
    .waitFor();
  const heard = await listen(page); // Collects announcements, because the footer shows the text only for a moment.
  await keyboard.press("Escape");
  await expect.poll(heard).toContainEqual(expect.stringContaining("Paste a list waits."));
  await keyboard.press("Control+Digit0");
  await box.waitFor();
  await expect.poll(() => box.inputValue()).toContain("7 SB36");
});

test("whoever comes back to their list by the key that opened it types on in it, and isn't told off", async () => {
  const { keyboard, page, box } = await atList();
  await keyboard.press("Escape");
  await box.waitFor({ state: "detached" });
  await keyboard.press("Control+Alt+KeyV");
  await keyboard.type("3 W3030");
  await box.waitFor();
  expect.soft(await page.getByText("Paste a list is open. Finish or cancel it first.").count()).toBe(0);
  await expect.poll(() => box.inputValue()).toBe("2 B30, 3 W3030");
});
