import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { Stage } from "../../testing/computer/stage";

const frameFile = ({ dataFolder }: Stage) => join(dataFolder, "panel-frame.json");
const savedFrame = (stage: Stage) => JSON.parse(readFileSync(frameFile(stage), "utf8"));

test("the panel opens again where it was left, and as large", () => {
  const first = new Stage();
  const frame = { x: 490, y: 160, width: 940, height: 590 };
  expect(first.panel).toMatchObject({ isVisible: true, normalBounds: frame });
  first.panel.maximize();
  first.shell.quitting();
  expect(savedFrame(first)).toEqual({ frame, maximized: true });

  const second = new Stage({ dataFolder: first.dataFolder });
  expect(second.panel).toMatchObject({ normalBounds: frame, isMaximized: true });
});

test("a start removes what a killed write has left", async () => {
  const { dataFolder } = new Stage();
  const leftover = join(dataFolder, "sign-in-v1.json.tmp-41");
  writeFileSync(leftover, "{");
  new Stage({ dataFolder });
  await expect.poll(() => existsSync(leftover)).toBe(false);
});

test("a quit leaves a hidden panel's frame as it is", () => {
  const stage = new Stage();
  stage.panel.events.closing();
  expect(stage.panel.isVisible).toBe(false);
  writeFileSync(frameFile(stage), "{}");
  stage.shell.quitting();
  expect(savedFrame(stage)).toEqual({});
});

test("the panel stays until the window from it can be seen, which follows nobody who has left", () => {
  const stage = new Stage();
  const open = () => stage.panel.pressWithCtrl("Comma");
  open();
  stage.settings.events.closing();
  stage.settings.isSlow = true;
  for (const { leave, comes } of [
    { leave: () => {}, comes: true },
    { leave: () => void stage.panel.press("Escape"), comes: false },
    { leave: () => stage.focus(null), comes: false },
  ]) {
    stage.shell.secondStart([]);
    open();
    expect([stage.panel.isFocused, stage.settings.isVisible]).toEqual([true, false]);
    leave();
    stage.settings.draw();
    expect([stage.panel.isVisible, stage.settings.isFocused]).toEqual([false, comes]);
    stage.settings.events.closing();
  }
});

test("of two windows the one that was asked for last comes, and to nobody who has gone to another program", () => {
  const stage = new Stage();
  const wishes = ["KeyH", "Comma"] as const;
  for (const wish of wishes) {
    stage.panel.pressWithCtrl(wish);
    stage.shell.secondStart([]);
  }
  for (const window of [stage.help, stage.settings]) {
    window.events.closing();
    window.isSlow = true;
  }
  for (const wish of wishes) stage.panel.pressWithCtrl(wish);
  stage.help.draw();
  stage.settings.draw();
  expect([stage.panel.isVisible, stage.help.isVisible, stage.settings.isFocused]).toEqual([false, false, true]);

  stage.settings.pressWithCtrl("KeyH");
  stage.focus(null);
  const hide = vi.spyOn(stage.help, "hide");
  stage.help.draw();
  expect(stage.help.isVisible).toBe(false);
  expect(hide).toHaveBeenCalled(); // Otherwise Electron keeps drawing a window that was never shown.
});

test("a palette that somebody has left holds nothing back, though its page still reports it", () => {
  const stage = new Stage();
  stage.panel.pressWithCtrl("KeyK");
  stage.panel.events.message({ kind: "field", report: { modal: true } });
  stage.focus(null);
  stage.chooseInTray("Take the tour");
  expect([stage.boxes, stage.panel.isFocused]).toEqual([[], true]);
});

test("no window is made ahead once the app is on its way out, since that would keep it from ending", () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const isPrepared = (isQuitting: boolean) => {
    const stage = new Stage();
    if (isQuitting) stage.shell.quitting();
    vi.advanceTimersByTime(10_000);
    return stage.settings !== undefined;
  };
  expect([isPrepared(false), isPrepared(true)]).toEqual([true, false]);
});

test("a window that was minimized shows what changed meanwhile", async () => {
  const stage = new Stage();
  stage.panel.send("showSettings");
  const { settings } = stage;
  const shortcut = async () => (await settings.state()).preferences.shortcut;
  const before = await shortcut();
  settings.hide();
  settings.send("setShortcut", "commandShiftSpace");
  expect(await shortcut()).toBe(before);
  settings.show();
  expect(await shortcut()).toBe("commandShiftSpace");
});

