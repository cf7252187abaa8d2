/*
 * Checks how a single edit changes a theme: a valid value ends up in its own field or colour, and
 * an invalid one leaves the contents as they were. The tests start from one shared default theme,
 * which the edit functions copy rather than modify. The picture and wallpaper fields are tested
 * together, because changing the first can switch the second.
 */
import { expect, test } from "vitest";
import { LARGEST_PICTURE } from "../../testing/records/themes";
import { defaultTheme } from "./theme";
import { editThemeField, withAutomaticColor, withColor, withLooksFrom } from "./themeEditing";

const THEME = defaultTheme();

test.each([
  ["name", " Dark  wal", { name: " Dark  wal" }],
  ["name", "😀".repeat(50), { name: "😀".repeat(40) }],
  ["description", "", { description: "" }],
  ["roundness", 5, { roundness: 2 }],
  ["caps", false, { caps: false }],
  ["buttons", "flat", { buttons: "flat" }],
  ["picture", LARGEST_PICTURE, { picture: LARGEST_PICTURE, wallpaper: "picture" }],
  ["picture", "data:image/gif;base64,AAAA", {}],
  ["roundness", "1", {}],
  ["name", 7, {}],
  ["light", { text: "#000000" }, {}],
  ["id", "custom:other", {}],
  ["v", 2, {}],
  ["__proto__", { caps: false }, {}],
])("%s can be edited to its own values only", (field, value, changes) => {
  // toEqual compares contents, so a row with empty changes proves that nothing was altered, not
  // that the same object came back.
  expect(editThemeField(THEME, field, value)).toEqual({ ...THEME, ...changes });
});

test("without its picture a theme has no picture as wallpaper, and keeps any other", () => {
  const shown = editThemeField(THEME, "picture", LARGEST_PICTURE);
  expect(editThemeField(shown, "picture", "")).toEqual(THEME);
  const hidden = editThemeField(shown, "wallpaper", "gradient");
  expect(editThemeField(hidden, "picture", "")).toEqual({ ...THEME, wallpaper: "gradient" });
});

test.each([
  { key: "accent", text: " #ABC ", color: "#aabbcc" },
  { key: "accent", text: "#aabbcc80", color: THEME.dark.accent },
  { key: "hover", text: "#AABBCC80", color: "#aabbcc80" },
  { key: "hover", text: "red", color: undefined },
] as const)("$key is $color after $text", ({ key, text, color }) => {
  const edited = withColor(THEME, "dark", key, text);
  expect(edited.dark[key]).toBe(color);
  // toBe compares identity here: editing the dark colours must not even copy the light ones.
  expect(edited.light).toBe(THEME.light);
});

test("an extra colour outlives new main colours, until it is automatic again", () => {
  // The link colour is set first, so it survives only as long as the palette made from the accent
  // has no link of its own.
  const edited = withLooksFrom(withColor(THEME, "light", "link", "#0000ff"), "#c80000", 0.5);
  expect(edited.light.link).toBe("#0000ff");
  expect(edited.dark.accent).not.toBe(THEME.dark.accent);
  expect(withAutomaticColor(edited, "light", "link").light).not.toHaveProperty("link");
});
