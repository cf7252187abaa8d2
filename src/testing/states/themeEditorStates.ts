import type { AppearanceState } from "../../core/appearance/appearanceView";
import type { Theme } from "../../core/appearance/theme";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { appearanceShowing } from "./appearanceStates";

/** The Appearance window while the theme in use is customized, after these changes. */
export function customizing(changes: Partial<Theme> = {}, settings: object = {}): AppearanceState & WornTheme {
  return appearanceShowing(settings, ({ themes }) => {
    themes.customize();
    if (Object.keys(changes).length > 0) themes.edit(draft => ({ ...draft, ...changes }));
  });
}