test("a page that the browser doesn't get is said to be missing", async () => {
  const noBrowser = vi.spyOn(console, "error").mockImplementation(() => {});
  onTestFinished(() => noBrowser.mockRestore());
  const stage = new Stage({ desktop: { openAddress: async () => Promise.reject(new Error("No browser.")) } });
  stage.chooseInTray("Talk to Tessan from your phone…");
  stage.chatGPT.send("openChatGPTHere");
  stage.shortcuts.get("Alt+Space")?.();
  const footer = async () => (await stage.panel.state()).footer;
  await expect.poll(footer).toMatchObject({ toast: expect.stringContaining("didn't open"), toastFailed: true });
});

test("an open sheet keeps the panel up when another program comes forward", () => {
  const { panel } = new Stage();
  panel.events.message({ kind: "field", report: { modal: true } });
  panel.events.blurred();
  expect(panel.isVisible).toBe(true);
  panel.events.message({ kind: "field", report: {} });
  panel.events.blurred();
  expect(panel.isVisible).toBe(false);
});

test.each([
  { args: [], isSignedIn: true, shows: true },
  { args: ["--login"], isSignedIn: true, shows: false },
  { args: ["--updated"], isSignedIn: true, shows: false },
  { args: ["--updated", "--installed"], isSignedIn: true, shows: true },
  { args: ["--login"], isSignedIn: false, shows: true },
])("a first or second start with $args, signed in: $isSignedIn, shows the panel: $shows", ({ shows, ...start }) => {
  const { panel, shell } = new Stage(start);
  expect(panel.isVisible).toBe(shows);
  panel.events.closing();
  shell.secondStart(start.args);
  expect(panel.isVisible).toBe(shows);
});

test("keys that another program holds are said in the panel and in Settings, until others are chosen", async () => {
  const stage = new Stage({ takenKeys: "Ctrl+Alt+Space" });
  const choose = async (preset: string) => {
    stage.settings.send("setShortcut", preset);
    const { banners, welcome } = await stage.panel.state();
    const { shortcutError } = (await stage.settings.state()).preferences;
    return { held: [...stage.shortcuts.keys()], banners, shortcutError, welcome: welcome?.keys };
  };
  stage.panel.send("showSettings");
  const text = expect.stringContaining("another app is using it. Choose another in Settings.");
  const banners = [{ text, symbol: "keyboard" }];
  expect(await choose("controlOptionSpace")).toMatchObject({ held: [], banners, shortcutError: text });
  const restarted = new Stage({ dataFolder: stage.dataFolder, takenKeys: "Ctrl+Alt+Space" });
  expect((await restarted.panel.state()).banners).toEqual(banners);

  expect(await choose("commandShiftSpace")).toEqual({
    held: ["Ctrl+Shift+Space"],
    banners: [],
    shortcutError: null,
    welcome: "Ctrl+Shift+Space to open · Esc to close · Ctrl+H for help",
  });
  stage.shell.ended();
  expect(stage.shortcuts.size).toBe(0);
});

test.each([
  { what: "hides a pinned panel", isPinned: true, shows: false },
  { what: "goes to a panel that a sheet kept up", isPinned: false, shows: true },
])("from another program the shortcut $what", ({ isPinned, shows }) => {
  const stage = new Stage();
  if (isPinned) stage.panel.send("togglePanelPin");
  else stage.panel.events.message({ kind: "field", report: { modal: true } });
  stage.focus(null);
  expect(stage.panel.isVisible).toBe(true);
  stage.shortcuts.get("Alt+Space")?.();
  expect([stage.panel.isVisible, stage.panel.isFocused]).toEqual([shows, shows]);
});

test("Settings shows what Windows says of the login entry each time it opens", async () => {
  const stage = new Stage();
  const opensAtLogin = async () => {
    stage.panel.send("showSettings");
    return (await stage.settings.state()).preferences.login.enabled;
  };
  expect(await opensAtLogin()).toBe(false);
  stage.login.write(["--login"], true);
  expect(await opensAtLogin()).toBe(true);
});

test("an app run from its source leaves the installed app's login entry alone", () => {
  const stage = new Stage({ isPackaged: false });
  const installed = [{ args: ["--login"], scope: "user", isEnabled: false }];
  stage.login.entries = installed;
  stage.panel.send("showSettings");
  for (const isWanted of [true, false]) {
    stage.settings.send("setLogin", isWanted);
    expect(stage.login.entries).toEqual(installed);
  }
});

test("a pinned panel that is called again stays where it was dragged", () => {
  const { panel, shell } = new Stage();
  const dragged = { x: 20, y: 30, width: 800, height: 500 };
  panel.send("togglePanelPin");
  panel.setBounds(dragged);
  shell.secondStart([]);
  expect(panel.normalBounds).toEqual(dragged);
});
