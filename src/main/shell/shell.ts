import { join } from "node:path";
import { AppModel } from "../../app/appModel";
import { QuitWait } from "../../app/shell/quitWait";
import { FileStorage } from "../../app/storage/persistence";
import { OPEN_SEARCH_KEYS } from "../../core/panel/openSearchKeys";
import { StatePush } from "../bridge/statePush";
import type { AppEvents, Desktop } from "../desktop/desktop";
import { PanelWindow } from "../panel/panelWindow";
import { nodeFiles } from "../storage/nodeFiles";
import type { AppIdentity } from "./identity";
import { trayMenu } from "./tray";

const QUIT_WAITS_FOR = 2_000;

/** The window's colour until its page has drawn. */
const BACKGROUND = { light: "#f6f7f8", dark: "#24282b" };

/** Runs the app on a desktop: its windows, its keys, its place in the tray. */
export class Shell implements AppEvents {
  private readonly app = new AppModel();
  private readonly push = new StatePush();
  private readonly quitWait = new QuitWait();
  private panel: PanelWindow | null = null;

  constructor(
    private readonly desktop: Desktop,
    private readonly identity: AppIdentity,
    private readonly dataFolder: string,
  ) {}

  start(): void {
    const { app, desktop, identity, push } = this;
    app.subscribe(() => push.schedule());
    const panel = new PanelWindow({
      desktop,
      app,
      identity,
      storage: new FileStorage(this.dataFolder, nodeFiles),
      push,
      background: this.background,
      onFirstLoad: () => panel.show(),
    });
    this.panel = panel;

    const assets = join(desktop.appFolder, "dist", "assets");
    desktop
      .createTray({
        tooltip: identity.productName,
        icon: join(assets, "tray-16.png"),
        largeIcon: join(assets, "tray-32.png"),
      })
      .setMenu(trayMenu(app, panel, identity.productName, () => desktop.quit()));
    this.applyShortcut(panel);
  }

  secondStart(): void {
    this.panel?.show();
  }

  quitting(): boolean {
    this.panel?.saveFrameIfVisible();
    return this.quitWait.hold(
      () => this.unfinishedWork(),
      QUIT_WAITS_FOR,
      () => this.desktop.quit(),
    );
  }

  ended(): void {
    this.desktop.unregisterShortcut(OPEN_SEARCH_KEYS);
  }

  sessionEnding(): void {
    this.panel?.saveFrameIfVisible();
  }

  coloursChanged(): void {
    this.panel?.setBackground(this.background);
  }

  private get background(): string {
    return this.desktop.isDark ? BACKGROUND.dark : BACKGROUND.light;
  }

  /** What a quit waits for. A feature with something to finish adds its line. */
  private unfinishedWork(): (Promise<unknown> | null)[] {
    return [];
  }

  private applyShortcut(panel: PanelWindow): void {
    const isRegistered = this.desktop.registerShortcut(OPEN_SEARCH_KEYS, () => panel.toggle());
    this.app.shortcutError = isRegistered
      ? null
      : "That keyboard shortcut could not be registered because another app is using it. The tray icon still opens search.";
    this.app.notify();
  }
}
