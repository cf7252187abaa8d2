import { expect, test } from "vitest";
import { settingsState } from "../../app/settings/settingsState";
import { testModel } from "../../testing/models";
import { StatePush } from "../bridge/statePush";
import type { Desktop, DesktopWindow, WindowOptions } from "../desktop/desktop";
import { settingsIntents } from "../settings/settingsIntents";
import { OrdinaryWindow } from "./ordinaryWindow";

test("a window fits on a low screen, and comes up with what it has to show now", () => {
  const log: unknown[] = [];
  const window = {
    isVisible: false,
    push: state => log.push(state),
    show: () => log.push("shown"),
    appeared: () => {},
  } satisfies Partial<DesktopWindow> as unknown as DesktopWindow;
  const desktop = {
    workAreaAtPointer: () => ({ x: 0, y: 0, width: 1093, height: 566 }),
    createWindow: options => {
      log.push(options);
      return window;
    },
  } satisfies Partial<Desktop> as unknown as Desktop;

  const app = testModel();
  const push = new StatePush(() => ({ theme: app.themes.style("desktop"), themeID: app.themes.shownTheme.id }));
  new OrdinaryWindow(
    { desktop, app, push, background: () => "#fff" },
    {
      kind: "settings",
      width: 650,
      height: 750,
      minimumWidth: 600,
      minimumHeight: 650,
      state: () => settingsState(app),
      intents: settingsIntents(app, { showSearch() {}, openAppearance() {}, openChatGPT() {} }),
      keys: {},
    },
  ).open();
  const size: Partial<WindowOptions> = { width: 650, height: 566, minimumWidth: 600, minimumHeight: 566 };
  expect(log).toEqual([expect.objectContaining(size), expect.objectContaining({ window: "settings" }), "shown"]);
});
