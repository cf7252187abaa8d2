import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import type { PanelState } from "../../core/panel/panelView";
import type { Desktop, DesktopWindow, Rectangle, WindowEvents } from "../desktop/desktop";
import { Shell } from "./shell";

const AREA = { x: 0, y: 0, width: 1920, height: 1040 };

/** As much of a desktop as the shell uses, with one window on it and keys that may be taken. */
class Stage {
  shownAt: Rectangle | null = null;
  isMaximized = false;
  panel: PanelState | null = null;
  events: WindowEvents | null = null;
  takenKeys = "";
  readonly shell: Shell;

  constructor(readonly dataFolder: string) {
    const stage = this;
    let bounds: Rectangle = AREA;
    const window = {
      get isVisible() {
        return stage.shownAt !== null;
      },
      get isMaximized() {
        return stage.isMaximized;
      },
      get normalBounds() {
        return bounds;
      },
      setBounds: given => {
        bounds = given;
      },
      maximize: () => {
        stage.isMaximized = true;
      },
      restore: () => {
        stage.isMaximized = false;
      },
      show: () => {
        stage.shownAt = bounds;
      },
      hide: () => {
        stage.shownAt = null;
        stage.events?.blurred();
      },
      push: state => {
        stage.panel = state as PanelState;
      },
    } satisfies Partial<DesktopWindow> as unknown as DesktopWindow;
    const desktop = {
      appFolder: "",
      args: [],
      isDark: false,
      createWindow: (_options, events) => {
        stage.events = events;
        return window;
      },
      workAreaAtPointer: () => AREA,
      createTray: () => ({ setMenu: () => {} }),
      registerShortcut: keys => keys !== stage.takenKeys,
    } satisfies Partial<Desktop> as unknown as Desktop;
    const identity = { bundleID: "", version: "1.2.0", build: "", revision: null, preview: null, productName: "" };
    this.shell = new Shell(desktop, identity, dataFolder, "https://service.example");
  }

  start(): this {
    this.shell.start();
    this.events?.loaded();
    return this;
  }
}

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "shell-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

const savedFrame = () => JSON.parse(readFileSync(join(folder, "panel-frame.json"), "utf8"));

test("the panel opens again where it was left, and as large", () => {
  const first = new Stage(folder).start();
  expect(first.shownAt).toEqual({ x: 490, y: 160, width: 940, height: 590 });
  first.isMaximized = true;
  first.shell.quitting();
  expect(savedFrame()).toEqual({ frame: first.shownAt, maximized: true });

  const second = new Stage(folder).start();
  expect([second.shownAt, second.isMaximized]).toEqual([first.shownAt, true]);
});

test("a quit leaves a hidden panel's frame as it is", () => {
  const stage = new Stage(folder).start();
  stage.events?.closing();
  expect(stage.shownAt).toBeNull();
  writeFileSync(join(folder, "panel-frame.json"), "{}");
  stage.shell.quitting();
  expect(savedFrame()).toEqual({});
});

test("an open sheet keeps the panel up when another program comes forward", () => {
  const stage = new Stage(folder).start();
  stage.events?.message({ kind: "field", report: { modal: true } });
  stage.events?.blurred();
  expect(stage.shownAt).not.toBeNull();
  stage.events?.message({ kind: "field", report: {} });
  stage.events?.blurred();
  expect(stage.shownAt).toBeNull();
});

test("the panel says when another program holds its keys", async () => {
  const stage = new Stage(folder);
  stage.takenKeys = "Alt+Space";
  stage.start();
  await new Promise(setImmediate);
  expect(stage.panel?.banners).toEqual([
    { text: expect.stringContaining("another app is using it"), symbol: "keyboard" },
  ]);
});

test("a second start brings up the panel, unless it only hands over a link", () => {
  const stage = new Stage(folder).start();
  stage.events?.closing();
  stage.shell.secondStart(["com.quorvel.tessan://plandrel/callback?state=old"]);
  expect(stage.shownAt).toBeNull();
  stage.shell.secondStart([]);
  expect(stage.shownAt).not.toBeNull();
});
