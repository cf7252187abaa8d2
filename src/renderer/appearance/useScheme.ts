/*
 * Rerenders a component when the page's look changes, and reduces that look to light or dark.
 */
import { useSyncExternalStore } from "react";
import type { Scheme } from "../../core/appearance/theme";
import { currentLook, watchLook } from "./applyTheme";

export function useScheme(): Scheme {
  const look = useSyncExternalStore(watchLook, () => currentLook(document.documentElement));
  // A look that doesn't start with "dark" counts as light.
  return look.startsWith("dark") ? "dark" : "light";
}
