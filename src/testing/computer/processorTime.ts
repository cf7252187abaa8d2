import { existsSync, readFileSync } from "node:fs";

/** Linux file that begins with the processor time of the reading thread, in ns. */
const OF_THREAD = "/proc/thread-self/schedstat";
const isTold = existsSync(OF_THREAD);

/**
 * Processor time of this thread in ms. Unlike a clock, independent of other programs. Outside Linux, includes compiler
 * and garbage collection threads.
 */
export function processorTime(): number {
  if (isTold) return Number.parseInt(readFileSync(OF_THREAD, "utf8"), 10) / 1_000_000;
  const { user, system } = process.cpuUsage();
  return (user + system) / 1_000;
}

/** Processor time of the faster of two runs in ms, because the first may include compiling. */
export function leastWork(run: () => unknown): number {
  const turns = [run, run].map(turn => {
    const start = processorTime();
    turn();
    return processorTime() - start;
  });
  return Math.min(...turns);
}
