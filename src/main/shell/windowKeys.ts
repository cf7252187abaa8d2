import type { KeyPress } from "../../core/bridge/keys";
import type { AppWindows } from "./appWindows";

/** What a window's keys do, by their chords. */
export type WindowKeys = { readonly [chord: string]: (key: KeyPress) => void };

/** For every window with a title bar. */
export function keysToOtherWindows(windows: Pick<AppWindows, "openSettings" | "showPalette">): WindowKeys {
  return {
    "Ctrl+Comma": () => windows.openSettings(),
    "Ctrl+KeyK": ({ repeat }) => {
      if (!repeat) windows.showPalette();
    },
  };
}

/** For those that aren't Help itself. */
export function windowKeys(windows: Pick<AppWindows, "openSettings" | "showPalette" | "openHelp">): WindowKeys {
  return { ...keysToOtherWindows(windows), "Ctrl+KeyH": () => windows.openHelp(), F1: () => windows.openHelp() };
}
