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
import { MOMENT, type WindowSurroundings } from "../shell/ordinaryWindow";
import { PanelFrame } from "./panelFrame";
import { panelIntents } from "./panelIntents";
import { panelKey } from "./panelKeys";
import { PanelPlacement } from "./panelPlacement";
import { panelRequests } from "./panelRequests";

/** Whoever has pressed nothing for so long has stopped typing. In milliseconds. */
const PAUSE = 10_000;
/** Nobody reads so fast what has come up in place of a sheet. In milliseconds. */
const DOUBLE_PRESS = 400;
const MODIFIERS = /^(Alt|AltGraph|Control|Meta|Shift)$/;

export interface PanelSurroundings extends WindowSurroundings {
  readonly identity: AppIdentity;
  readonly storage: FileStorage;
  readonly pictureFiles: PictureFiles;
  /** The page has drawn for the first time. */
  onFirstLoad(): void;
}

/** Opens a dialog for files as the panel's own. As with a box, the panel doesn't hide until it is closed. */
export type OverPanel = <Choice>(open: (panel: DesktopWindow) => Promise<Choice>) => Promise<Choice>;

/** The search panel: made once at the start, then only shown and hidden, so that it opens at once. */
export class PanelWindow {
  private readonly window: DesktopWindow;
  private readonly page: Page;
  private readonly frame: PanelFrame;
  private isHiding = false;
  /** The message boxes that are open, and whether each belongs to this window. */
  private readonly boxes = new Set<{ readonly name: string; readonly isOwn: boolean }>();
  private fileDialogs = 0;
  /** Since the last key or click in it. */
  private sinceUse = stopwatch();
  /** The last key that a sheet got. */
  private inSheet: { readonly keys: string; readonly since: () => number } | null = null;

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
          windows.isHelpComing = false; // It hasn't come so far, and this key is for the panel.
          if (this.isSecondPress(key)) return true;
          const isTaken = panelKey(key, { app, windows, focus: page.focus, isBlocked: this.isBlocked });
          if (isTaken) push.sendDue(); // The next key may be a letter for what this one has opened.
          return isTaken;
        },
        typed: forNext => {
          this.sinceUse = stopwatch();
          this.inSheet = null;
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
            app.quotePictures.pictureClosed(); // Its sheet went with the page before.
            app.hand.move(false); // Where it was, nobody can say any more.
          }
          hasLoaded = true;
          push.send();
        },
        stoodStill: () => app.pageRescue.pageStoodStill(),
        message: message => {
          // A press on a button takes the focus there, and its click is still to come.
          if (message.kind === "intent" || message.kind === "field") this.sinceUse = stopwatch();
          page.receive(message);
          if (message.kind !== "field") return;
          if (!page.focus.search) app.search.records.holdSelection(); // They are at something beside it.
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

  /** Puts the panel where the person left it, on the screen that they look at. */
  show(): void {
    if (this.window.isVisible && this.window.isFocused) return; // Somebody may be typing in one of its fields.
    this.sinceUse = stopwatch(); // Whoever opens it is about to type.
    this.prepare();
    this.frame.place();
    this.window.show();
  }

  /** The keyboard stays where it is. */
  bringUp(): void {
    if (!this.window.isVisible) {
      this.prepare();
      this.frame.placeQuietly();
    }
    this.window.showWithoutFocus();
  }

  /** The program before has the keyboard again, so that what was copied can be pasted there. */
  hide(): void {
    if (!this.window.isVisible || this.isHiding || this.hasOwnDialog) return;
    this.isHiding = true; // Hiding takes the focus away, and that hides the panel too.
    this.window.hide();
    this.isHiding = false;
    const { app } = this.surroundings;
    if (app.palette.isOpen) this.page.uncover(); // It goes too, and lay over no sheet.
    app.hidden();
    this.frame.save();
  }

  /** What the shortcut does: away when the person looks at it, else to the front. */
  toggle(): void {
    const { isVisible, isFocused } = this.window;
    if (this.surroundings.app.pin.shortcutHidesPanel(isVisible, isFocused)) this.hide();
    else this.show();
  }

  get isVisible(): boolean {
    return this.window.isVisible;
  }

  /** What is typed ahead for the next window has to be there before what is typed in that. */
  onceTypedIn(next: () => void): void {
    this.window.onceTypedIn(next);
  }

  get bounds(): Rectangle {
    return this.window.normalBounds;
  }

  /** It has the keyboard. */
  get isFocused(): boolean {
    return this.window.isFocused;
  }

  get isModal(): boolean {
    return this.surroundings.app.covers.hasSheetInSight || this.page.focus.modal || this.boxes.size > 0;
  }

  /** A box or a dialog for files waits for the person. */
  get hasDialog(): boolean {
    return this.boxes.size > 0 || this.fileDialogs > 0;
  }

  /** When another window opens. Nothing could be seen beside one that fills the screen. */
  get staysBeside(): boolean {
    return this.hasOwnDialog || (this.surroundings.app.pin.panelPinned && !this.window.isMaximized);
  }

  /** Somebody is typing or clicking in it. */
  get isUnderHands(): boolean {
    return this.isFocused && this.sinceUse() < MOMENT;
  }

  /** Whoever has begun to fill in a field may think for a while. What a sheet asks waits for the answer. */
  private get isAttended(): boolean {
    const { modal, editing, search } = this.page.focus;
    return modal || (this.isFocused && this.sinceUse() < (editing && !search ? PAUSE : MOMENT));
  }

  /** The name of the box that is open, or null. */
  get question(): string | null {
    const [box] = this.boxes;
    return box?.name ?? null;
  }

  /**
   * Gives the place of the button that was pressed. The panel lies above all other windows. While it shows, a box has to
   * be its own or would be hidden under it. One that lies aside and isn't its own holds nothing back in it.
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

  /** A hidden panel saved its frame when it was hidden. */
  saveFrameIfVisible(): void {
    if (this.window.isVisible) this.frame.save();
  }

  setBackground(colour: string): void {
    this.window.setBackground(colour);
  }

  private get isBlocked(): boolean {
    return this.surroundings.app.covers.blocksPanelShortcuts || this.boxes.size > 0;
  }

  /** Pressed twice, Enter would finish a sheet and then send the quote under it to Books. */
  private isSecondPress(key: KeyPress): boolean {
    const keys = chord(key);
    if (!keys.endsWith("Enter")) {
      if (!MODIFIERS.test(key.key)) this.inSheet = null;
      return false;
    }
    if (this.page.focus.modal) this.inSheet = { keys, since: stopwatch() };
    else if (this.inSheet?.keys === keys) return this.inSheet.since() < DOUBLE_PRESS;
    return false;
  }

  /** One that would be left without its window. */
  private get hasOwnDialog(): boolean {
    return this.fileDialogs > 0 || [...this.boxes].some(({ isOwn }) => isOwn);
  }

  /** When it loses the keyboard. A sheet may hold somebody's work; the palette holds none. */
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
    push.send(); // The page is ready before anyone sees it or types in it.
  }
}
