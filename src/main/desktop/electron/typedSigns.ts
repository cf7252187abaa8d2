import type { Input, WebContents } from "electron";

/** Maximum ms to wait until the page has reported its typed characters. A frozen page never does. */
const PATIENCE = 1_000;

/** Counts typed characters that the page hasn't yet reported to the main process. */
export class TypedSigns {
  private unreported = 0;
  private readonly waiting: (() => void)[] = [];
  private patience: NodeJS.Timeout | undefined;

  constructor(page: Pick<WebContents, "on">) {
    page.on("before-input-event", (_event, input) => {
      if (isSign(input)) this.unreported += 1;
    });
  }

  /**
   * The page has reported a typed character. Input methods cause reports that weren't counted, so `unreported` can fall
   * below 0.
   */
  reported(): void {
    this.unreported -= 1;
    if (this.unreported <= 0) this.end();
  }

  /** Calls back when the page has reported all characters typed so far, or after `PATIENCE`. May call back immediately. */
  onceTold(next: () => void): void {
    this.waiting.push(next);
    clearTimeout(this.patience);
    if (this.unreported === 0) this.end();
    else this.patience = setTimeout(() => this.end(), PATIENCE);
  }

  private end(): void {
    clearTimeout(this.patience);
    this.unreported = 0;
    for (const next of this.waiting.splice(0)) next();
  }
}

function isSign({ type, key, control, alt, meta }: Input): boolean {
  return type === "keyDown" && [...key].length === 1 && !control && !alt && !meta;
}
