/*
 * Tests the editor for invoices and quotes with a model, a page and a record of what a screen
 * reader would be told. editing() joins the three, and most tests then type, await answer() so
 * that the page catches up, and compare focus, announcements and saves. Changed amounts need a
 * second, separate Ctrl+Enter before anything is saved, and several tests depend on that two-step
 * course. Where a save or a reload is under way, settled has to be awaited before the outcome is
 * read. The last test pushes prepared states to measure layout and accessibility.
 */
import { expect, test } from "vitest";
import { dec } from "../../../core/values/decimal";
import { Editing } from "../../people/editing";
import { saveRoute } from "../../service/records/records";
import { LARGE_TEXT, NORMAL, WINDOWS } from "../../shot";
import { EDITORS, sold } from "../../states/editorStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = onePageForTests();

/**
 * Opens a sold record of the given kind, in which sale[0] is the kind, and starts listening once
 * the page is there.
 */
async function editing(...sale: Parameters<typeof sold>) {
  const at = await Editing.at(sale[0], sold(...sale));
  const composer = await openComposer(pages, at, { viewport: NORMAL });
  const said = await listen(composer.page);
  // Announcements come some time after the act, so this polls until one fits. A string may be part
  // of an announcement; a regular expression can pin down the whole of it.
  const heard = (text: string | RegExp) =>
    expect
      .poll(said)
      .toContainEqual(typeof text === "string" ? expect.stringContaining(text) : expect.stringMatching(text));
  return { at, heard, ...composer };
}

test("Ctrl+Enter that is held or pressed twice asks for the amounts and never confirms them", async () => {
  const { at, page, answer, heard } = await editing("invoice");
  await page.getByRole("textbox", { name: "Quantity (pcs) line 1" }).focus();
  await page.keyboard.type("2");
  await page.keyboard.down("Control");
  // The key goes down and up, then down again before the confirm button is enabled. Neither that
  // second press nor the repeat after it may count as a confirmation.
  await page.keyboard.down("Enter");
  await answer();
  await page.keyboard.up("Enter");
  await page.keyboard.down("Enter");
  await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  // The key is still down from before, so this is a repeat. It arrives when the button is already
  // enabled and still must not save.
  await page.keyboard.down("Enter");
  await answer();
  expect(at.saves).toHaveLength(0);
  // Typing "2" replaced the quantity of 1, so the line goes from 1 × 79.00 to 2 × 79.00 = 158.00.
  await heard("Confirm the amounts. Line 1: W0930_WS · White Shaker Wall Cabinet W0930: from $79.00 to $158.00.");
  // Letting go and pressing anew is what makes the confirmation count, and exactly one save
  // follows.
  await page.keyboard.up("Enter");
  await page.keyboard.down("Enter");
  await answer();
  await at.settled();
  expect(at.saves).toHaveLength(1);
  await answer();
  await heard(/^\W*Saved in Zoho Books\. Total \$849\.00 · balance \$849\.00\.$/); // The footer announces the save, too.
});

test.each(["before the question shows", "as it shows"])(
  "a second Ctrl+Enter %s is told that it didn't count",
  async when => {
    const { at, page, answer, heard } = await editing("invoice");
    // The text alone isn't enough: the note has to be an open popover too, so a closed one counts
    // as absent.
    const note = page
      .getByText("That was too quick to count. Read this, then press again.")
      .and(page.locator(":popover-open"));
    await page.getByRole("textbox", { name: "Quantity (pcs) line 1" }).focus();
    await page.keyboard.type("2");
    if (when === "as it shows") {
      // The second press has to fall in the moment the confirm button appears. A key sent from the
      // test would come too late or too early, so the page sends it to itself as soon as the
      // button is in the document.
      await page.evaluate(() => {
        // It has to bubble, because it is sent to the focused element and may be handled further
        // up.
        const enter = new KeyboardEvent("keydown", { key: "Enter", ctrlKey: true, bubbles: true });
        const asked = new MutationObserver(() => {
          if (!document.querySelector(".editor-confirm")) return;
          // Disconnecting first makes sure that changes caused by the key itself don't send it
          // again.
          asked.disconnect();
          document.activeElement?.dispatchEvent(enter);
        });
        asked.observe(document, { subtree: true, childList: true });
      });
    } else await press(page, "Control+Enter");
    // In the case "as it shows" this is the first press, and the observer adds the second. In the
    // other case it is the second press, right behind the first.
    await press(page, "Control+Enter");
    await answer();
    await note.waitFor();
    const [said, button] = [await note.boundingBox(), await page.locator(".editor-confirm").boundingBox()];
    // The note has to appear beside the button it speaks of, with less than 60 pixels between
    // their tops.
    expect(Math.abs((said?.y ?? 0) - (button?.y ?? 0))).toBeLessThan(60);
    await heard("That was too quick to count.");
    await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
    // The note stays after the button is enabled, so there is time to read it. The next press
    // confirms and takes the note away.
    expect([at.saves, await note.count()]).toEqual([[], 1]);
    await press(page, "Control+Enter");
    expect(await note.count()).toBe(0);
    await answer();
    await at.settled();
    expect(at.saves).toHaveLength(1);
  },
);

