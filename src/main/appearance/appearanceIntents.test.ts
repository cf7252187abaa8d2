/*
 * Sends intents by name to the Appearance window's table, as the window's page would, and checks
 * the themes, notices and questions that follow. `appearanceWindow` builds a model with one custom
 * theme and replaces the dialogs: message boxes take their answers from a list, and file dialogs
 * use what the test puts in `files`. The order of the presses therefore has to match the order in
 * which the boxes open. Theme files are really written to and read from a temporary folder.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { themeFromText } from "../../core/appearance/shareCode";
import { DEFAULT_THEME_ID } from "../../core/appearance/theme";
import { testModel } from "../../testing/people/models";
import { filesWith, LARGEST_PICTURE, withOwnTheme } from "../../testing/records/themes";
import { answerRequest } from "../bridge/dispatch";
import type { ChosenFile, Question } from "../desktop/desktop";
import { appearanceIntents, mayCloseAppearance } from "./appearanceIntents";

const OWN = "custom:own";
const RED = [200, 0, 0, 255];

/** Appearance window of a user with one custom theme. The user answers dialogs with `presses`, then with Escape. */
function appearanceWindow(...presses: string[]) {
  const copied: string[] = [];
  const app = testModel({ files: filesWith(withOwnTheme({ buttons: "flat" })), copied });
  const asked: string[] = [];
  // Tests change these after the window is made. That works because the dialogs read them only
  // when they open.
  const files: { folder: string; chosen: ChosenFile | null } = { folder: "", chosen: null };
  const dialogs = {
    ask: async ({ message, buttons, cancelButton }: Omit<Question, "title">) => {
      asked.push(message);
      const pressed = presses.shift();
      // The answer is the position of the button: “Cancel” among “Delete” and “Cancel” gives 1.
      // Without a press left, the box is cancelled, as Escape would do.
      return pressed === undefined ? cancelButton : buttons.indexOf(pressed);
    },
    openFile: async () => files.chosen,
    saveFile: async ({ suggestion }: { readonly suggestion: string }) => join(files.folder, suggestion),
  };
  const intents = appearanceIntents(app, dialogs);
  return {
    ...{ app, themes: app.themes, copied, asked, files },
    send: (name: string, ...args: readonly unknown[]) => answerRequest(intents, name, args),
    close: () => mayCloseAppearance(app, dialogs),
  };
}

test("changes of a theme are given up only by somebody who says so", async () => {
  const { send, themes, asked, close } = appearanceWindow("Keep Editing", "Cancel", "Discard Changes");
  await send("customize", null);
  await send("edit", "name", "Walnut");
  // Neither this call nor the next one opens a box. The theme is the draft's own, and customizing
  // another theme leaves a changed draft in place.
  await send("useTheme", OWN);
  await send("customize", "preset:navy");
  await send("useTheme", "preset:navy");
  // “Keep Editing” has answered the line before, and “Cancel” answers `close`, so the draft is
  // still there.
  expect([await close(), themes.draft?.name]).toEqual([false, "Walnut"]);
  await send("useTheme", "preset:navy");
  expect(themes.shownTheme.id).toBe("preset:navy");
  expect(themes.theme(OWN)?.name).toBe("Quorvel");
  expect(asked).toEqual([
    "Discard your changes to “Walnut”?",
    "Save your changes to “Walnut”?",
    "Discard your changes to “Walnut”?",
  ]);
  // The presses are used up, so a question here would be cancelled and `close` would give false.
  // True shows that no changes were left to ask about.
  expect(await close()).toBe(true);
});

test("a new theme begins as the one in use, and leaves it as it was", async () => {
  const { send, themes } = appearanceWindow();
  await send("newTheme");
  await send("edit", "buttons", "outline");
  await send("saveDraft");
  // The name “Quorvel” is taken, so the new theme gets a number, and the outline buttons don't
  // reach the first theme.
  expect(themes.settings.themes.map(({ name, buttons }) => [name, buttons])).toEqual([
    ["Quorvel", "flat"],
    ["Quorvel 2", "outline"],
  ]);
});

test.each([
  { pressed: "Save", name: "Walnut" },
  { pressed: "Don't Save", name: "Quorvel" },
])("the window closes after $pressed, and the theme is called $name", async ({ pressed, name }) => {
  const { send, themes, close } = appearanceWindow(pressed);
  await send("customize", OWN);
  await send("edit", "name", "Walnut");
  // The draft is null after either answer, because closing ends it even when it has just been
  // saved.
  expect([await close(), themes.draft, themes.shownTheme.name]).toEqual([true, null, name]);
});

test("a theme is deleted once somebody has said so, and a built-in one never", async () => {
  const { send, themes, asked } = appearanceWindow("Cancel", "Delete");
  await send("deleteTheme", "preset:navy");
  // No box opened for the built-in theme, so “Cancel” is still left for the first attempt at the
  // custom one.
  expect(asked).toEqual([]);
  await send("deleteTheme", OWN);
  expect(themes.shownTheme.id).toBe(OWN);
  await send("deleteTheme", OWN);
  // The deleted theme was in use, so the default one takes its place.
  expect(themes.shownTheme.id).toBe(DEFAULT_THEME_ID);
});

