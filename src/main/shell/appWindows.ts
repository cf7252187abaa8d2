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
import { type Comes, OrdinaryWindow } from "./ordinaryWindow";
import { windowKeys } from "./windowKeys";

/** How long after its start the app has nothing more to load, and how long a page takes. In milliseconds. */
const AT_REST = 3_000;
const BETWEEN = 1_000;
const LOOK_AGAIN = 100;
const FINISH_FIRST = "Finish or close it, then choose that again.";

/** What the panel's keys and its page ask of the windows. */
export interface PanelWishes extends PaletteHost, Pick<AppWindows, "hideSearch" | "showPanelMenu"> {
  readonly chatGPT: Pick<ChatGPTLink, "stop">;
}

/** The app's windows. What a key, an intent or the tray asks of them goes through here. */
export class AppWindows implements PanelWishes, PanelScreen {
  readonly chatGPT: ChatGPTLink;
  private readonly panel: PanelWindow;
  private readonly settings: OrdinaryWindow<"settings">;
  private readonly help: HelpWindow;
  private readonly appearance: AppearanceWindow;
  private readonly phone: ChatGPTWindow;
  private readonly shortcut: GlobalShortcut;
  /** What somebody types in the panel is for Help's search, from the key that opens it until it is there. */
  isHelpComing = false;
  private isEnding = false;
  /** How often one of the windows with a title bar was asked for. */
  private wishes = 0;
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

  /** What the shortcut does: away when the person looks at it, else to the front. */
  toggleSearch(): void {
    this.panel.toggle();
  }

  /** It is there before the panel has the keyboard, or the first letters would be a search. */
  showPalette(): void {
    openPalette(this.surroundings.app, this);
    this.showSearch();
  }

  /**
   * For what the tray and other windows want in the panel. It comes neither over nor under something that has to be
   * finished there first. What holds nobody's work makes way.
   */
  useSearch(wish: () => void): void {
    const { covers } = this.surroundings.app;
    const hadSheet = covers.makeWay(); // The page may report it a moment longer.
    const isFree = !covers.blocksPanelShortcuts && !(hadSheet ? this.panel.hasDialog : this.isPanelModal);
    if (isFree) wish();
    this.showSearch();
    if (!isFree && !this.panel.hasDialog) void this.warn("Something is still open in Tessan", FINISH_FIRST);
  }

  showPanelMenu(items: readonly MenuItem[]): void {
    this.panel.showMenu(items);
  }

  startTour(): void {
    this.surroundings.app.tour.startTour();
    this.showSearch();
    this.help.hide(); // Windows may refuse the keyboard to an app that has given it back.
  }

  /**
   * Makes the windows that people open in a hurry, one after the other, so that each then comes at once. Help is first:
   * whoever opens it goes on typing.
   */
  prepare(): void {
    for (const [place, window] of [this.help, this.settings, this.appearance].entries()) {
      this.preparations.push(setTimeout(() => window.prepare(), AT_REST + place * BETWEEN).unref());
    }
  }

  /** The app doesn't end while a window is left, and one that is made while the others close would be. */
  stopPreparing(): void {
    for (const preparation of this.preparations) clearTimeout(preparation);
  }

  openSettings(): void {
    const { login, quote } = this.surroundings.app;
    login.refreshLogin();
    quote.choices.syncIfStale(); // Its defaults are chosen there.
    this.openUncovered(this.settings);
  }

  openHelp(topicID?: string): void {
    this.isHelpComing = true;
    this.openUncovered(this.help, comes => this.help.openAt(topicID, comes));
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

  /** A sheet or a box waits for the person. */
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

  /** Done when nobody is typing in any of them. A box that comes then takes no key that was meant for something else. */
  async handsOff(): Promise<void> {
    while (this.all.some(({ isUnderHands }) => isUnderHands)) await pause(LOOK_AGAIN);
  }

  /** Somebody has the keyboard in one of them, or lets ChatGPT use the panel. */
  get areAttended(): boolean {
    return this.panel.hasDialog || this.chatGPT.isOn || this.all.some(({ isFocused }) => isFocused);
  }

  /** For what concerns the app and not the panel. Gives the place of the button that was pressed. */
  ask(box: MessageBox): Promise<number> {
    return this.panel.ask(box, { isAside: true });
  }

  /** For Quit and Sign out, however often they are pressed: names first what somebody would lose by it. */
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

  /** Says in a box why the panel doesn't do what another program asked for. */
  async warn(message: string, detail: string): Promise<void> {
    await this.panel.ask({ kind: "warning", message, detail, buttons: ["OK"] }).catch(error => console.error(error));
  }

  /** Asks in a box whether to do what another program asked for. Whoever is typing at that moment agrees to nothing. */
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

  /** A hidden panel saved its frame when it was hidden. */
  saveFrame(): void {
    this.panel.saveFrameIfVisible();
  }

  setBackground(colour: string): void {
    for (const window of this.all) window.setBackground(colour);
  }

  private get all() {
    return [this.panel, this.settings, this.help, this.appearance, this.phone];
  }

  /**
   * The panel lies above the other windows. It goes when they come, or when it stays they open beside it. Until then the
   * last wish counts, and nobody is followed who has left the window from which they asked.
   */
  private openUncovered(
    window: Pick<OrdinaryWindow<WindowKind>, "open" | "moveBeside" | "hide">,
    open = (comes: Comes) => window.open(comes),
  ): void {
    const { staysBeside } = this.panel;
    const from = this.all.find(({ isFocused }) => isFocused);
    this.wishes += 1;
    const wish = this.wishes;
    const come = (show: () => void): void => {
      this.isHelpComing = false;
      this.surroundings.push.schedule();
      if (wish !== this.wishes || from?.isFocused === false) {
        window.hide(); // Like one that is made ahead, it would go on drawing.
        return;
      }
      if (staysBeside && this.panel.isVisible) window.moveBeside(this.panel);
      show();
      if (!staysBeside) this.hideSearch();
    };
    open(show => this.panel.onceTypedIn(() => come(show)));
  }
}
