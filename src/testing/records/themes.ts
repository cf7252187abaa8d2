import { defaultTheme, type ThemeOptions } from "../../core/appearance/theme";
import { MAX_PICTURE } from "../../core/appearance/themePicture";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { memoryFiles } from "../computer/memoryFiles";
import { testModel } from "../people/models";

/** A data folder with these appearance settings in it. */
export function filesWith(settings: object): ReturnType<typeof memoryFiles> {
  const saved = new TextEncoder().encode(JSON.stringify(settings));
  return memoryFiles(new Map([["appearance-v1.json", saved]]));
}

/** Settings with a theme of the person's own in use, which differs from the default in these options. */
export function withOwnTheme(options: Partial<ThemeOptions>): object {
  return { active: "custom:own", themes: [{ ...defaultTheme(), ...options, id: "custom:own" }] };
}

/** As long as a theme's picture may be. */
export const LARGEST_PICTURE =
  `data:image/png;base64,${btoa("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x04\0\0\0\x04\0")}`.padEnd(MAX_PICTURE - 2, "A");

/** What pages wear while these appearance settings are saved. */
export function wornWith(settings: object): Required<WornTheme> {
  const { themes } = testModel({ files: filesWith(settings) });
  return { theme: themes.style("desktop"), themeID: themes.shownTheme.id };
}
