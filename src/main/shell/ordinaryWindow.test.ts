/*
 * Drives an OrdinaryWindow with a desktop and a window that write their calls to one shared log,
 * so the order of creating, moving, pushing and showing can be checked. `draw` sends the message
 * by which the page says that it has drawn. Each splice(0) empties the log, so the next
 * expectation sees only what happened since.
 */
import { expect, test } from "vitest";
import { settingsState } from "../../app/settings/settingsState";
import { DRAWN } from "../../core/bridge/pageBridge";
import { testModel } from "../../testing/people/models";
import { StatePush } from "../bridge/statePush";
import type { Desktop, DesktopWindow, WindowOptions } from "../desktop/desktop";
import { settingsIntents } from "../settings/settingsIntents";
import { OrdinaryWindow } from "./ordinaryWindow";

test("a window fits on a low screen, and comes up there once it has drawn what it has to show now", () => {
  const log: unknown[] = [];
  let draw = () => {};
  let normalBounds = { x: 1500, y: 100, width: 650, height: 600 }; // On a screen that was disconnected.
  const window = {
    isVisible: false,
    isMaximized: false,
    get normalBounds() {
      return normalBounds;
    },
    setBounds: bounds => {
      normalBounds = bounds;
      log.push(bounds);
    },
    push: state => log.push(state),
    hide: () => log.push("hidden"),
    show: () => log.push("shown"),
    appeared: () => {},
  } satisfies Partial<DesktopWindow> as unknown as DesktopWindow;
  const desktop = {
    workAreaAtPointer: () => ({ x: 0, y: 0, width: 1093, height: 566 }),
    createWindow: (options, events) => {
      log.push(options);
      // The page's messages reach the window through `events`, so draw() has no effect until the
      // window has been created.
      draw = () => events.message({ kind: "intent", name: DRAWN, args: [] });
      return window;
    },
  } satisfies Partial<Desktop> as unknown as Desktop;

  const app = testModel();
  const push = new StatePush(() => ({ theme: app.themes.style("desktop"), themeID: app.themes.shownTheme.id }));
  const settings = new OrdinaryWindow(
    { desktop, app, push, background: () => "#fff" },
    {
      kind: "settings",
      width: 650,
      height: 750,
      minimumWidth: 600,
      minimumHeight: 650,
      state: () => settingsState(app),
      intents: settingsIntents(app, { showSearch() {}, openAppearance() {}, openChatGPT() {}, end: async () => {} }),
      keys: {},
    },
  );
  // The work area is 566 high, so both the height of 750 and the minimum of 650 are reduced to it.
  // The widths fit and stay.
  const size: Partial<WindowOptions> = { width: 650, height: 566, minimumWidth: 600, minimumHeight: 566 };
  settings.prepare();
  expect(log.splice(0)).toEqual([expect.objectContaining(size)]);
  push.sendAll(); // The page has loaded.
  draw();
  // The page has drawn, but nobody has opened the window yet, so it is hidden and not shown.
  expect(log.splice(0)).toEqual([expect.objectContaining({ window: "settings", isAwaited: true }), "hidden"]);
  settings.open();
  settings.open(); // The key is pressed twice.
  // x is half of 1093 - 650, which is 221.5, rounded up. The second open() sends the state again
  // but doesn't move the window, which is already on this screen.
  expect(log.splice(0)).toEqual([
    { x: 222, y: 0, width: 650, height: 566 },
    ...Array(2).fill(expect.objectContaining({ window: "settings", isAwaited: true })),
  ]);
  draw();
  draw();
  // Two drawings follow the two pushes, but the window is shown only once.
  expect(log).toEqual(["shown"]);
});
