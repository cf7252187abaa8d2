import { chatGPTBadge } from "../../app/chatGPT/chatGPTState";
import { stopwatch } from "../../app/http/runtime";
import { panelState } from "../../app/panel/panelState";
import type { MessageBox } from "../../app/shell/messageBox";
import type { FileStorage } from "../../app/storage/persistence";
import { chord, type KeyPress } from "../../core/bridge/keys";
import { WINDOW_TITLES } from "../../core/bridge/windows";
import { Page } from "../bridge/page";
import type { DesktopWindow, MenuItem, Rectangle } from "../desktop/desktop";
import type { PictureFiles } from "../quotePicture/pictureFiles";
import { dragPage } from "../quotePicture/pictureRequests";
import type { AppWindows } from "../shell/appWindows";
import type { AppIdentity } from "../shell/identity";
import { TYPING_PAUSE, type WindowSurroundings } from "../shell/ordinaryWindow";
import { PanelFrame } from "./panelFrame";
import { panelIntents } from "./panelIntents";
import { panelKey } from "./panelKeys";
import { PanelPlacement } from "./panelPlacement";
import { panelRequests } from "./panelRequests";

/** Ms without a key press or click after which the user no longer seems to be filling in a form. */
const FORM_PAUSE = 10_000;
/** Ms in which a second Enter is ignored, after the first one has closed a sheet. */
const DOUBLE_PRESS = 400;
const MODIFIERS = /^(Alt|AltGraph|Control|Meta|Shift)$/;

export interface PanelSurroundings extends WindowSurroundings {
  readonly identity: AppIdentity;
  readonly storage: FileStorage;
  readonly pictureFiles: PictureFiles;
  onFirstLoad(): void;
}

/** Opens a file dialog in front of the panel. The panel can't be hidden until the dialog is closed. */
export type OverPanel = <Choice>(open: (panel: DesktopWindow) => Promise<Choice>) => Promise<Choice>;

/** Window of the search panel. Created once at the start, then only shown and hidden, so that it opens at once. */
export class PanelWindow {
  private readonly window: DesktopWindow;
  private readonly page: Page;
  private readonly frame: PanelFrame;
  private isHiding = false;
  /** Open message boxes. `isOwn` is true if the panel is the parent window of the box. */
  private readonly boxes = new Set<{ readonly name: string; readonly isOwn: boolean }>();
  private fileDialogs = 0;
  /** Ms since the last key or click in the panel. */
  private sinceUse = stopwatch();
  /** Last Enter key that was pressed in a sheet, and the ms since then. */
  private lastEnterInSheet: { readonly keys: string; readonly since: () => number } | null = null;

