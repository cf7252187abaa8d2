/*
 * Tests the theme library against in-memory files: drafts, copies, imports, deletion, settings
 * from another device, the schedule, and the cached style. Tests act on one library and, where
 * saving matters, open a second one on the same storage, which knows only what was written. Many
 * checks read `notice`, which the next action replaces, so the order of steps within a test
 * matters.
 */
import { expect, test, vi } from "vitest";
import { defaultAppearance } from "../../core/appearance/appearanceSettings";
import { presetByID } from "../../core/appearance/presets";
import { shareCode, themeFile } from "../../core/appearance/shareCode";
import { DEFAULT_THEME_ID, defaultTheme, MAX_THEMES, type Theme } from "../../core/appearance/theme";
import { withColor } from "../../core/appearance/themeEditing";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { forcedSchemeNow, SCHEDULE_CLASH, ThemeLibrary, themeBackground } from "./themeLibrary";

function own(slug: string, changes: Partial<Theme> = {}): Theme {
  return { ...defaultTheme(), id: `custom:${slug}`, name: slug, ...changes };
}

/**
 * The file is written before the library is made, because the constructor reads it. The first
 * theme is the one in use; without themes, `active` is undefined, JSON leaves it out, and the
 * library starts with the default settings.
 */
function libraryWith(...themes: readonly Theme[]) {
  const storage = new FileStorage("", memoryFiles());
  storage.write("appearance-v1.json", { themes, active: themes[0]?.id });
  const notify = vi.fn();
  const library = new ThemeLibrary(storage, notify);
  return { library, notify, storage, reloaded: () => new ThemeLibrary(storage, notify) };
}

/**
 * Exactly as many themes as the library allows, so that one more is refused. Their IDs run from
 * custom:t0 upwards.
 */
const FULL = Array.from({ length: MAX_THEMES }, (_, place) => own(`t${place}`));

test("a draft shows at once and is kept once saved, under a name of its own", () => {
  const { library, reloaded } = libraryWith(own("walnut"), own("birch"));
  library.customize(null);
  expect(library.hasUnsavedChanges).toBe(false);
  // The name collides with the other theme once its spaces and line break are gone, and the
  // description has spaces to collapse. Both are cleaned when the draft is saved, not while it is
  // edited.
  library.edit(draft => ({ ...draft, name: "  Birch\n", description: " Pale  wood ", buttons: "flat" }));
  expect(library.shownTheme.buttons).toBe("flat");
  expect(library.hasUnsavedChanges).toBe(true);
  // A second library still reads the old theme, because an edit changes the draft in memory and
  // writes nothing.
  expect(reloaded().shownTheme).toEqual(own("walnut"));

  expect(library.saveDraft()).toBe(true);
  // "Birch" differs from "birch" only in case, which counts as taken, so the name becomes "Birch
  // 2". The draft itself takes the cleaned texts; otherwise it would differ from its saved version
  // and seem unsaved.
  expect(library.draft).toEqual(own("walnut", { name: "Birch 2", description: "Pale wood", buttons: "flat" }));
  expect(library.hasUnsavedChanges).toBe(false);
  expect(reloaded().settings).toEqual(library.settings);

  library.edit(draft => ({ ...draft, buttons: "outline" }));
  library.discardDraft();
  // Discarding goes back to the last save, not to the theme as it was first opened, so the buttons
  // are flat.
  expect(library.shownTheme).toMatchObject({ id: "custom:walnut", buttons: "flat" });
  expect(library.settings.themes).toHaveLength(2);
});

test("a built-in theme is customized as a copy, which is no theme of the person's until it is saved", () => {
  const { library } = libraryWith();
  library.customize(null);
  expect(library.draft).toMatchObject({ id: expect.stringMatching(/^custom:/), name: "Quorvel 2" });
  // The copy is both the draft and the version it is compared with, so opening it counts as no
  // change.
  expect(library.hasUnsavedChanges).toBe(false);
  expect(library.settings).toEqual(defaultAppearance());
  library.saveDraft();
  expect(library.settings).toMatchObject({ themes: [library.draft], active: library.draft?.id });
});

test("a full library takes no more themes, but changes to those it has", () => {
  const { library } = libraryWith(...FULL);
  const before = library.settings;
  library.duplicate(defaultTheme());
  expect(library.notice).toBe("You have 40 themes. Delete one to make another.");
  library.importText(shareCode(own("imported")));
  expect(library.notice).toBe("You have 40 themes. Delete one to import another.");
  // Opening a copy works even in a full library. The limit applies when the draft is saved,
  // because its ID isn't among the saved themes.
  library.customize(defaultTheme());
  expect([library.canSaveDraft, library.saveDraft()]).toEqual([false, false]);
  expect(library.notice).toBe("You have 40 themes. Delete one to save this one.");
  // Compares identity, not content: none of the refused actions may have replaced the settings
  // object.
  expect(library.settings).toBe(before);

  // The unsaved copy from before gives way without a question, since nothing in it was edited.
  library.customize(library.theme("custom:t7"));
  library.edit(draft => ({ ...draft, name: "Oak" }));
  expect([library.canSaveDraft, library.saveDraft()]).toEqual([true, true]);
  // A saved theme is replaced at its own place, so the order of the list stays and the count
  // remains at the maximum.
  expect(library.settings.themes.map(theme => theme.name)).toEqual(
    FULL.map(({ name }) => (name === "t7" ? "Oak" : name)),
  );
});

