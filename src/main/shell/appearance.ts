import { forcedSchemeNow, themeBackground } from "../../app/appearance/themeLibrary";
import type { AppModel } from "../../app/appModel";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { Desktop } from "../desktop/desktop";

/** Adapts the system's color scheme and the windows' background to the theme, the user's settings and the time of day. */
export class Appearance {
  /** Color that a window shows until its page has drawn. */
  background = "";

  constructor(
    private readonly desktop: Desktop,
    private readonly app: AppModel,
    private readonly onBackground: (colour: string) => void,
  ) {
    this.apply();
  }

  /** Theme that the pages show now. */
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
