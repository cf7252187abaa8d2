const SHOWN_FOR = 1_600;

/** One sentence in the panel's footer, for a moment. */
export class Toast {
  text: string | null = null;
  /** It says what went wrong. */
  isFailure = false;
  /** Goes up with each, so that the same words again are seen and heard as an answer of their own. */
  turn = 0;
  private timer: unknown = null;

  constructor(private readonly notify: () => void) {}

  /** A newer toast takes the place of the one that shows, and stays for the full time. */
  show(text: string, isFailure = false): void {
    clearTimeout(this.timer);
    this.text = text;
    this.turn += 1;
    this.isFailure = isFailure;
    this.timer = setTimeout(() => this.clear(), SHOWN_FOR);
    this.notify();
  }

  /** News that takes no warning's place. */
  mention(text: string): void {
    if (this.text === null || !this.isFailure) this.show(text);
  }

  clear(): void {
    clearTimeout(this.timer);
    this.text = null;
    this.notify();
  }
}
