import { useCallback, useInsertionEffect, useRef } from "react";
import type { ThemeStyle } from "../../core/appearance/themeStyle";
import { deepEqual } from "../../core/values/equal";
import { applyTheme, crossFade, watchLook } from "./applyTheme";
import { prepareGrain } from "./grain";

/** Keeps the page in the latest theme. */
export function useTheme(style: ThemeStyle | undefined, id: string | undefined, windowKind: string): void {
  const worn = useRef<{ readonly style: ThemeStyle; readonly id: string | undefined }>(null);

  const apply = useCallback(() => {
    if (!worn.current) return;
    const root = document.documentElement;
    // The window that changes themes looks the same whatever their own rules say.
    applyTheme(worn.current.style, root, { customCSS: windowKind !== "appearance" });
    prepareGrain(root);
  }, [windowKind]);

  // An insertion effect comes before the views measure what they have drawn.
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
