/*
 * Checks that a theme survives being shared as a code or a file, and that damaged or foreign texts
 * give null. The cases share one theme and its code.
 */
import { expect, test } from "vitest";
import { base64url } from "../values/base64";
import { MAX_IMPORT_LENGTH, shareCode, themeFile, themeFromText } from "./shareCode";
import { defaultTheme, type Theme } from "./theme";

/**
 * The ID has to equal the one that `themeFromText` assigns, because shared texts contain none. The
 * accents and the emoji show whether text survives the encoding as UTF-8.
 */
const THEME: Theme = {
  ...defaultTheme(),
  id: "custom:imported",
  name: "Noyer foncé 😀",
  dark: { ...defaultTheme().dark, scrim: "#00000080" },
  wallpaperStrength: 0.35,
  customCSS: '.card::after { content: "é" }',
};
const CODE = shareCode(THEME);

/**
 * Wraps any content in a well-formed code, so that a case fails only after the base64 is decoded.
 */
function codeOf(text: string | Uint8Array): string {
  return `quorvel-theme:v1.${base64url(Buffer.from(text))}`;
}

// The closing quotation mark ends the code, as the pattern takes only word characters and hyphens.
// `trim` removes the byte order mark, which `JSON.parse` would reject.
test.each([
  ["a share code", CODE],
  ["a message around one", `Try this: “${CODE}”\nSee you!`],
  ["a theme file", themeFile(THEME)],
  ["a file from an editor", `\ufeff${themeFile(THEME)}\r\n`],
])("%s gives the theme again", (_, text) => expect(themeFromText(text)).toEqual(THEME));

// "damaged1" has just the eight characters that the pattern needs, so that file is read as a code.
// The last text is valid but for its length: its padding would be trimmed away.
test.each([
  ["a code cut short", CODE.slice(0, -9)],
  ["a code with a space in it", `${CODE.slice(0, 100)} ${CODE.slice(100)}`],
  ["a code with a letter changed", codeOf(JSON.stringify(THEME).replace(":", ";"))],
  ["a code that isn't UTF-8", codeOf(Buffer.from(JSON.stringify(THEME), "latin1"))],
  ["a damaged code in a theme file", JSON.stringify({ ...THEME, name: "quorvel-theme:v1.damaged1" })],
  ["a code of something else", codeOf("[1,2,3,4]")],
  ["another program's file", '{ "name": "tsconfig", "files": [] }'],
  ["any other text", "Walnut"],
  ["too long a text", themeFile(THEME).padEnd(MAX_IMPORT_LENGTH + 1)],
])("%s is no theme", (_, text) => expect(themeFromText(text)).toBeNull());

test("what is shared depends neither on the ID nor on the order of the members", () => {
  const members = Object.entries({ ...THEME, id: "custom:other" }).reverse();
  const same = Object.fromEntries(members) as unknown as Theme;
  expect(shareCode(same)).toBe(CODE);
  expect(themeFile(same)).toBe(themeFile(THEME));
  // Sorted members put "avatarRing" first in the file and "accent" first in a palette.
  expect(themeFile(THEME)).toMatch(/^{\n {2}"avatarRing": "none",\n.*\n {2}"dark": {\n {4}"accent": .*\n}\n$/s);
});
