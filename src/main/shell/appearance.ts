import { forcedSchemeNow, themeBackground } from "../../app/appearance/themeLibrary";
import type { AppModel } from "../../app/appModel";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { Desktop } from "../desktop/desktop";

/** Keeps the desktop's side of the look in step with the theme, the preference, the time of day and the system. */
export class Appearance {
  /** What a window shows until its page has drawn. */
  background = "";

  constructor(
    private readonly desktop: Desktop,
    private readonly app: AppModel,
    private readonly onBackground: (colour: string) => void,
  ) {
    this.apply();
  }

  /** What pages wear now. */
  get worn(): Required<WornTheme> {
    const { themes } = this.app;
    return { theme: themes.style("desktop"), themeID: themes.shownTheme.id };
  }

  apply(): void {
    const { desktop } = this;
    const { themes, preferences } = this.app;
    const source = forcedSchemeNow(preferences.current.appearance, themes.shownTheme, themes.settings) ?? "system";
    if (desktop.themeSource !== source) desktop.themeSource = source;
    const scheme = desktop.isDark ? "dark" : "light";
    const background = themeBackground(themes.shownTheme, themes.settings, scheme, desktop.wantsMoreContrast);
    if (background === this.background) return;
    this.background = background;
    this.onBackground(background);
  }
}