  constructor(
    private readonly surroundings: PanelSurroundings,
    private readonly windows: AppWindows,
  ) {
    const { desktop, app, identity, storage, push, background, onFirstLoad } = surroundings;
    const requests = panelRequests(surroundings, open => this.withFileDialog(open));
    const page = new Page(push, panelIntents(app, windows), requests, index => {
      dragPage(surroundings, index, this.window).catch(error => console.error(error));
    });
    this.page = page;
    app.comebacks.onLeaving = () => page.finishTyped();
    app.covers.isPageInUse = () => this.isAttended;
    let hasLoaded = false;
    this.window = desktop.createWindow(
      {
        kind: "panel",
        title: WINDOW_TITLES.panel,
        width: PanelPlacement.defaultWidth,
        height: PanelPlacement.defaultHeight,
        minimumWidth: PanelPlacement.minimumWidth,
        minimumHeight: PanelPlacement.minimumHeight,
        background: background(),
        isPanel: true,
      },
      {
        key: key => {
          this.sinceUse = stopwatch();
          windows.isHelpComing = false; // Help isn't open yet, so this key belongs to the panel.
          if (this.isSecondPress(key)) return true;
          const isTaken = panelKey(key, { app, windows, focus: page.focus, isBlocked: this.isBlocked });
          if (isTaken) push.sendDue(); // The next key may be a letter for what this key has opened.
          return isTaken;
        },
        typed: forNext => {
          this.sinceUse = stopwatch();
          this.lastEnterInSheet = null;
          app.search.typed += 1;
          if (forNext) windows.typeAhead(forNext);
        },
        focused: () => app.appearanceSync.check(),
        blurred: () => {
          if (!this.staysUp) this.hide();
        },
        closing: () => this.hide(),
        loaded: () => {
          if (!hasLoaded) page.whenDrawn(onFirstLoad);
          else {
            app.quotePictures.pictureClosed(); // The reload has closed the picture's sheet.
            app.hand.move(false); // The position of the pointer is unknown after a reload, so list updates are no longer delayed.
          }
          hasLoaded = true;
          push.send();
        },
        unresponsive: () => app.pageRescue.pageStoodStill(),
        message: message => {
          // Moving the focus to a button counts as use, since the click follows.
          if (message.kind === "intent" || message.kind === "field") this.sinceUse = stopwatch();
          page.receive(message);
          if (message.kind !== "field") return;
          if (!page.focus.search) app.search.records.holdSelection(); // The user is doing something outside the search field.
          windows.chatGPT.follow();
        },
        request: (name, args) => page.answer(name, args),
      },
    );
    this.frame = new PanelFrame(desktop, this.window, storage);
    const { version, revision } = identity;
    const state = () =>
      page.answering({
        ...panelState(app, version, revision, desktop.isDark, chatGPTBadge(windows.chatGPT.status)),
        ...(windows.isHelpComing && { isLeaving: true }),
      });
    push.add<"panel">(this.window, state, { whenHidden: true });
  }

  /** Shows the panel with the focus, on the screen with the pointer. */
  show(): void {
    if (this.window.isVisible && this.window.isFocused) return; // The user may be typing in the panel.
    this.sinceUse = stopwatch(); // Opening the panel counts as use, since the user is about to type.
    this.prepare();
    this.frame.place();
    this.window.show();
  }

  /**
   * Called when another window opens beside a pinned panel. Moves the focus from a button to the search, so that Enter
   * doesn't press the button after the user's return.
   */
  leave(): void {
    if (this.page.focus.control) this.surroundings.app.search.requestFocus();
  }

  /** Gives the keyboard back to a visible panel. */
  takeKeyboard(): void {
    this.sinceUse = stopwatch();
    this.window.show();
  }

  /** Shows the panel without giving it the focus. */
  bringUp(): void {
    if (!this.window.isVisible) {
      this.prepare();
      this.frame.placeQuietly();
    }
    this.window.showWithoutFocus();
  }

  /** Hides the panel. The previous program gets the focus back, so that the user can paste there. */
  hide(): void {
    if (!this.window.isVisible || this.isHiding || this.hasOwnDialog) return;
    this.isHiding = true; // Hiding also calls `blurred`, which would hide the panel again.
    this.window.hide();
    this.isHiding = false;
    const { app } = this.surroundings;
    if (app.palette.isOpen) this.page.uncover(); // The palette closes with the panel, and no sheet is open under it.
    app.hidden();
    this.frame.save();
  }

  /** Called for the global shortcut. Hides the panel if the user is looking at it, or else shows it. */
  toggle(): void {
    const { isVisible, isFocused } = this.window;
    if (this.surroundings.app.pin.shortcutHidesPanel(isVisible, isFocused)) this.hide();
    else this.show();
  }

  get isVisible(): boolean {
    return this.window.isVisible;
  }

  /**
   * Calls `next` once the page has reported all typed letters. If `next` shows another window, that window gets its
   * letters in the right order.
   */
  onceTypedIn(next: () => void): void {
    this.window.onceTypedIn(next);
  }

  get bounds(): Rectangle {
    return this.window.normalBounds;
  }

  get isFocused(): boolean {
    return this.window.isFocused;
  }

  get isModal(): boolean {
    return this.surroundings.app.covers.hasSheetInSight || this.page.focus.modal || this.boxes.size > 0;
  }