test("a copy gets an ID and a name of its own and is put in use", () => {
  const { library, reloaded } = libraryWith(own("walnut"));
  // Opens a draft without changes. Adding a theme has to close it, or the draft would go on hiding
  // the theme that was just put in use.
  library.customize();
  library.duplicate(own("walnut"));
  expect(library.notice).toBe("Added “walnut 2” to your themes and put it in use.");
  expect(library.shownTheme.name).toBe("walnut 2");
  // The code is found in the middle of a message. Names are compared without regard to case, and
  // "walnut" and "walnut 2" are taken, so "WALNUT" becomes "WALNUT 3".
  library.importText(`Try this one: ${shareCode(own("imported", { name: "WALNUT" }))}\nIt's warm.`);
  expect(library.notice).toBe("Imported “WALNUT 3” and put it in use.");
  expect(new Set(library.settings.themes.map(theme => theme.id)).size).toBe(3);
  expect(reloaded().shownTheme).toEqual(library.settings.themes[2]);
});

test("an import says that a theme brings rules of its own", () => {
  const { library } = libraryWith();
  library.importText(themeFile(own("imported", { name: "Birch", customCSS: "button { display: none }" })));
  expect(library.notice).toBe(
    "Imported “Birch” and put it in use. It brings rules of its own, which may draw backgrounds, lines, and shadows.",
  );
});

test("nothing that is added takes the place of a draft with changes", () => {
  const { library } = libraryWith(own("walnut"));
  library.customize();
  library.edit(draft => ({ ...draft, buttons: "flat" }));
  const { draft } = library;
  // Does nothing and says nothing, so the notice checked below comes from `customize`.
  library.duplicate(defaultTheme());
  library.customize(defaultTheme());
  expect(library.notice).toBe("Save or discard the theme you're customizing first.");
  // Unlike a duplicate, an import is still added while a draft has changes. It just isn't put in
  // use, and the notice ends differently.
  library.importText(themeFile(own("imported", { name: "Birch" })));
  expect(library.notice).toBe("Imported “Birch”. Save or discard the theme you're customizing to use it.");
  expect(library.draft).toBe(draft);
  library.discardDraft();
  expect(library.shownTheme).toEqual(own("walnut"));
  expect(library.settings.themes.map(({ name }) => name)).toEqual(["walnut", "Birch"]);
});

