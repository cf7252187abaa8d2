/*
 * Begins customizing the theme and then lays the given changes over its draft; without changes no
 * edit is made, so the draft stays as customizing left it.
 */
import type { AppearanceState } from "../../core/appearance/appearanceView";
import type { Theme } from "../../core/appearance/theme";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { appearanceShowing } from "./appearanceStates";

/** Appearance window while the current theme is edited, with these changes. */
export function customizing(changes: Partial<Theme> = {}, settings: object = {}): AppearanceState & WornTheme {
  return appearanceShowing(settings, ({ themes }) => {
    themes.customize();
    if (Object.keys(changes).length > 0) themes.edit(draft => ({ ...draft, ...changes }));
  });
}
