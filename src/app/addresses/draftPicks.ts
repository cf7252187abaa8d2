const LONGEST_HOLD = 20_000;

/** Picked suggestions whose places haven't come yet, one for each address. Nothing is saved meanwhile. */
export class DraftPicks<Part, Picked> {
  private readonly holds = new Map<Part, { readonly picked: Picked; readonly timer: unknown }>();

  constructor(
    /** A place hasn't come in time, and isn't waited for any longer. */
    private readonly lapsed: (part: Part, picked: Picked) => void,
  ) {}

  get isPending(): boolean {
    return this.holds.size > 0;
  }

  /** What is waited for, or null. */
  held(part: Part): Picked | null {
    return this.holds.get(part)?.picked ?? null;
  }

  /** Takes the place of the one before. */
  begin(part: Part, picked: Picked): void {
    this.take(part);
    const timer = setTimeout(() => {
      this.holds.delete(part);
      this.lapsed(part, picked);
    }, LONGEST_HOLD);
    (timer as { unref?(): void }).unref?.(); // In Node it would keep the process alive.
    this.holds.set(part, { picked, timer });
  }

  /** Ends the wait, and gives what was picked. Null when nothing is waited for. */
  take(part: Part, isIt: (picked: Picked) => boolean = () => true): Picked | null {
    const hold = this.holds.get(part);
    if (!hold || !isIt(hold.picked)) return null;
    clearTimeout(hold.timer);
    this.holds.delete(part);
    return hold.picked;
  }
}
