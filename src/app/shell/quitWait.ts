/** Delays quitting until pending work has finished, or until a time limit. */
export class QuitWait {
  private state: "idle" | "waiting" | "finished" = "idle";

  /**
   * Returns true if quitting has to wait. After the work, or after `capMs`, `then` quits again. `start` returns the
   * pending work, with null for parts that are finished.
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
