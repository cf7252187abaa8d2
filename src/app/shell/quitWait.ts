/** Delays quitting until pending work has finished, or until a time limit. */
export class QuitWait {
  private state: "idle" | "waiting" | "finished" = "idle";

  /**
   * Returns true if quitting has to wait for the promises that `start` returns. Calls `then` when all have settled, or
   * after `capMs` milliseconds. Null stands for work that is already finished.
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
