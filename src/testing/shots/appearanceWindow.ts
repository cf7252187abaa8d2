import type { Page } from "playwright-core";
import { withOwnTheme } from "../records/themes";
import type { PageShot, Shot } from "../shot";
import { appearanceShowing, ownThemes } from "../states/appearanceStates";

const NORMAL = { width: 900, height: 720 };
const SMALLEST = { width: 760, height: 560 };
const LARGE_TEXT = { textSize: 1.4, boldText: true };
const themes = ownThemes("Showroom", "Saturday sale with the longest name there is", "Walnut");
const WALLPAPER = withOwnTheme({ wallpaper: "gradient", gradientShift: 60, panelOpacity: 0.75, glass: true });
const importing = appearanceShowing({ themes }, app => {
  app.themes.importText("quorvel-theme:v1.nothing");
});
const editing = appearanceShowing({ themes }, app => {
  app.themes.customize();
  app.themes.say("Copied the share code for “Quorvel 2”. Paste it in a message.");
});

export const SHOTS: readonly Shot[] = [
  { name: "appearance-themes", state: appearanceShowing(), viewport: NORMAL },
  themesShot("own", { themes, active: "custom:0" }, openMenu, { width: 1200, height: 1000 }),
  themesShot("small", {}, reachByKeyboard),
  themesShot("large-text", { ...LARGE_TEXT, themes }, openMenu),
  themesShot("contrast", { themes }, page => page.emulateMedia({ forcedColors: "active", contrast: "more" })),
  themesShot("wallpaper", WALLPAPER, openMenu),
  { name: "appearance-import", state: importing, viewport: NORMAL, prepare: press("Import…") },
  { name: "appearance-customize-notice", state: editing, viewport: NORMAL },
  {
    name: "appearance-customize-wallpaper",
    state: appearanceShowing(WALLPAPER),
    viewport: NORMAL,
    prepare: page => page.getByRole("radio", { name: "Customize" }).click(),
  },
  access("access", {}, NORMAL),
  access("access-schedule", { ...LARGE_TEXT }, SMALLEST),
  access("access-wallpaper", WALLPAPER, SMALLEST),
];

function themesShot(
  name: string,
  settings: object,
  prepare: PageShot["prepare"] = async () => {},
  viewport = SMALLEST,
): PageShot {
  return { name: `appearance-themes-${name}`, state: appearanceShowing(settings), viewport, prepare };
}

function access(name: string, settings: object, viewport: PageShot["viewport"]): PageShot {
  const state = appearanceShowing(settings, app => {
    if (name.includes("schedule")) app.preferences.change({ appearance: "scheduled" });
  });
  const prepare = (page: Page) => page.getByRole("radio", { name: "Auto & access" }).click();
  return { name: `appearance-${name}`, state, viewport, prepare };
}

function press(name: string) {
  return (page: Page) => page.getByRole("button", { name }).click();
}

function openMenu(page: Page): Promise<void> {
  return press("Natural Oak actions")(page);
}

async function reachByKeyboard({ keyboard }: Page): Promise<void> {
  for (const key of ["Tab", "Tab", "Tab", "ArrowRight", "ArrowDown"]) await keyboard.press(key);
}
