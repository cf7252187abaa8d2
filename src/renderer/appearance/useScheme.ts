import { useSyncExternalStore } from "react";
import type { Scheme } from "../../core/appearance/theme";
import { currentLook, watchLook } from "./applyTheme";

/** Which look of its theme the page shows. */
export function useScheme(): Scheme {
  return useSyncExternalStore(watchLook, () =>
    currentLook(document.documentElement).startsWith("dark") ? "dark" : "light",
  );
}