  /** True while a message box or a file dialog is open. */
  get hasDialog(): boolean {
    return this.boxes.size > 0 || this.fileDialogs > 0;
  }

  /**
   * True if the panel stays open when another window opens. A maximized panel is usually hidden, because it leaves no
   * room.
   */
  get staysBeside(): boolean {
    return this.hasOwnDialog || (this.surroundings.app.pin.panelPinned && !this.window.isMaximized);
  }

  /** True while the user is typing or clicking in the panel. */
  get isUnderHands(): boolean {
    return this.isFocused && this.sinceUse() < TYPING_PAUSE;
  }

  /**
   * True while a sheet is open, and shortly after each key press or click in the panel. Lasts longer in forms, where
   * users pause to think.
   */
  private get isAttended(): boolean {
    const { modal, editing, search } = this.page.focus;
    return modal || (this.isFocused && this.sinceUse() < (editing && !search ? FORM_PAUSE : TYPING_PAUSE));
  }

  /** Name of the open message box, or null. */
  get question(): string | null {
    const [box] = this.boxes;
    return box?.name ?? null;
  }

  /**
   * Shows a message box and returns the index of the pressed button. With `isAside`, a hidden panel can be opened and
   * used meanwhile.
   */
  async ask(
    question: MessageBox,
    { name = question.kind === "warning" ? "A warning" : "A question", isAside = false } = {},
  ): Promise<number> {
    const { desktop, identity } = this.surroundings;
    const box = { name, isOwn: this.window.isVisible };
    if (box.isOwn || !isAside) this.boxes.add(box);
    try {
      return await desktop.dialogs.ask(
        { title: identity.productName, defaultButton: 0, cancelButton: question.buttons.length - 1, ...question },
        box.isOwn ? this.window : undefined,
      );
    } finally {
      this.boxes.delete(box);
    }
  }

  showMenu(items: readonly MenuItem[]): void {
    this.surroundings.desktop.showMenu(this.window, items);
  }

  /** Saves the position of a visible panel. The position of a hidden panel was saved when it was hidden. */
  saveFrameIfVisible(): void {
    if (this.window.isVisible) this.frame.save();
  }

  setBackground(colour: string): void {
    this.window.setBackground(colour);
  }

  private get isBlocked(): boolean {
    return this.surroundings.app.covers.blocksPanelShortcuts || this.boxes.size > 0;
  }

  /**
   * True if Enter is pressed again right after it has closed a sheet. The key is then ignored, because it could send
   * the quote to Books.
   */
  private isSecondPress(key: KeyPress): boolean {
    const keys = chord(key);
    if (!keys.endsWith("Enter")) {
      if (!MODIFIERS.test(key.key)) this.lastEnterInSheet = null;
      return false;
    }
    if (this.page.focus.modal) this.lastEnterInSheet = { keys, since: stopwatch() };
    else if (this.lastEnterInSheet?.keys === keys) return this.lastEnterInSheet.since() < DOUBLE_PRESS;
    return false;
  }

  /** True while a dialog is open whose parent window is the panel. Hiding the panel would hide the dialog. */
  private get hasOwnDialog(): boolean {
    return this.fileDialogs > 0 || [...this.boxes].some(({ isOwn }) => isOwn);
  }

  /** True if the panel stays open when it loses the focus, for example because a sheet may contain unsaved work. */
  private get staysUp(): boolean {
    const { pin, palette } = this.surroundings.app;
    const hasSheet = this.page.focus.modal && !palette.isOpen;
    return pin.panelPinned || this.windows.chatGPT.isOn || hasSheet || this.hasOwnDialog;
  }

  private async withFileDialog<Choice>(open: (panel: DesktopWindow) => Promise<Choice>): Promise<Choice> {
    this.fileDialogs += 1;
    try {
      return await open(this.window);
    } finally {
      this.fileDialogs -= 1;
    }
  }

  private prepare(): void {
    const { app, push } = this.surroundings;
    app.shown();
    push.send(); // Updates the page before the user sees it or types in it.
  }
}
