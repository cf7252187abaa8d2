import { useSyncExternalStore } from "react";
import type { Scheme } from "../../core/appearance/theme";
import { currentLook, watchLook } from "./applyTheme";

/** Whether the windows are light or dark now. */
export function useScheme(): Scheme {
  const look = useSyncExternalStore(watchLook, () => currentLook(document.documentElement));
  return look.startsWith("dark") ? "dark" : "light";
}
