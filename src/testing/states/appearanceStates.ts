/*
 * Builds states of the Appearance window from a test model instead of writing them by hand, so
 * they follow the app's own logic. Settings go in as files, `act` may then work on the model, and
 * the state is read last.
 */
import { appearanceState } from "../../app/appearance/appearanceState";
import type { AppModel } from "../../app/appModel";
import type { AppearanceState } from "../../core/appearance/appearanceView";
import { PRESETS } from "../../core/appearance/presets";
import type { Theme } from "../../core/appearance/theme";
import type { WornTheme } from "../../core/appearance/themeStyle";
import { testModel } from "../people/models";
import { filesWith } from "../records/themes";

/** State of the Appearance window with these settings, after `act`. */
export function appearanceShowing(
  settings: object = {},
  act: (app: AppModel) => void = () => {},
): AppearanceState & WornTheme {
  // The settings must be in the files before the model is made, as it is given them only here.
  const app = testModel({ files: filesWith(settings) });
  act(app);
  const { themes } = app;
  // Adds the style and ID of the theme being shown, which the window needs to wear the theme as
  // well as to list it.
  return { ...appearanceState(app), theme: themes.style("desktop"), themeID: themes.shownTheme.id };
}

/** The user's own themes, which look like built-in themes. */
export function ownThemes(...names: readonly string[]): readonly Theme[] {
  // Starts at the third preset and wraps around at the end, so neighbouring themes look different.
  // Only ID, name and description are replaced: the first theme becomes `custom:0` with the
  // colours of `PRESETS[2]`.
  return names.map((name, place) => ({
    ...(PRESETS[(place + 2) % PRESETS.length] as Theme),
    id: `custom:${place}`,
    name,
    description: "",
  }));
}
