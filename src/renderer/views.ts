import type { ComponentType } from "react";
import type { WornTheme } from "../core/appearance/themeStyle";
import type { WindowKind, Windows } from "../core/bridge/windows";

type View<Kind extends WindowKind> = ComponentType<{ readonly state: Windows[Kind]["state"] & WornTheme }>;

/** Views of the windows with a title bar. Each page loads only its own view. */
export const VIEWS: { readonly [Kind in Exclude<WindowKind, "panel">]: () => Promise<View<Kind>> } = {
  settings: async () => (await import("./settings/settings")).Settings,
  help: async () => (await import("./help/help")).Help,
  appearance: async () => (await import("./appearance/appearanceWindow")).AppearanceWindow,
  chatgpt: async () => (await import("./chatGPT/chatGPTWindow")).ChatGPTWindow,
};
