import { base64url, fromBase64url } from "../values/base64";
import { canonicalJSON } from "../values/canonicalJSON";
import { objectValue } from "../values/json";
import { type Theme, themeObject } from "./theme";
import { IMPORTED_THEME_ID, normalizeTheme } from "./themeReader";

/** Maximum size of an imported theme: in UTF-16 units for a text, in bytes for a file. */
export const MAX_IMPORT_LENGTH = 384 * 1024;
const SHARE_PREFIX = "quorvel-theme:v1.";
const SHARE_CODE = /quorvel-theme:v1\.([\w-]{8,})/;

/**
 * Encodes a theme as one line of text, to be sent in a message. Leaves out the ID, so that equal themes have equal
 * codes.
 */
export function shareCode(theme: Theme): string {
  return SHARE_PREFIX + base64url(new TextEncoder().encode(sharedJSON(theme)));
}

export function themeFile(theme: Theme): string {
  return `${JSON.stringify(JSON.parse(sharedJSON(theme)), null, 2)}\n`;
}

/** Replaces characters that Windows doesn't allow in file names. */
export function themeFileName({ name }: Theme): string {
  return `${name.replace(/[\\/:*?"<>|]/g, "-")}.json`;
}

function sharedJSON(theme: Theme): string {
  return canonicalJSON(themeObject(theme, false));
}

/** Reads a theme file's text, or a message that contains a share code. Null if there is no valid theme. */
export function themeFromText(text: string): Theme | null {
  if (text.length > MAX_IMPORT_LENGTH) return null;
  const shared = sharedValue(text);
  const theme = hasColors(shared) ? normalizeTheme(shared) : null;
  return theme && { ...theme, id: IMPORTED_THEME_ID };
}

/**
 * True if the value contains a theme's colours. Other JSON files are rejected, because they would be read as the
 * default theme.
 */
function hasColors(value: unknown): boolean {
  const { light, dark } = objectValue(value) ?? {};
  return objectValue(light) !== null || objectValue(dark) !== null;
}

function sharedValue(text: string): unknown {
  const [, code] = SHARE_CODE.exec(text) ?? [];
  try {
    if (code === undefined) return JSON.parse(text.trim());
    const bytes = fromBase64url(code);
    return bytes && JSON.parse(new TextDecoder("utf-8", { fatal: true }).decode(bytes));
  } catch {
    return null;
  }
}
