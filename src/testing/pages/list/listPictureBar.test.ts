/*
 * Gives files to the picture area of the paste sheet and checks what reaches the text box and
 * which messages appear. `openSheet` opens the sheet in a live panel and returns helpers: `say`
 * queues the assistant's answers and `give` drops or pastes files made inside the page. Answers
 * must be queued before the files are given, as reading starts at once. Tests that need a reading
 * to be still under way hold the assistant back and release it later.
 */
import { expect, test } from "vitest";
import { company } from "../../service/company/company";
import { ASSISTANT, ServiceAI } from "../../service/quote/assistant";
import { LivePanel } from "../livePanel";
import { onePageForTests } from "../onePage";
import { PICTURES } from "./listFiles";

const pages = onePageForTests();

async function openSheet() {
  const at = await LivePanel.open(pages, company());
  at.app.quoteActions.showQuoteComposer();
  at.app.quoteActions.requestPasteList();
  const sheet = at.page.getByRole("dialog", { name: "Paste a cabinet list" });
  const bar = sheet.getByRole("region", { name: "Picture of a list" });
  // The event is built in the page, since a `DataTransfer` can't be passed into it. All files hold
  // the same PNG bytes, and only name and type differ: a name without a known ending gets an empty
  // type.
  const give = (how: "drop" | "paste", ...names: readonly string[]) =>
    bar.evaluate(
      (zone, [how, names, png]) => {
        const data = new DataTransfer();
        const bytes = Uint8Array.from(atob(png), letter => letter.charCodeAt(0));
        for (const name of names) {
          const type = name.endsWith(".png") ? "image/png" : name.endsWith(".xlsx") ? "application/zip" : "";
          data.items.add(new File([bytes], name, { type }));
        }
        const options = { bubbles: true, cancelable: true };
        const event =
          how === "drop"
            ? new DragEvent("drop", { ...options, dataTransfer: data })
            : new ClipboardEvent("paste", { ...options, clipboardData: data });
        zone.dispatchEvent(event);
      },
      [how, names, PICTURES["image/png"]] as const,
    );
  // Queues one answer per picture, each a list of lines, as the JSON text that the assistant would
  // return.
  const say = (...answers: readonly (readonly string[])[]) => {
    at.service.zoho
      .of(ServiceAI)
      .toSay.push(...answers.map(lines => ({ text: JSON.stringify({ lines, note: null }) })));
  };
  const box = sheet.getByLabel("Cabinet list", { exact: true });
  await box.waitFor();
  return { ...{ app: at.app, page: at.page, service: at.service }, sheet, bar, box, give, say };
}

test("all pictures that are given together are read in order, and what isn't taken is named", async () => {
  const { box, bar, give, say } = await openSheet();
  say(["B30"], ["B33"], ["B36 x2", "SB36"]);
  // Given out of order, with a spreadsheet between them. The three pictures use up the three
  // answers, whose 1, 1, and 2 lines make the 4 in the message.
  await give("drop", "10.png", "9.png", "list.xlsx", "8.png");
  await expect.poll(() => box.inputValue()).toBe("B30\nB33\nB36 x2\nSB36\n");
  await bar.getByText("Not taken: “list.xlsx”. Tessan reads pictures, or one PDF at a time.").waitFor();
  await bar.getByText("read 4 lines from pictures 1, 2, and 3. Check them against the pictures").waitFor();
  say(["W3030"]);
  await give("paste", "image.png");
  await expect.poll(() => box.inputValue()).toBe("B30\nB33\nB36 x2\nSB36\nW3030\n");
  // The message about the earlier drop has to go when the next files are taken.
  expect(await bar.getByText("Not taken").count()).toBe(0);
  await give("paste", "list.xlsx");
  await bar.getByText("That isn't a picture or a PDF. Choose a PNG, JPEG, or PDF of the list.").waitFor();
  // A file with neither type nor ending is still tried as a picture. No answer was queued for it,
  // so the pattern accepts any number of lines.
  await give("drop", "photo");
  await bar.getByText(/read \d+ lines? from the picture/).waitFor();
});

test("a picture that comes while another is read is refused with a word, and Stop makes way for it", async () => {
  const { box, bar, give, say, service } = await openSheet();
  const answerFirst = service.hold(ASSISTANT);
  // Both answers are alike, so the result doesn't depend on which request gets which one.
  say(["SB36"], ["SB36"]);
  await give("drop", "1.png");
  await bar.getByText("is reading the picture…").waitFor();
  await give("paste", "2.png");
  await bar.getByText("Not taken, since another list was being read: “2.png”.").waitFor();
  await bar.getByRole("button", { name: "Stop" }).click();
  await bar.getByRole("button", { name: "Choose picture…" }).waitFor();
  await give("paste", "2.png");
  // One SB36 and not two: the stopped reading adds nothing.
  await expect.poll(() => box.inputValue()).toBe("SB36\n");
  answerFirst();
  expect(await bar.getByText("Not taken").count()).toBe(0);
});

test("what is read when the sheet closes doesn't come into the next one", async () => {
  const { app, sheet, box, bar, give, service } = await openSheet();
  const answer = service.hold(ASSISTANT);
  await give("drop", "1.png", "2.png");
  await bar.getByText("is reading page 1 of 2…").waitFor();
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await sheet.waitFor({ state: "detached" });
  // The sheet is opened again while the first answer is still held, so that the answer arrives
  // when a new sheet could wrongly receive it.
  app.quoteActions.requestPasteList();
  await box.waitFor();
  answer();
  await bar.getByText("Paste or drop it here").waitFor();
  // One request in all: the second picture is never sent once the sheet has closed.
  expect([await box.inputValue(), service.askedOf(ASSISTANT).length]).toEqual(["", 1]);
});

test("a text that is pasted beside its box leads there, and isn't joined to the last line", async () => {
  const { page, box, bar } = await openSheet();
  await box.fill("SB36");
  await box.press("Control+A");
  await box.press("Control+C");
  await bar.click();
  await page.keyboard.press("Control+V");
  // A copy joined to the last line would give “SB36SB36”. The count of 1 shows that the focus
  // moved from the bar into the box.
  expect([await box.inputValue(), await box.and(page.locator(":focus")).count()]).toEqual(["SB36", 1]);
});
