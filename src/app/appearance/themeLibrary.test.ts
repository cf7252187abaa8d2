import { expect, test, vi } from "vitest";
import { defaultAppearance } from "../../core/appearance/appearanceSettings";
import { presetByID } from "../../core/appearance/presets";
import { DEFAULT_THEME_ID, defaultTheme, MAX_THEMES, type Theme } from "../../core/appearance/theme";
import { memoryFiles } from "../../testing/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { forcedSchemeNow, SCHEDULE_CLASH, ThemeLibrary, themeBackground } from "./themeLibrary";

function own(slug: string, changes: Partial<Theme> = {}): Theme {
  return { ...defaultTheme(), id: `custom:${slug}`, name: slug, ...changes };
}

function libraryWith(...themes: readonly Theme[]) {
  const storage = new FileStorage("", memoryFiles());
  storage.write("appearance-v1.json", { themes, active: themes[0]?.id });
  const notify = vi.fn();
  const library = new ThemeLibrary(storage, notify);
  return { library, notify, storage, reloaded: () => new ThemeLibrary(storage, notify) };
}

const FULL = Array.from({ length: MAX_THEMES }, (_, place) => own(`t${place}`));

test("a draft shows at once and is kept once saved, under a name of its own", () => {
  const { library, reloaded } = libraryWith(own("walnut"), own("birch"));
  library.customize(null);
  expect(library.hasUnsavedChanges).toBe(false);
  library.edit(draft => ({ ...draft, name: "  Birch\n", description: " Pale  wood ", buttons: "flat" }));
  expect(library.shownTheme.buttons).toBe("flat");
  expect(library.hasUnsavedChanges).toBe(true);
  expect(reloaded().shownTheme).toEqual(own("walnut"));

  expect(library.saveDraft()).toBe(true);
  expect(library.draft).toEqual(own("walnut", { name: "Birch 2", description: "Pale wood", buttons: "flat" }));
  expect(library.hasUnsavedChanges).toBe(false);
  expect(reloaded().settings).toEqual(library.settings);

  library.edit(draft => ({ ...draft, buttons: "outline" }));
  library.discardDraft();
  expect(library.shownTheme).toMatchObject({ id: "custom:walnut", buttons: "flat" });
  expect(library.settings.themes).toHaveLength(2);
});

test("a built-in theme is customized as a copy, which is no theme of the person's until it is saved", () => {
  const { library } = libraryWith();
  library.customize(null);
  expect(library.draft).toMatchObject({ id: expect.stringMatching(/^custom:/), name: "Quorvel 2" });
  expect(library.hasUnsavedChanges).toBe(false);
  expect(library.settings).toEqual(defaultAppearance());
  library.saveDraft();
  expect(library.settings).toMatchObject({ themes: [library.draft], active: library.draft?.id });
});

test("a full library takes no more themes, but changes to those it has", () => {
  const { library } = libraryWith(...FULL);
  const before = library.settings;
  expect(library.duplicate(defaultTheme())).toBeNull();
  expect(library.addImported(own("imported"))).toBeNull();
  library.customize(defaultTheme());
  expect(library.saveDraft()).toBe(false);
  expect(library.settings).toBe(before);

  library.customize(library.theme("custom:t7"));
  library.edit(draft => ({ ...draft, name: "Oak" }));
  expect(library.saveDraft()).toBe(true);
  expect(library.settings.themes.map(theme => theme.name)).toEqual(
    FULL.map(({ name }) => (name === "t7" ? "Oak" : name)),
  );
});

test("a copy gets an ID and a name of its own and is put in use", () => {
  const { library, reloaded } = libraryWith(own("walnut"));
  const copies = [library.duplicate(own("walnut")), library.addImported(own("imported", { name: "WALNUT" }))];
  expect(copies.map(copy => copy?.name)).toEqual(["walnut 2", "WALNUT 3"]);
  expect(new Set(library.settings.themes.map(theme => theme.id)).size).toBe(3);
  expect(reloaded().shownTheme).toEqual(copies[1]);
});

test("without the theme in use the default theme is used, even while the deleted one was customized", () => {
  const { library, reloaded } = libraryWith(own("walnut"), own("birch"));
  library.customize(null);
  library.delete("custom:walnut");
  expect(library.draft).toBeNull();
  expect(library.shownTheme.id).toBe(DEFAULT_THEME_ID);
  expect(reloaded().settings).toEqual({ ...defaultAppearance(), themes: [own("birch")] });
});

