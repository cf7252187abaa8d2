/**
 * Keeps timers in a set and runs them against a clock that is just a number. `pass` repeatedly
 * takes the earliest due timer, sets the clock to its time, runs it and lets the work it caused
 * settle. Timers added on the way therefore still run in the same pass if they fall due before its
 * end.
 */
interface Timer {
  readonly at: number;
  readonly run: () => void;
}

/**
 * Replaces this process's clocks and timers. Time advances only during `pass`, which runs due timers without waiting.
 * Not for use in a test runner.
 */
export function simulateTime(start: number): { pass(milliseconds: number): Promise<void> } {
  // The real function, which `settle` needs to wait for actual turns of the event loop.
  const { setImmediate } = globalThis;
  const timers = new Set<Timer>();
  let now = start;
  let turns = 0;
  const add = (at: number, run: () => void) => {
    const timer = { at, run };
    timers.add(timer);
    return timer;
  };
  const cancel = (timer: Timer) => void timers.delete(timer);
  const RealDate = Date;
  class SimulatedDate extends RealDate {
    constructor(time: string | number = now) {
      super(time);
    }

    static override now = () => now;
  }
  performance.now = () => now - start;
  Object.assign(globalThis, {
    Date: SimulatedDate,
    // At least 1 ms, so a timer that keeps setting itself again with no delay still moves the
    // clock towards the end of the pass.
    setTimeout: (run: () => void, delay = 0) => add(now + Math.max(delay, 1), run),
    clearTimeout: cancel,
    setInterval(run: () => void, delay: number) {
      const timer = {
        at: now + delay,
        run() {
          // Set again before the callback runs, so that the callback can cancel its own interval.
          timer.at = now + delay;
          timers.add(timer);
          run();
        },
      };
      timers.add(timer);
      return timer;
    },
    clearInterval: cancel,
    setImmediate(run: () => void) {
      turns += 1;
      return setImmediate(() => {
        turns -= 1;
        run();
      });
    },
  });
  const settle = async () => {
    // Waits at least one turn, then goes on while simulated immediates are pending, including
    // those that others add.
    do await new Promise(setImmediate);
    while (turns > 0);
  };
  return {
    async pass(milliseconds) {
      const end = now + milliseconds;
      await settle();
      for (;;) {
        // On a tie the left one stays, so timers due together run in the order they were added.
        const next = [...timers].reduce<Timer | null>(
          (left, right) => (left && left.at <= right.at ? left : right),
          null,
        );
        if (!next || next.at > end) break;
        timers.delete(next);
        now = next.at;
        next.run();
        await settle();
      }
      now = end;
    },
  };
}
