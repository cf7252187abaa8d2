import { ChatGPTLink } from "../../app/chatGPT/chatGPTLink";
import { ChatGPTPanel } from "../../app/chatGPT/chatGPTPanel";
import type { PanelScreen } from "../../app/chatGPT/panelCover";
import { pause } from "../../app/http/waits";
import { openPalette, type PaletteHost } from "../../app/palette/palettePicks";
import { settingsState } from "../../app/settings/settingsState";
import { mayEnd } from "../../app/shell/heldWork";
import type { MessageBox } from "../../app/shell/messageBox";
import type { WindowKind } from "../../core/bridge/windows";
import { AppearanceWindow } from "../appearance/appearanceWindow";
import { ChatGPTWindow } from "../chatGPT/chatGPTWindow";
import type { MenuItem } from "../desktop/desktop";
import { HelpWindow } from "../help/helpWindow";
import { type PanelSurroundings, PanelWindow } from "../panel/panelWindow";
import { settingsIntents, settingsRequests } from "../settings/settingsIntents";
import { GlobalShortcut } from "./globalShortcut";
import { OrdinaryWindow, type WhenReady } from "./ordinaryWindow";
import { windowKeys } from "./windowKeys";

/**
 * The first hidden window is created after `AT_REST` ms, when the app has loaded everything else. The next ones follow
 * every `BETWEEN` ms.
 */
const AT_REST = 3_000;
const BETWEEN = 1_000;
const LOOK_AGAIN = 100;
const FINISH_FIRST = "Finish or close it, then choose that again.";

/** Functions with which the panel's keys and buttons control the app's windows. */
export interface PanelActions extends PaletteHost, Pick<AppWindows, "hideSearch" | "showPanelMenu"> {
  readonly chatGPT: Pick<ChatGPTLink, "stop">;
}

/** Manages the app's windows. Keyboard shortcuts, buttons and the tray menu use it to open and close them. */
export class AppWindows implements PanelActions, PanelScreen {
  readonly chatGPT: ChatGPTLink;
  private readonly panel: PanelWindow;
  private readonly settings: OrdinaryWindow<"settings">;
  private readonly help: HelpWindow;
  private readonly appearance: AppearanceWindow;
  private readonly phone: ChatGPTWindow;
  private readonly shortcut: GlobalShortcut;
  /** True while Help's window is about to open. Text typed in the panel meanwhile goes to Help's search. */
  isHelpComing = false;
  private isEnding = false;
  /** Number of requests to open a window with a title bar. Only the latest request opens its window. */
  private openCount = 0;
  private readonly preparations: NodeJS.Timeout[] = [];

  constructor(private readonly surroundings: PanelSurroundings) {
    const { desktop, app, push } = surroundings;
    this.shortcut = new GlobalShortcut(desktop, app, () => this.toggleSearch());
    this.chatGPT = new ChatGPTLink(app.payments, new ChatGPTPanel(app, this), () => push.schedule());
    app.subscribe(() => this.chatGPT.follow());
    this.panel = new PanelWindow(surroundings, this);
    this.settings = new OrdinaryWindow(surroundings, {
      kind: "settings",
      width: 650,
      height: 750,
      minimumWidth: 600,
      minimumHeight: 650,
      state: () => settingsState(app),
      intents: settingsIntents(app, this),
      requests: settingsRequests(app),
      keys: windowKeys(this),
    });
    this.help = new HelpWindow(surroundings, this);
    this.appearance = new AppearanceWindow(surroundings, this);
    this.phone = new ChatGPTWindow(surroundings, this, this.chatGPT);
  }

  showSearch(): void {
    this.panel.show();
  }

  hideSearch(): void {
    this.panel.hide();
  }

  /** Hides the panel if the user is looking at it. If not, shows it. Called by the global keyboard shortcut. */
  toggleSearch(): void {
    this.panel.toggle();
  }

  /**
   * Opens the command palette and then shows the panel. In the reverse order, the first typed letters would go to the
   * search field.
   */
  showPalette(): void {
    openPalette(this.surroundings.app, this);
    this.showSearch();
  }

  /** Shows the panel and runs an action there, such as a new search. Doesn't run it if a sheet with unsaved work is open. */
  useSearch(search: () => void): void {
    const { covers } = this.surroundings.app;
    const hadSheet = covers.makeWay(); // The page may still report a closed sheet for a moment.
    const isFree = !covers.blocksPanelShortcuts && !(hadSheet ? this.panel.hasDialog : this.isPanelModal);
    if (isFree) search();
    this.showSearch();
    if (!isFree && !this.panel.hasDialog) void this.warn("Something is still open in Tessan", FINISH_FIRST);
  }

  showPanelMenu(items: readonly MenuItem[]): void {
    this.panel.showMenu(items);
  }

  startTour(): void {
    this.surroundings.app.tour.startTour();
    this.showSearch();
    this.help.hide(); // Hidden last, because Windows may refuse the keyboard to an app that has just given it away.
  }

