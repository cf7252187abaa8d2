import type { BrowserWindow } from "./browserWindow";

/** How the windows lie on each other, and which one has the keyboard. */
export class WindowOrder {
  focused: BrowserWindow | null = null;
  /** Counts how often the desktop page had to give the keyboard to the focused window. */
  handOver = 0;
  /** From the lowest to the highest. Null stands for the person's other programs. */
  private order: readonly (BrowserWindow | null)[] = [null];

  constructor(private readonly changed: () => void) {}

  /** Panels lie above all others. */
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

  /** Null: another program comes forward. */
  focus(window: BrowserWindow | null): void {
    this.raise(window);
    if (window !== this.focused) this.handOverKeyboard();
    this.setFocused(window);
  }

  /** A click in its page has given a window the keyboard. To give it once more would take it from the field clicked. */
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

  /** A box of the system takes the keyboard while it is open. */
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
