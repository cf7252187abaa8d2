import { defaultTheme, type ThemeOptions } from "../../core/appearance/theme";
import { MAX_PICTURE } from "../../core/appearance/themePicture";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { memoryFiles } from "../computer/memoryFiles";
import { testModel } from "../people/models";

/** Data folder with saved appearance settings. */
export function filesWith(settings: object): ReturnType<typeof memoryFiles> {
  const saved = new TextEncoder().encode(JSON.stringify(settings));
  return memoryFiles(new Map([["appearance-v1.json", saved]]));
}

/** Appearance settings with the user's own theme in use. Only `options` differ from the default theme. */
export function withOwnTheme(options: Partial<ThemeOptions>): object {
  return { active: "custom:own", themes: [{ ...defaultTheme(), ...options, id: "custom:own" }] };
}

/** Largest picture that a theme may have. */
export const LARGEST_PICTURE =
  `data:image/png;base64,${btoa("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x04\0\0\0\x04\0")}`.padEnd(MAX_PICTURE - 2, "A");

/** Theme that the app's pages use with these appearance settings. */
export function wornWith(settings: object): Required<WornTheme> {
  const { themes } = testModel({ files: filesWith(settings) });
  return { theme: themes.style("desktop"), themeID: themes.shownTheme.id };
}