test.each([
  { what: "a short colour", key: "accent", text: " #ABC ", color: "#aabbcc" },
  { what: "a translucent main colour", key: "accent", text: "#aabbcc80", color: defaultTheme().dark.accent },
  { what: "a translucent extra colour", key: "hover", text: "#AABBCC80", color: "#aabbcc80" },
  { what: "no colour", key: "hover", text: "red", color: undefined },
] as const)("$what for $key gives $color", ({ key, text, color }) => {
  const { library } = libraryWith(own("walnut"));
  library.customize(null);
  library.setColor("dark", key, text);
  expect(library.draft?.dark[key]).toBe(color);
  expect(library.draft?.light).toEqual(defaultTheme().light);
});

test("an extra colour is automatic again once cleared, and outlives new main colours", () => {
  const { library } = libraryWith(own("walnut"));
  library.customize(null);
  library.setColor("light", "link", "#0000ff");
  expect(library.generateFromPicture([0, 0, 0, 0], 0.5)).toBe(false);
  expect(library.draft?.light.accent).toBe(defaultTheme().light.accent);
  expect(library.generateFromPicture([200, 0, 0, 255], 0.5)).toBe(true);
  expect(library.draft?.light.accent).not.toBe(defaultTheme().light.accent);
  expect(library.draft?.light.link).toBe("#0000ff");
  library.clearColor("light", "link");
  expect(library.draft?.light).not.toHaveProperty("link");
});

test("the style is built again only for another theme or other settings", () => {
  const { library } = libraryWith(own("walnut"));
  const { themes } = library.settings;
  const style = library.style("desktop");
  library.say("Saved");
  expect(library.style("desktop")).toBe(style);

  library.update({ textSize: 1.23, boldText: true });
  expect(library.style("desktop").shared["--text-scale"]).toBe("1.25");
  expect(library.settings.active).toBe("custom:walnut");
  expect(library.settings.themes).toBe(themes);

  library.customize(presetByID("preset:navy"));
  expect(library.style("desktop").looks.dark["--background"]).toBe(presetByID("preset:navy")?.dark.background);
  library.discardDraft();
  library.resetAccessibility();
  expect(library.style("desktop")).toEqual(style);
});

test("light and dark can't begin at the same time", () => {
  const { library, reloaded } = libraryWith();
  expect(library.setSchedule("darkFrom", 420)).toBe(false);
  expect(library.notice).toBe(SCHEDULE_CLASH);
  expect(library.setSchedule("darkFrom", 1200)).toBe(true);
  expect(library.notice).toBeNull();
  expect(library.setSchedule("darkFrom", 1200)).toBe(false);
  expect(reloaded().settings).toMatchObject({ lightFrom: 420, darkFrom: 1200 });
});

test("a choice that can't be saved holds, and everyone hears of it", () => {
  const { library, notify, storage } = libraryWith(own("walnut"));
  const logged = vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(storage, "write").mockImplementation(() => {
    throw new Error("The disk is full");
  });
  library.onSaved = vi.fn();
  library.use("preset:navy");
  expect(library.shownTheme.id).toBe("preset:navy");
  expect(library.onSaved).toHaveBeenCalledOnce();
  expect(notify).toHaveBeenCalledOnce();
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

test("the schedule goes by the clock on the wall", () => {
  const schemeAt = (hour: number, minute: number) =>
    forcedSchemeNow("scheduled", defaultTheme(), defaultAppearance(), new Date(2026, 6, 1, hour, minute));
  expect([schemeAt(6, 59), schemeAt(7, 0), schemeAt(19, 0)]).toEqual(["dark", "light", "dark"]);
});

test("a window opens in the colour that its page will draw", () => {
  const { library } = libraryWith();
  const background = (increased: boolean) => themeBackground(library.shownTheme, library.settings, "dark", increased);
  const drawn = (look: "dark" | "darkIncreased") => library.style("desktop").looks[look]["--background"];
  expect([background(false), background(true)]).toEqual([drawn("dark"), drawn("darkIncreased")]);
  library.update({ increaseContrast: true });
  expect(background(false)).toBe(drawn("dark"));
});
