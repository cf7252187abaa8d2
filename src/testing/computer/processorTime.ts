import { existsSync, readFileSync } from "node:fs";

/** Linux tells here what the thread that reads it has worked, in nanoseconds. */
const OF_THREAD = "/proc/thread-self/schedstat";
const isTold = existsSync(OF_THREAD);

/**
 * The milliseconds that this thread has worked: what holds up whoever waits for it. Unlike a clock, it stands still while other
 * programs have their turn. The threads that compile and clear memory beside it aren't counted, where the system can tell.
 */
export function processorTime(): number {
  if (isTold) return Number.parseInt(readFileSync(OF_THREAD, "utf8"), 10) / 1_000_000;
  const { user, system } = process.cpuUsage();
  return (user + system) / 1_000;
}

/** The less of two turns, in which nothing is compiled for the first time and no other program shares the processor's core. */
export function leastWork(run: () => unknown): number {
  const turns = [run, run].map(turn => {
    const start = processorTime();
    turn();
    return processorTime() - start;
  });
  return Math.min(...turns);
}