test("what is no theme isn't imported, and a sentence says so", () => {
  const { library } = libraryWith(own("walnut"));
  const before = library.settings;
  // The last text is a real share code that lacks its final nine characters, as when somebody
  // copies too little.
  for (const text of ["", "Look at my theme!", shareCode(own("shared")).slice(0, -9)]) {
    // Clears the notice, so that a sentence left by the previous text can't satisfy the check.
    library.say(null);
    library.importText(text);
    expect(library.notice).toMatch(/^That isn't a Tessan theme\./);
  }
  expect(library.settings).toBe(before);
});

test("without the theme in use the default theme is used, even while the deleted one was customized", () => {
  const { library, reloaded } = libraryWith(own("walnut"), own("birch"));
  library.customize(null);
  library.delete("custom:walnut");
  expect(library.draft).toBeNull();
  expect(library.shownTheme.id).toBe(DEFAULT_THEME_ID);
  // Built-in themes aren't among the saved ones, so this returns early and leaves the notice of
  // the previous deletion in place.
  library.delete("preset:navy");
  expect(library.notice).toBe("Deleted “walnut”.");
  expect(reloaded().settings).toEqual({ ...defaultAppearance(), themes: [own("birch")] });
});

test("a theme that a page stood still with is kept and not in use, and a draft of it goes on without its rules", () => {
  const { library, reloaded } = libraryWith(own("walnut", { customCSS: ".card{background:red}", buttons: "flat" }));
  library.use("custom:walnut");
  library.customize();
  expect(library.abandonShownTheme()).toBe("walnut");
  // The draft is still what is shown. It has lost the CSS that may have stopped the page but keeps
  // its other values.
  expect(library.shownTheme).toMatchObject({ customCSS: "", buttons: "flat" });
  // A restart must not show the theme again, so the default is in use on disk, while the saved
  // theme keeps its rules.
  expect(reloaded().shownTheme.id).toBe(DEFAULT_THEME_ID);
  expect(reloaded().theme("custom:walnut")).toMatchObject({ customCSS: ".card{background:red}" });
  library.discardDraft();
  // With the draft gone, the default theme is shown. It isn't the person's own, so there is
  // nothing to abandon and no name to return.
  expect(library.abandonShownTheme()).toBeNull();
});

test("another device's settings end no changes that are being made here", () => {
  const { library } = libraryWith(own("walnut"));
  const settings = (...themes: readonly Theme[]) => ({ ...defaultAppearance(), themes });
  library.customize();
  // The draft has no edits yet, so it simply becomes the other device's version.
  library.replace(settings(own("walnut", { buttons: "flat" })));
  expect(library.draft?.buttons).toBe("flat");
  library.edit(draft => withColor({ ...draft, caps: false }, "dark", "accent", "#112233"));
  const theirs = own("walnut", { buttons: "flat", grain: true });
  // Both sides have now changed the theme. The merge compares the draft with the version it
  // started from and puts just those edits on the incoming theme, so even two colours of the same
  // scheme come from different devices.
  library.replace(settings(withColor(theirs, "dark", "background", "#010203")));
  expect(library.draft).toMatchObject({ caps: false, grain: true, dark: { accent: "#112233", background: "#010203" } });
  // The other device deleted the theme. The draft has edits, so it stays, and saving it adds the
  // theme again.
  library.replace(settings());
  expect(library.draft).toMatchObject({ buttons: "flat", caps: false });
  expect([library.hasUnsavedChanges, library.saveDraft()]).toEqual([true, true]);
  expect(library.settings.themes).toHaveLength(1);
  // The same deletion after saving: no edits are at stake, so the draft closes.
  library.replace(settings());
  expect(library.draft).toBeNull();
});

test("the style is built again only for another theme or other settings", () => {
  const { library } = libraryWith(own("walnut"));
  const { themes } = library.settings;
  const style = library.style("desktop");
  library.say("Saved");
  // A notice changes neither the theme nor the settings object, so the cached style itself is
  // returned.
  expect(library.style("desktop")).toBe(style);

  library.update({ textSize: 1.23, boldText: true });
  expect(library.style("desktop").shared["--text-scale"]).toBe("1.25");
  expect(library.settings.active).toBe("custom:walnut");
  // The same array must come back, because `update` puts the themes back as they were and doesn't
  // check them again.
  expect(library.settings.themes).toBe(themes);

  library.customize(presetByID("preset:navy"));
  expect(library.style("desktop").looks.dark["--background"]).toBe(presetByID("preset:navy")?.dark.background);
  library.discardDraft();
  library.resetAccessibility();
  // Equal but not identical: the settings object is a new one, so the style was built again with
  // the same values.
  expect(library.style("desktop")).toEqual(style);
});

test("light and dark can't begin at the same time", () => {
  const { library, reloaded } = libraryWith();
  // Light begins at 420 by default, which is 7:00 in minutes after midnight, so dark can't begin
  // then.
  expect(library.setSchedule("darkFrom", 420)).toBe(false);
  expect(library.notice).toBe(SCHEDULE_CLASH);
  expect(library.setSchedule("darkFrom", 1200)).toBe(true);
  expect(library.notice).toBeNull();
  // Setting the time that already holds reports no change.
  expect(library.setSchedule("darkFrom", 1200)).toBe(false);
  expect(reloaded().settings).toMatchObject({ lightFrom: 420, darkFrom: 1200 });
});

test("a choice that can't be saved holds, and everyone hears of it", () => {
  const { library, notify, storage } = libraryWith(own("walnut"));
  const logged = vi.spyOn(console, "error").mockReturnValue();
  // Replaced after the library was set up, because the helper needs a working `write` for its
  // first file.
  vi.spyOn(storage, "write").mockImplementation(() => {
    throw new Error("The disk is full");
  });
  library.use("preset:navy");
  // The choice holds in memory although writing it failed, and the error doesn't reach the caller.
  expect(library.shownTheme.id).toBe("preset:navy");
  expect(notify).toHaveBeenCalledOnce();
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

test("the schedule goes by the clock on the wall", () => {
  // Months count from 0, so 6 is July. The date is made and read in local time: 6:59 is minute
  // 419, one before light begins at 420.
  const schemeAt = (hour: number, minute: number) =>
    forcedSchemeNow("scheduled", defaultTheme(), defaultAppearance(), new Date(2026, 6, 1, hour, minute));
  expect([schemeAt(6, 59), schemeAt(7, 0), schemeAt(19, 0)]).toEqual(["dark", "light", "dark"]);
});

test("a window opens in the colour that its page will draw", () => {
  const { library } = libraryWith();
  // `increased` stands for contrast that is asked for outside the library's own settings; either
  // source is enough.
  const background = (increased: boolean) => themeBackground(library.shownTheme, library.settings, "dark", increased);
  const drawn = (look: "dark" | "darkIncreased") => library.style("desktop").looks[look]["--background"];
  expect([background(false), background(true)]).toEqual([drawn("dark"), drawn("darkIncreased")]);
  library.update({ increaseContrast: true });
  // With the setting on, the page's ordinary dark look has increased contrast too, so the window
  // must match it without `increased`.
  expect(background(false)).toBe(drawn("dark"));
});
