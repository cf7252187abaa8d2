import type { KeyPress } from "../../core/bridge/keys";
import type { AppWindows } from "./appWindows";

/** Actions of a window by key combination, such as "Ctrl+KeyK". */
export type WindowKeys = { readonly [chord: string]: (key: KeyPress) => void };

/** Keys that work in every window with a title bar. */
export function keysToOtherWindows(windows: Pick<AppWindows, "openSettings" | "showPalette">): WindowKeys {
  return {
    "Ctrl+Comma": () => windows.openSettings(),
    "Ctrl+KeyK": ({ repeat }) => {
      if (!repeat) windows.showPalette();
    },
  };
}

/** Keys of the windows with a title bar, except Help. */
export function windowKeys(windows: Pick<AppWindows, "openSettings" | "showPalette" | "openHelp">): WindowKeys {
  return { ...keysToOtherWindows(windows), "Ctrl+KeyH": () => windows.openHelp(), F1: () => windows.openHelp() };
}