  /**
   * Creates windows in advance, so that they open at once. Help is first, because users type in it right after opening
   * it.
   */
  prepare(): void {
    for (const [place, window] of [this.help, this.settings, this.appearance].entries()) {
      this.preparations.push(setTimeout(() => window.prepare(), AT_REST + place * BETWEEN).unref());
    }
  }

  /** Cancels the creation of further windows, because a new window would keep the app from quitting. */
  stopPreparing(): void {
    for (const preparation of this.preparations) clearTimeout(preparation);
  }

  openSettings(): void {
    const { login, quote } = this.surroundings.app;
    login.refreshLogin();
    quote.choices.syncIfStale(); // Settings lists the taxes and locations for new quotes.
    this.openUncovered(this.settings);
  }

  openHelp(topicID?: string): void {
    this.isHelpComing = true;
    this.openUncovered(this.help, whenReady => this.help.openAt(topicID, whenReady));
  }

  typeAhead(letter: string): void {
    this.help.typeAhead(letter);
  }

  openAppearance(): void {
    this.openUncovered(this.appearance);
  }

  openChatGPT(): void {
    this.openUncovered(this.phone);
  }

  get isDark(): boolean {
    return this.surroundings.desktop.isDark;
  }

  /** True while a sheet or a dialog in the panel waits for the user. */
  get isPanelModal(): boolean {
    return this.panel.isModal;
  }

  get isPanelVisible(): boolean {
    return this.panel.isVisible;
  }

  get isPanelUnderHands(): boolean {
    return this.panel.isUnderHands;
  }

  get panelQuestion(): string | null {
    return this.panel.question;
  }

  bringUpPanel(): void {
    this.panel.bringUp();
  }

  get areVisible(): boolean {
    return this.all.some(({ isVisible }) => isVisible);
  }

  /**
   * Resolves when the user has stopped typing in the app's windows. Call it before opening a dialog, which would
   * otherwise catch the next key.
   */
  async typingStopped(): Promise<void> {
    while (this.all.some(({ isUnderHands }) => isUnderHands)) await pause(LOOK_AGAIN);
  }

  /** True while the user works in one of the app's windows, or ChatGPT controls the panel. */
  get areAttended(): boolean {
    return this.panel.hasDialog || this.chatGPT.isOn || this.all.some(({ isFocused }) => isFocused);
  }

  /** Asks a question about the whole app, such as whether to install an update. Returns the index of the pressed button. */
  ask(box: MessageBox): Promise<number> {
    return this.panel.ask(box, { isAside: true });
  }

  /**
   * Warns about unsaved work, then calls `go` to quit or sign out. Does nothing if the user cancels, or if the warning
   * is already open.
   */
  async end(what: "app" | "sign-in", go: () => void): Promise<void> {
    if (this.isEnding) return;
    this.isEnding = true;
    try {
      const { app } = this.surroundings;
      if (await mayEnd(what, app, app.updates.system)) go();
    } finally {
      this.isEnding = false;
    }
  }

  /** Shows a warning, for example that a link couldn't be opened. */
  async warn(message: string, detail: string): Promise<void> {
    await this.panel.ask({ kind: "warning", message, detail, buttons: ["OK"] }).catch(error => console.error(error));
  }

  /** Asks whether to follow a link. Enter presses Cancel, so that a user who is typing agrees to nothing. */
  async confirm(message: string, detail: string, button: string): Promise<boolean> {
    const question = { kind: "question", message, detail, buttons: [button, "Cancel"], defaultButton: 1 } as const;
    return (await this.panel.ask(question, { name: "Finish in Tessan" })) === 0;
  }

  applyShortcut(): void {
    this.shortcut.applyShortcut();
  }

  releaseShortcut(): void {
    this.shortcut.release();
  }

  /** Saves the position and size of the panel if it is visible. A hidden panel has already saved them. */
  saveFrame(): void {
    this.panel.saveFrameIfVisible();
  }

  setBackground(colour: string): void {
    for (const window of this.all) window.setBackground(colour);
  }

  private get all() {
    return [this.panel, this.settings, this.help, this.appearance, this.phone];
  }

  /** Opens a window and hides the panel. A pinned panel stays visible, with the window beside it. */
  private openUncovered(
    window: Pick<OrdinaryWindow<WindowKind>, "open" | "moveBeside" | "hide">,
    open = (whenReady: WhenReady) => window.open(whenReady),
  ): void {
    const { staysBeside } = this.panel;
    const from = this.all.find(({ isFocused }) => isFocused);
    this.openCount += 1;
    const count = this.openCount;
    const come = (show: () => void): void => {
      this.isHelpComing = false;
      this.surroundings.push.schedule();
      if (count !== this.openCount || from?.isFocused === false) {
        window.hide(); // Without this call, the unseen window would keep drawing animations.
        return;
      }
      if (staysBeside && this.panel.isVisible) window.moveBeside(this.panel);
      show();
      if (!staysBeside) this.hideSearch();
    };
    open(show => this.panel.onceTypedIn(() => come(show)));
  }
}
