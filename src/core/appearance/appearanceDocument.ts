import { canonicalJSON } from "../values/canonicalJSON";
import { objectValue } from "../values/json";
import {
  type AppearanceMode,
  type AppearanceSettings,
  appearanceMode,
  appearanceObject,
  defaultAppearance,
  normalizeAppearance,
} from "./appearanceSettings";
import { MAX_THEMES, type Theme } from "./theme";

const VERSION = 1;

/** Appearance settings that are synced to all of the user's devices. */
export interface AppearanceDocument {
  readonly appearance: AppearanceSettings;
  readonly mode: AppearanceMode;
}

/** Copy of the appearance settings that the user's account keeps for all devices. */
export interface AccountAppearance {
  readonly document: AppearanceDocument;
  /** Increases with each save. */
  readonly revision: number;
  /** Time set by the service. Together with the revision, identifies a saved version. */
  readonly updatedAt: number | null;
  /** Name of the app that saved the appearance, such as "Quorvel Tessan". */
  readonly updatedBy: string;
}

export const UNTOUCHED: AppearanceDocument = { appearance: defaultAppearance(), mode: "system" };

/**
 * Reads appearance settings. Null if the list of themes is missing, because an empty list would delete the themes on
 * all devices.
 */
export function readDocument(value: unknown): AppearanceDocument | null {
  const saved = objectValue(value);
  const appearance = objectValue(saved?.appearance);
  if (!Array.isArray(appearance?.themes)) return null;
  return { appearance: normalizeAppearance(appearance), mode: appearanceMode(saved?.mode) };
}

export function documentObject({ appearance, mode }: AppearanceDocument): object {
  return { v: VERSION, appearance: appearanceObject(appearance), mode };
}

/** Appearance settings as JSON text, to upload to the user's account. */
export function documentJSON(document: AppearanceDocument): string {
  return canonicalJSON(documentObject(document));
}

/** Adds the themes that the document lacks, up to the maximum number of themes. */
export function withThemes(document: AppearanceDocument, themes: readonly Theme[]): AppearanceDocument {
  const { appearance } = document;
  const missing = themes.filter(({ id }) => !appearance.themes.some(theme => theme.id === id));
  return {
    ...document,
    appearance: { ...appearance, themes: [...appearance.themes, ...missing].slice(0, MAX_THEMES) },
  };
}

/** Removes the user's own themes. Built-in themes stay available. */
export function withoutThemes({ appearance, mode }: AppearanceDocument): AppearanceDocument {
  return { appearance: normalizeAppearance({ ...appearance, themes: [] }), mode };
}