test("a theme is shared as the windows show it, saved or not, and comes back from its code and its file", async () => {
  const { send, themes, copied, files } = appearanceWindow();
  const folder = mkdtempSync(join(tmpdir(), "tessan-theme-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  files.folder = folder;
  await send("customize", "preset:navy");
  // A slash and a colon can't stand in a Windows file name. The suggested name has hyphens in
  // their place, while the theme in the file keeps its own name.
  await send("edit", "name", "A/B: C");
  // The draft isn't saved at this point, so copying and exporting by this ID show that unsaved
  // themes can be shared.
  const id = themes.draft?.id;
  await send("copyShareCode", id);
  expect(themeFromText(copied[0] ?? "")?.name).toBe("A/B: C");
  await send("exportTheme", id);
  expect(themes.notice).toBe("Saved “A/B: C” to A-B- C.json.");
  await send("discardDraft");

  // The draft is gone by now, so the name can come only from the file.
  files.chosen = { name: "A-B- C.json", bytes: readFileSync(join(folder, "A-B- C.json")) };
  await send("importThemeFile");
  expect(themes.shownTheme.name).toBe("A/B: C");
  await send("importTheme", copied[0]);
  // The theme from the file already has this name, so the one from the code gets a number.
  expect(themes.shownTheme.name).toBe("A/B: C 2");

  // Null bytes stand for a chosen file whose contents the dialog didn't give.
  files.chosen = { name: "film.json", bytes: null };
  await send("importThemeFile");
  expect(themes.notice).toMatch(/^Couldn't read that file as a theme/);
  // This folder doesn't exist, so writing the file fails.
  files.folder = join(folder, "missing");
  await send("exportTheme", OWN);
  expect(themes.notice).toBe("Couldn't save the theme file. Choose another folder.");
});

test("a picture lands only in the draft that it was chosen for", async () => {
  const { send, themes } = appearanceWindow();
  await send("customize", OWN);
  // Customizing the same theme again begins another session. The theme's ID couldn't tell the two
  // drafts apart, but the session can.
  const { draftSession } = themes;
  await send("discardDraft");
  await send("customize", OWN);
  await send("pictureFor", draftSession, LARGEST_PICTURE);
  await send("generateFromPicture", RED, 0.5, draftSession);
  expect(themes.hasUnsavedChanges).toBe(false);
  // One pixel whose four values are zero is transparent. It passes as a sample but has no color to
  // take, which the user is told.
  await send("generateFromPicture", [0, 0, 0, 0], 0.5, themes.draftSession);
  expect(themes.notice).toBe("That picture has no colors to make a theme from.");
  await send("pictureFor", themes.draftSession, LARGEST_PICTURE);
  await send("generateFromPicture", RED, 0.5, themes.draftSession);
  expect(themes.draft).toMatchObject({ wallpaper: "picture", picture: LARGEST_PICTURE });
  expect(themes.draft?.light.accent).not.toBe(themes.theme(OWN)?.light.accent);
});

test("the schedule and the accessibility options change", async () => {
  const { send, app } = appearanceWindow();
  await send("setAppearance", "scheduled");
  await send("setSchedule", "darkFrom", "20:30");
  await send("setAccess", "textSize", 1.2);
  await send("setAccess", "boldText", true);
  expect(app.preferences.current.appearance).toBe("scheduled");
  // 20:30 is kept as minutes since midnight: 20 × 60 + 30 = 1230. Resetting the accessibility
  // options below leaves it alone.
  expect(app.themes.settings).toMatchObject({ darkFrom: 1230, textSize: 1.2, boldText: true });
  await send("resetAccess");
  expect(app.themes.settings).toMatchObject({ darkFrom: 1230, textSize: 1, boldText: false });
});

// Each row is an intent with arguments that it has to refuse. `constructor` and `__proto__` are
// there because a plain property lookup finds them on ordinary objects. The long array has 65,540
// values, one pixel more than the 65,536 allowed.
test.each<[string, ...unknown[]]>([
  ["useTheme", "custom:other"],
  ["customize", undefined],
  ["duplicate", ["preset:navy"]],
  ["edit", "id", "custom:other"],
  ["setColor", "constructor", "text", "#000000"],
  ["setColor", "light", "__proto__", "#000000"],
  ["clearColor", "light", "text"],
  ["generate", "red", 0.5],
  ["generate", "#ff0000", "1"],
  ["generateFromPicture", [...RED, "0"], 0.5, 1],
  ["generateFromPicture", Array(4 * 128 * 128 + 4).fill(255), 0.5, 1],
  ["setAppearance", "Dark"],
  ["setSchedule", "textSize", "07:00"],
  ["setSchedule", "darkFrom", "24:00"],
  ["setAccess", "textSize", "18"],
  ["setAccess", "themes", true],
])("%s changes nothing when it is asked for wrongly", async (name, ...args) => {
  const { send, app } = appearanceWindow();
  // A draft has to be open, so that a wrong edit would have something to change.
  app.themes.customize();
  const { draft, settings } = app.themes;
  const { current } = app.preferences;
  await send(name, ...args);
  expect([app.themes.draft, app.themes.settings, app.preferences.current]).toEqual([draft, settings, current]);
});
