import { readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { openSearchKeys, SHORTCUT_PRESETS } from "../../core/panel/openSearchKeys";
import { SearchMode } from "../../core/panel/searchMode";

const SOURCE = fileURLToPath(new URL("../..", import.meta.url));
const MODIFIERS = String.raw`(?:(?:Ctrl|Alt|Shift)\+)`;
/** Shortcuts in the key tables, such as "Ctrl+Shift+KeyC". */
const PRESSED = new RegExp(String.raw`(?:keys: |=== )"(${MODIFIERS}+[A-Z]\w+)"|"(${MODIFIERS}+[A-Z]\w+)": `, "g");
/** Shortcuts in texts for the user, such as "Ctrl+Shift+C". The palette writes "Mod" for Ctrl. */
const NAMED = new RegExp(String.raw`(?<![\w+])${MODIFIERS}+(?!Key|Digit)(?:[A-Z]?[a-z]+|[^\s"\`<)])`, "g");
const CAPS: Readonly<Record<string, string>> = { Comma: ",", BracketLeft: "[", BracketRight: "]" };
/** Shortcuts outside the key tables: of the browser, of the PDF viewer, and those that open the panel. */
const OTHERS = [
  ...["Shift+Tab", "Ctrl+9", "Ctrl+0", "Ctrl+plus", "Ctrl+minus"],
  ...SHORTCUT_PRESETS.map(openSearchKeys),
];

function capped(chord: string): string {
  return chord.replace(/(?:Key|Digit)?(\w+)$/, (_, key: string) => CAPS[key] ?? key);
}

test("each key that Help, a hover text, the palette or the tour names does something", () => {
  const files = readdirSync(SOURCE, { recursive: true, encoding: "utf8" }).filter(
    file => /\.tsx?$/.test(file) && !/^testing|^main.desktop|^core.bridge|\.test\./.test(file),
  );
  const pressed = new Set([...OTHERS, ...SearchMode.allCases.map(mode => capped(SearchMode.chord(mode)))]);
  const named = new Map<string, string>();
  for (const file of files) {
    const text = readFileSync(`${SOURCE}/${file}`, "utf8").replaceAll("Mod+", "Ctrl+");
    for (const [, row, entry = ""] of text.matchAll(PRESSED)) pressed.add(capped(row ?? entry));
    for (const [name] of text.replaceAll(PRESSED, "").matchAll(NAMED)) named.set(name, file);
  }
  expect(named.size).toBeGreaterThan(40);
  expect([...named].filter(([name]) => !pressed.has(name))).toEqual([]);
});
