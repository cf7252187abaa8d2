/** Delays quitting until pending work has finished, or until a time limit. */
export class QuitWait {
  private state: "idle" | "waiting" | "finished" = "idle";

  /**
   * Delays quitting until the promises from `start` have settled. Null stands for finished work. Returns false if
   * nothing is pending.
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
