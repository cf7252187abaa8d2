/** Holds the app's quit, for a bounded time, until work that must settle has settled. */
export class QuitWait {
  private state: "idle" | "waiting" | "finished" = "idle";

  /**
   * True holds this quit: `then` asks for it again when the wait is over. A later quit meanwhile is held too, and
   * starts nothing. `start` gives null for what needs no wait.
   */
  hold(start: () => readonly (Promise<unknown> | null)[], capMs: number, then: () => void): boolean {
    if (this.state !== "idle") return this.state === "waiting";
    const work = start().filter(piece => piece !== null);
    if (work.length === 0) return false;

    this.state = "waiting";
    const end = () => {
      if (this.state === "finished") return;
      clearTimeout(timer);
      this.state = "finished";
      then();
    };
    const timer = setTimeout(end, capMs);
    void Promise.allSettled(work).then(end);
    return true;
  }
}
