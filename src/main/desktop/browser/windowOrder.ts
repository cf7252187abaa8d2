import type { BrowserWindow } from "./browserWindow";

/** Keeps the order of the windows from back to front, and which of them has the keyboard. */
export class WindowOrder {
  focused: BrowserWindow | null = null;
  /** Counter. Each time it increases, the browser moves the keyboard focus to the page in the `focused` window. */
  handOver = 0;
  /** Windows from back to front. Null stands for the user's other programs. */
  private order: readonly (BrowserWindow | null)[] = [null];

  constructor(private readonly changed: () => void) {}

  /** Windows from back to front. Panels are always in front of the other windows. */
  get windows(): readonly BrowserWindow[] {
    const windows = this.order.filter(window => window !== null);
    return [...windows.filter(({ options }) => !options.isPanel), ...windows.filter(({ options }) => options.isPanel)];
  }

  add(window: BrowserWindow): void {
    this.order = [window, ...this.order];
  }

  raise(window: BrowserWindow | null): void {
    this.order = [...this.order.filter(other => other !== window), window];
    this.changed();
  }

  /** Brings a window to the front and gives it the keyboard. Null stands for the user's other programs. */
  focus(window: BrowserWindow | null): void {
    this.raise(window);
    if (window !== this.focused) this.handOverKeyboard();
    this.setFocused(window);
  }

  /**
   * Brings a clicked window to the front. Doesn't move the keyboard focus, because the click has already moved it to
   * the clicked field. Null stands for the user's other programs.
   */
  clicked(window: BrowserWindow | null): void {
    this.raise(window);
    this.setFocused(window);
  }

  handOverKeyboard(): void {
    this.handOver += 1;
    this.changed();
  }

  leave(window: BrowserWindow): void {
    if (window !== this.focused) return;
    this.focus(this.order.findLast(other => other === null || (other !== window && other.isVisible)) ?? null);
  }

  /** Takes the keyboard from the focused window while a dialog is open, and gives it back afterwards. */
  async whileBoxIsOpen<Reply>(reply: Promise<Reply>): Promise<Reply> {
    const before = this.focused;
    this.setFocused(null);
    try {
      return await reply;
    } finally {
      if (!this.focused && before?.isVisible) this.focus(before);
    }
  }

  private setFocused(window: BrowserWindow | null): void {
    const before = this.focused;
    if (window === before) return;
    this.focused = window;
    this.changed();
    before?.events.blurred();
    window?.events.focused();
  }
}
