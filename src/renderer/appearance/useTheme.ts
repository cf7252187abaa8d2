import { useCallback, useInsertionEffect, useRef } from "react";
import type { ThemeStyle } from "../../core/appearance/themeStyle";
import { deepEqual } from "../../core/values/equal";
import { applyTheme, crossFade, watchLook } from "./applyTheme";
import { prepareGrain } from "./grain";

/** Applies the theme to the page whenever the theme or the system's settings change. */
export function useTheme(style: ThemeStyle | undefined, id: string | undefined, windowKind: string): void {
  const worn = useRef<{ readonly style: ThemeStyle; readonly id: string | undefined }>(null);

  const apply = useCallback(() => {
    if (!worn.current) return;
    const root = document.documentElement;
    // The Appearance window ignores a theme's own CSS, so that the user can always switch to another theme.
    applyTheme(worn.current.style, root, { customCSS: windowKind !== "appearance" });
    prepareGrain(root);
  }, [windowKind]);

  // Insertion effects run before components measure their layout.
  useInsertionEffect(() => {
    const before = worn.current;
    if (!style) return;
    worn.current = { style, id };
    if (deepEqual(style, before?.style)) return;
    if (before && before.id !== id) crossFade(apply, style);
    else apply();
  }, [style, id, apply]);

  useInsertionEffect(() => watchLook(apply), [apply]);
}
