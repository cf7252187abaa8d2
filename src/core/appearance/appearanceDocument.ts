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

/** All that is the same on each of a person's devices. */
export interface AppearanceDocument {
  readonly appearance: AppearanceSettings;
  readonly mode: AppearanceMode;
}

/** What an account keeps of it. */
export interface AccountAppearance {
  readonly document: AppearanceDocument;
  /** Grows with each save. */
  readonly revision: number;
  /** The service's own stamp. With the revision it names a copy. */
  readonly updatedAt: number | null;
  /** The name of the app that saved it. */
  readonly updatedBy: string;
}

export const UNTOUCHED: AppearanceDocument = { appearance: defaultAppearance(), mode: "system" };

/**
 * Null for what doesn't say which themes there are: taking that for none would delete them everywhere. Whatever else it
 * can't use has its default.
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

/** As it is sent. */
export function documentJSON(document: AppearanceDocument): string {
  return canonicalJSON(documentObject(document));
}

/** The document with those themes that it lacks, as many as fit. */
export function withThemes(document: AppearanceDocument, themes: readonly Theme[]): AppearanceDocument {
  const { appearance } = document;
  const missing = themes.filter(({ id }) => !appearance.themes.some(theme => theme.id === id));
  return {
    ...document,
    appearance: { ...appearance, themes: [...appearance.themes, ...missing].slice(0, MAX_THEMES) },
  };
}

/** The document without the person's own themes. */
export function withoutThemes({ appearance, mode }: AppearanceDocument): AppearanceDocument {
  return { appearance: normalizeAppearance({ ...appearance, themes: [] }), mode };
}
