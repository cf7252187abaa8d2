import type { Input, WebContents } from "electron";

/** A page that stands still holds nothing up for longer. In milliseconds. */
const PATIENCE = 1_000;

/** Knows which typed signs a page has been given and hasn't told of. */
export class TypedSigns {
  private untold = 0;
  private readonly waiting: (() => void)[] = [];
  private patience: NodeJS.Timeout | undefined;

  constructor(page: Pick<WebContents, "on">) {
    page.on("before-input-event", (_event, input) => {
      if (isSign(input)) this.untold += 1;
    });
  }

  /** An input method's keys are told of, too. */
  told(): void {
    this.untold -= 1;
    if (this.untold <= 0) this.end();
  }

  /** Calls back within this turn if there is none. */
  onceTold(next: () => void): void {
    this.waiting.push(next);
    clearTimeout(this.patience);
    if (this.untold === 0) this.end();
    else this.patience = setTimeout(() => this.end(), PATIENCE);
  }

  private end(): void {
    clearTimeout(this.patience);
    this.untold = 0;
    for (const next of this.waiting.splice(0)) next();
  }
}

function isSign({ type, key, control, alt, meta }: Input): boolean {
  return type === "keyDown" && [...key].length === 1 && !control && !alt && !meta;
}
