import type { BrowserWindow } from "./browserWindow";

/** Keeps the order of the windows from back to front, and which of them has the keyboard. */
export class WindowOrder {
  focused: BrowserWindow | null = null;
  /** Increases when the desktop page has to give the keyboard to the focused window. */
  handOver = 0;
  /** From the back to the front. Null stands for the user's other programs. */
  private order: readonly (BrowserWindow | null)[] = [null];

  constructor(private readonly changed: () => void) {}

  /** Panels are in front of all other windows. */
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

  /** Null brings another program to the front. */
  focus(window: BrowserWindow | null): void {
    this.raise(window);
    if (window !== this.focused) this.handOverKeyboard();
    this.setFocused(window);
  }

  /**
   * The click has already given the keyboard to the window's page. Doing it again would take the focus from the clicked
   * field.
   */
  clicked(window: BrowserWindow): void {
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

  /** The system's dialog has the keyboard while it is open. Then the previous window gets it back. */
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
