/*
 * Drives the record editor in a real page with the keyboard and the mouse, and checks where the
 * focus lands, which intents the page sends and what is saved. The helper editing() joins an app
 * with an open record to a page; answer() after a step lets the page catch up, and at.settled()
 * waits for the app's own work. Without these waits the next key could reach a page that still
 * shows the earlier state. The last test needs no typing: it pushes the prepared states into one
 * page and measures each.
 */
import { expect, test } from "vitest";
import { Editing } from "../editing";
import { saveRoute } from "../service/records";
import { LARGE_TEXT, NORMAL, SMALLEST } from "../shot";
import { barriers } from "./accessibility";
import { focused, openComposer, press } from "./composerPage";
import { EDITORS, sold } from "./editorStates";
import { pagesForTests } from "./pagesForTests";
import { spilling } from "./sight";
import { statesOf } from "./statesOf";

const pages = pagesForTests();

/**
 * Takes the same arguments as sold(), whose first one is the kind and is needed a second time to
 * open the record.
 */
async function editing(...sale: Parameters<typeof sold>) {
  const at = await Editing.at(sale[0], sold(...sale));
  return { at, ...(await openComposer(pages, at, { viewport: NORMAL })) };
}

test("Ctrl+Enter that is held or pressed twice asks for the amounts and never confirms them", async () => {
  const { at, page, answer } = await editing("invoice");
  await page.getByLabel("Quantity (pcs)").first().focus();
  await page.keyboard.type("2");
  // Control stays down to the end of the test, so each Enter below counts as Ctrl+Enter.
  await page.keyboard.down("Control");
  await page.keyboard.down("Enter");
  await answer();
  await page.keyboard.up("Enter");
  // A second real press, sent before the test has waited for the confirming button to become
  // enabled.
  await page.keyboard.down("Enter");
  await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  // Enter was not let go, so the browser reports this as a repeat of a held key. Even with the
  // button enabled, it must not confirm.
  await page.keyboard.down("Enter");
  await answer();
  expect(at.saves).toHaveLength(0);
  await page.keyboard.up("Enter");
  // After a release this is a fresh press, and the one that may save.
  await page.keyboard.down("Enter");
  await answer();
  await at.settled();
  expect(at.saves).toHaveLength(1);
});

test("Escape closes what lies on top, one at a time, and nothing while a save is under way", async () => {
  const { at, page, answer, asked } = await editing("invoice");
  await page.getByRole("button", { name: "Change item…" }).first().click();
  await answer();
  expect(await focused(page)).toBe("Search items");
  // The picker lies on top, so this Escape closes it alone, and the focus returns to the line's
  // quantity.
  await press(page, "Escape");
  await answer();
  expect(await focused(page)).toBe("Quantity (pcs)");
  await page.keyboard.type("2");
  await press(page, "Control+Enter");
  await answer();
  // Now the question about the amounts is on top. The editor stays open, with the focus still in
  // the quantity.
  await press(page, "Escape");
  await answer();
  expect(await focused(page)).toBe("Quantity (pcs)");
  await page.keyboard.type("0");
  // Held before the save is asked for, so that the save stays under way until release() is called.
  const release = at.service.hold(saveRoute("invoice"));
  await press(page, "Control+Enter");
  await answer();
  await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  await press(page, "Control+Enter");
  await answer();
  // Must do nothing. Had it asked to close, the count at the end would be 2 instead of 1.
  await press(page, "Escape");
  await answer();
  expect(at.editor?.saving).toBe(true);
  release();
  await at.settled();
  await answer();
  await press(page, "Escape");
  await answer();
  expect(at.editor).toBeNull();
  expect((await asked()).filter(name => name === "closeEdit")).toHaveLength(1); // A save that fails needs its editor.
});

test("whoever reopens a record types on where they were", async () => {
  const { at, page, answer } = await editing("quote");
  await page.getByLabel("Customer notes").focus();
  await page.keyboard.type("a");
  // Changed behind the editor's back after typing has begun, so the save meets a record that is no
  // longer the one it read.
  at.changeInZoho({ terms: "theirs" });
  await press(page, "Control+Enter");
  await answer();
  await at.settled();
  await answer();
  // The click takes the focus away from the notes, so finding it there at the end shows that it
  // was put back.
  await page.getByRole("button", { name: "Reopen" }).click();
  await answer();
  await at.settled();
  await answer();
  expect(await focused(page)).toBe("Customer notes");
});

test("whoever adds a line types on in it, and whoever moves or removes one goes on from there", async () => {
  const { page, answer } = await editing("quote");
  // Presses a key, lets the page answer and tells where the focus is, so that a step and its
  // result fit into one expectation.
  const step = async (keys: string) => {
    await press(page, keys);
    await answer();
    return focused(page);
  };
  await page.getByRole("button", { name: "Add line…" }).focus();
  expect([await step("Enter"), await step("Enter")]).toEqual(["Search items", "Search items"]); // Nothing is chosen yet.
  await page.keyboard.type("b36");
  await answer();
  expect(await step("Enter")).toBe("Quantity (pcs)");
  const lines = page.locator(".record-line");
  expect(await lines.count()).toBe(4);
  await lines.nth(3).getByRole("button", { name: "Move line 4 up" }).focus();
  // The focus goes with the moved line, whose button is now named after its new place.
  expect(await step("Enter")).toBe("Move line 3 up");
  await lines.nth(0).getByRole("button", { name: "Remove line 1" }).focus();
  // The next line has moved up and taken the number 1, so the same label now belongs to another
  // line.
  expect(await step("Enter")).toBe("Remove line 1");
  expect(await lines.count()).toBe(3);
});

test.each([
  { what: "the normal window", viewport: NORMAL, colorScheme: "light", worn: {} },
  { what: "the smallest window", viewport: SMALLEST, colorScheme: "dark", worn: {} },
  { what: "large text", viewport: SMALLEST, colorScheme: "light", worn: LARGE_TEXT },
] as const)("with $what each state of the sheet is whole and accessible", async ({ worn, ...options }) => {
  // The page opens with one state and then gets the others pushed, so each is drawn over the one
  // before, as in use.
  const first = { ...(await EDITORS.reading()), ...worn };
  const { page, push } = await pages.open("panel", first, { ...options, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(EDITORS)) {
    await push({ ...state, ...worn });
    // Zero means that the sheet itself has nothing to scroll; parts inside it may still scroll on
    // their own.
    const overflow = await page.locator(".editor-sheet").evaluate(sheet => sheet.scrollHeight - sheet.clientHeight);
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // which scrolls its text
    expect([overflow, cut], name).toEqual([0, []]);
    // Left out for large text and for the 200 lines, which are checked for their layout alone. The
    // comparison works by identity, so the table above must hold LARGE_TEXT itself and not a copy.
    if (worn !== LARGE_TEXT && name !== "long") expect(await barriers(page), name).toEqual([]);
  }
});
