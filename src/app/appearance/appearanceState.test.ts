/*
 * These tests drive a whole test model through its theme library and check what appearanceState
 * then reports. They cover a theme from opening to saving, a save that fails on disk and is
 * written on a later tick, and the processor time of a long slider drag with large themes.
 */
import { expect, test, vi } from "vitest";
import { defaultTheme, MAX_THEMES } from "../../core/appearance/theme";
import { editThemeField } from "../../core/appearance/themeEditing";
import { processorTime } from "../../testing/computer/processorTime";
import { testModel } from "../../testing/people/models";
import { filesWith, LARGEST_PICTURE, withOwnTheme } from "../../testing/records/themes";
import { HeldFile } from "../storage/files";
import { appearanceState } from "./appearanceState";

test("the window follows a theme from its opening until it is saved", () => {
  const app = testModel({ files: filesWith(withOwnTheme({ base: "dark" })) });
  expect(appearanceState(app)).toMatchObject({
    ...{ editor: null, activeIsPreset: false, themeCount: "1 of 40 themes" },
    ...{ mode: "system", modeNote: "This theme is always dark.", lightFrom: "07:00" },
  });
  app.themes.customize();
  expect(appearanceState(app).editor).toMatchObject({ id: "custom:own", isUnsaved: false, canSave: true });
  app.themes.edit(draft => editThemeField(draft, "picture", LARGEST_PICTURE));
  const { editor } = appearanceState(app);
  expect(editor).toMatchObject({ isUnsaved: true, hasPicture: true, hasWallpaper: true });
  // The editor state reports the picture only as the flag hasPicture. Passing the data along would
  // make each state as large as the picture itself.
  expect(JSON.stringify(editor)).not.toContain("data:image");
  app.themes.saveDraft();
  expect(appearanceState(app)).toMatchObject({
    editor: { isUnsaved: false, saveNote: "All changes are saved." },
    themes: [{ isInUse: true, isEdited: true }],
    notice: "Saved “Quorvel 2” and put it in use.",
  });
});

test.each([
  { what: "another program has the file", at: "read", code: "EBUSY", reason: /Another program has the file open/ },
  { what: "the disk is full", at: "replace", code: "ENOSPC", reason: /The disk is full/ },
] as const)("no theme is called saved while $what", ({ at, code, reason }) => {
  vi.spyOn(console, "error").mockReturnValue();
  const files = filesWith(withOwnTheme({}));
  // The fault hits either reading or replacing a file, and the code decides which reason the
  // notice must give.
  const failing = vi.spyOn(files, at).mockImplementation(() => {
    throw Object.assign(new HeldFile(), { code });
  });
  const app = testModel({ files });
  app.themes.beginNew();
  app.themes.edit(draft => ({ ...draft, name: "Walnut" }));
  app.themes.saveDraft();
  const saveNote = "Your changes aren't saved on this PC yet.";
  expect(appearanceState(app)).toMatchObject({ editor: { saveNote }, notice: expect.stringMatching(reason) });
  failing.mockRestore();
  // With the real file method restored, one tick runs per entry in retriedFiles. After them the
  // draft must count as saved and the notice must be gone, without a second saveDraft call.
  for (const _ of app.options.storage.retriedFiles) app.tick();
  expect(appearanceState(app)).toMatchObject({ editor: { saveNote: "All changes are saved." }, notice: null });
});

test("a slider is dragged without a jerk, whatever the themes hold", () => {
  // The CSS line has 29 characters including its line break, so each theme carries 14,500
  // characters of CSS besides the largest picture.
  const options = { picture: LARGEST_PICTURE, customCSS: ".card { border-width: 2px; }\n".repeat(500) };
  const themes = Array.from({ length: MAX_THEMES }, (_, place) => ({
    ...{ ...defaultTheme(), ...options },
    id: `custom:t${place}`,
  }));
  const app = testModel({ files: filesWith({ themes, active: "custom:t3" }) });
  app.themes.customize();
  const start = processorTime();
  for (let step = 0; step < 100; step += 1) {
    // The value climbs from 0 to 1.75 in steps of 0.25, then restarts, so every step differs from
    // the one before.
    app.themes.edit(draft => editThemeField(draft, "roundness", (step % 8) / 4));
    app.themes.style("desktop");
    appearanceState(app);
  }
  // The limit covers all 100 steps, which leaves 25 per step on average for the edit, the style
  // and the state together.
  expect(processorTime() - start).toBeLessThan(2_500);
});