test("Escape closes what lies on top, one at a time, and calls no save back", async () => {
  const { at, page, answer } = await editing("invoice");
  await page.getByRole("button", { name: "Change item…" }).first().click();
  await answer();
  expect(await focused(page)).toBe("Search items");
  await press(page, "Escape");
  await answer();
  expect(await focused(page)).toBe("Quantity (pcs)");
  await page.keyboard.type("2");
  await press(page, "Control+Enter");
  await answer();
  // This Escape closes the question about the amounts and leaves the editor open, with the caret
  // behind the "2". The "0" typed next therefore makes 20.
  await press(page, "Escape");
  await answer();
  expect(await focused(page)).toBe("Quantity (pcs)");
  await page.keyboard.type("0");
  // The save has to be held before it is sent, so that the last Escape closes the editor while it
  // is still under way.
  const release = at.service.hold(saveRoute("invoice"));
  await press(page, "Control+Enter");
  await answer();
  await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  await press(page, "Control+Enter");
  await answer();
  await press(page, "Escape");
  await answer();
  expect(at.editor).toBeNull();
  release();
  await at.app.editors.settled;
  // Closing the editor didn't cancel the save: once released, it still brings the quantity 20 into
  // the record.
  expect(at.inZoho.line_items).toMatchObject([{ quantity: dec("20") }, {}, {}]);
});

test("the field that brings a problem says so until it is mended", async () => {
  const { page, answer } = await editing("quote");
  const rate = page.getByRole("textbox", { name: "Rate line 2" });
  const wrong = page.getByRole("textbox", { description: "Line 2: enter a rate." });
  await rate.fill("12,34");
  await answer();
  // The wrong text stays in the field for mending, and the same field carries both the message and
  // the invalid mark.
  expect(await wrong.and(page.locator("[aria-invalid=true]")).inputValue()).toBe("12,34");
  await rate.fill("12.34");
  await answer();
  // This looks for the attribute with whatever value, so even aria-invalid="false" may not be left
  // behind.
  expect(await page.locator("[aria-invalid]").count()).toBe(0);
});

test("a wrong figure is marked with the last digit as with the first, and whoever saves in vain hears why", async () => {
  const { page, answer } = await editing("quote");
  const said = await listen(page);
  const quantity = page.getByRole("textbox", { name: "Quantity (pcs) line 2" });
  await quantity.focus();
  // The page answers after each character, so the lone "-" is checked as well as the finished
  // "-2".
  for (const digit of "-2") {
    await page.keyboard.type(digit);
    await answer();
  }
  const why = "Line 2: the quantity has to be more than 0.";
  await quantity.and(page.getByRole("textbox", { description: why })).waitFor();
  // The half-typed number isn't announced.
  await expect.poll(async () => (await said()).join(" ")).toBe(`${why} Subtotal before tax $306.00.`);
  // The same message was already announced while typing. Counting from here proves that the save
  // in vain makes it heard once more, and nothing else with it.
  const before = (await said()).length;
  await press(page, "Control+Enter");
  await answer();
  await expect.poll(async () => (await said()).slice(before)).toEqual([why]);
});

test("whoever reopens a record types on where they were", async () => {
  const { at, page, answer } = await editing("quote");
  await page.getByLabel("Customer notes").focus();
  await page.keyboard.type("a");
  // The record changes behind the open editor, so the save doesn't simply go through and Reopen is
  // offered.
  at.changeInZoho({ terms: "theirs" });
  await press(page, "Control+Enter");
  await answer();
  await at.settled();
  await answer();
  await page.getByRole("button", { name: "Reopen" }).click();
  await answer();
  await at.settled();
  await answer();
  // The focus is back in the notes and not in the first field, although the record was loaded
  // again.
  expect(await focused(page)).toBe("Customer notes");
});

test("whoever adds a line types on in it, and whoever moves or removes one goes on from there", async () => {
  const { page, answer, heard } = await editing("quote");
  const step = async (keys: string) => {
    await press(page, keys);
    await answer();
    return focused(page);
  };
  await page.getByRole("button", { name: "Add line…" }).focus();
  expect([await step("Enter"), await step("Enter")]).toEqual(["Search items", "Search items"]); // No item is selected yet.
  await page.keyboard.type("b36");
  await answer();
  expect(await step("Enter")).toBe("Quantity (pcs)");
  const lines = page.locator(".record-line");
  await heard(/Added line 4, B36_WS, \$393\.00\. .*Subtotal before tax \$1,163\.00\./);
  await page.getByRole("button", { name: "Move line 4 up B36_WS" }).focus();
  expect(await step("Enter")).toBe("Move line 3 up");
  await heard("Line 3 is now B36_WS, line 4 is W1530_WS.");
  await page.getByRole("button", { name: "Remove line 1 W0930_WS" }).focus();
  // The line that moved into the first place gets the focus, since the button that was pressed is
  // gone with its line.
  expect(await step("Enter")).toMatch(/^line 1, W1230_WS, .* \$232\.00$/);
  await heard("Removed line 1, W0930_WS. 3 lines left. Subtotal before tax $1,084.00.");
  expect(await step("Enter")).toMatch(/^line 1, W1230_WS/); // The focus is on the line itself, not on a button.
  expect(await lines.count()).toBe(3);
});

// "worn" belongs to the pushed state; the rest of each entry goes to the page as window options.
test.each(WINDOWS)("with $what each state of the sheet is whole and accessible", async ({ worn, ...options }) => {
  const first = { ...(await EDITORS.reading()), ...worn };
  const { page, push } = await pages.open("panel", first, { ...options, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(EDITORS)) {
    await push({ ...state, ...worn });
    const sheet = page.locator(".panel, .editor-sheet").last(); // In one state, the sheet is closed and only the panel is visible.
    const overflow = await sheet.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight);
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect([overflow, cut], name).toEqual([0, []]);
    // Large text and the state "long" are measured for overflow and cut text but left out of the
    // accessibility check.
    if (worn !== LARGE_TEXT && name !== "long") expect(await barriers(page), name).toEqual([]);
  }
});
