/*
 * Holds the state of one simulated window in Node.js, while the browser draws the window from
 * `view`. Methods that change this state then call `screen.changed()` or the window order. The
 * window's own page is served separately: `push`, `appeared` and `reply` send to it, and its
 * messages arrive in `receive`, which handles focus, clicks, moving and maximizing here and passes
 * the rest to `events`.
 */
import type { KeyPress } from "../../../core/bridge/keys";
import type { DesktopWindow, Rectangle, WindowEvents, WindowOptions } from "../desktop";
import type { PointInWindow, WindowMessage, WindowView } from "./page/protocol";
import type { Screen } from "./screen";
import type { WindowOrder } from "./windowOrder";
import { WindowPage, type WindowPageOptions } from "./windowPage";

/** Connects a window to the browser page that simulates a desktop, for development and tests. */
export interface WindowPlace {
  readonly screen: Screen;
  readonly order: WindowOrder;
  /**
   * Leaves out the two options that differ by window; the constructor fills them in from the
   * window's own options.
   */
  readonly page: Omit<WindowPageOptions, "kind" | "isPanel">;
  takesShortcut(press: KeyPress): boolean;
  offerFile(path: string): void;
}

export class BrowserWindow implements DesktopWindow {
  isVisible = false;
  isMaximized = false;
  /** Point in the window's page that was clicked last. */
  pointer: PointInWindow;
  private readonly page: WindowPage;
  private isListening = false;
  /**
   * Goes up when the window's page is lost although the desktop page stayed. It is part of `view`,
   * so the browser is told of the change.
   */
  private load = 0;
  private screenNumber = 0;
  private background: string;

  constructor(
    readonly id: number,
    readonly options: WindowOptions,
    readonly events: WindowEvents,
    public normalBounds: Rectangle,
    private readonly place: WindowPlace,
  ) {
    this.background = options.background;
    this.pointer = { window: id, x: 0, y: 0 };
    this.page = new WindowPage(
      { ...place.page, kind: options.kind, isPanel: options.isPanel },
      {
        // Shortcuts come first: `events.key` sees only the presses that `takesShortcut` has
        // refused.
        key: press => place.takesShortcut(press) || events.key(press),
        message: message => this.receive(message),
        loading: () => {
          this.screenNumber = place.screen.pageCount;
        },
        gone: () => {
          // Ignores the loss if the screen's page count has changed since this page loaded. A page
          // loaded at count 1 and gone at count 1 raises `load` from 0 to 1; gone at count 2, it
          // changes nothing.
          if (this.screenNumber !== place.screen.pageCount) return;
          this.load += 1;
          place.screen.changed();
        },
      },
    );
    // `view` is null until this finishes, so the screen must be told again that there is now a
    // window to draw.
    void this.page.server.listen().then(() => {
      this.isListening = true;
      place.screen.changed();
    });
  }

  get isFocused(): boolean {
    return this.place.order.focused === this;
  }

  /** Data from which the browser draws this window. Null until the window's local server has started. */
  get view(): WindowView | null {
    if (!this.isListening) return null;
    const { id, options, page, load, background, normalBounds, isVisible, isMaximized } = this;
    const { kind, title, minimumWidth, minimumHeight, isPanel } = options;
    const window = { id, kind, title, address: page.address, load, background, isPanel, isVisible, isMaximized };
    // The bounds stay the normal ones even while the window is maximized. That is why `restore`
    // only has to clear a flag.
    return { ...window, bounds: normalBounds, minimumWidth, minimumHeight };
  }

  setBounds(bounds: Rectangle): void {
    this.normalBounds = bounds;
    this.place.screen.changed();
  }

  maximize(): void {
    this.isMaximized = true;
    this.place.screen.changed();
  }

  restore(): void {
    this.isMaximized = false;
    this.place.screen.changed();
  }

  toggleMaximized(): void {
    if (this.isMaximized) this.restore();
    else this.maximize();
  }

  show(): void {
    this.isVisible = true;
    this.place.order.focus(this);
  }

  showWithoutFocus(): void {
    this.isVisible = true;
    this.place.order.raise(this);
  }

  hide(): void {
    this.isVisible = false;
    this.place.screen.changed();
    this.place.order.leave(this);
  }

  setBackground(colour: string): void {
    this.background = colour;
    this.place.screen.changed();
  }

  push(state: unknown): void {
    this.page.send({ kind: "state", state });
  }

  appeared(): void {
    this.page.send({ kind: "appeared" });
  }

  /** Calls `next` without waiting for the last typed characters, because the app can't know whether any are missing. */
  onceTypedIn(next: () => void): void {
    next();
  }

  dragFile(file: string): void {
    this.place.offerFile(file);
  }

  close(): void {
    this.page.server.close();
  }

  private receive(message: WindowMessage): void {
    switch (message.kind) {
      case "request":
        // Not awaited, so a slow request doesn't hold up later messages. Replies may therefore
        // leave in a different order, and the page matches them by id.
        void this.reply(message.id, message.name, message.args);
        break;
      case "loaded":
        if (this.isFocused) this.place.order.handOverKeyboard(); // The window was focused before its page could take the keyboard.
        this.events.loaded();
        break;
      case "typed":
        this.events.typed(message.forNext);
        break;
      case "pressed":
        // Stored even if the window is hidden by now, because "grabbed" carries no position of its
        // own and relies on the last press.
        this.pointer = { window: this.id, x: message.x, y: message.y };
        if (this.isVisible) this.place.order.clicked(this); // The message may be late, and the window hidden since.
        break;
      case "focused":
        // Focus inside the page doesn't make this the focused window. The order decides that, so
        // the keyboard is handed over according to it.
        if (!this.isFocused) this.place.order.handOverKeyboard();
        break;
      case "grabbed":
        // The move starts from the point of the last press, so "pressed" must arrive before
        // "grabbed". A maximized window stays where it is.
        if (!this.isMaximized) void this.place.screen.run("moveWindow", this.pointer);
        break;
      case "maximized":
        this.toggleMaximized();
        break;
      default:
        this.events.message(message);
    }
  }

  private async reply(id: number, name: unknown, args: readonly unknown[]): Promise<void> {
    try {
      // Awaited inside the `try`, so that a rejected request also reaches the page as a failure,
      // not only one that throws at once. The page gets just the text: a TypeError with the
      // message "x" arrives as "TypeError: x".
      this.page.send({ kind: "reply", id, value: await this.events.request(name, args) });
    } catch (error) {
      this.page.send({ kind: "failure", id, reason: String(error) });
    }
  }
}
