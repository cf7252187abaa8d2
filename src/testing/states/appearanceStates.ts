import { appearanceState } from "../../app/appearance/appearanceState";
import type { AppModel } from "../../app/appModel";
import type { AppearanceState } from "../../core/appearance/appearanceView";
import { PRESETS } from "../../core/appearance/presets";
import type { Theme } from "../../core/appearance/theme";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { testModel } from "../people/models";
import { filesWith } from "../records/themes";

/** The Appearance window of somebody with these settings, after what else they did. */
export function appearanceShowing(
  settings: object = {},
  act: (app: AppModel) => void = () => {},
): AppearanceState & WornTheme {
  const app = testModel({ files: filesWith(settings) });
  act(app);
  const { themes } = app;
  return { ...appearanceState(app), theme: themes.style("desktop"), themeID: themes.shownTheme.id };
}

/** Themes of the person's own, which look like the built-in ones. */
export function ownThemes(...names: readonly string[]): readonly Theme[] {
  return names.map((name, place) => ({
    ...(PRESETS[(place + 2) % PRESETS.length] as Theme),
    id: `custom:${place}`,
    name,
    description: "",
  }));
}
