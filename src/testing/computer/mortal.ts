import type { Files } from "../../app/storage/files";
import type { Transport, TransportRequest } from "../../core/http/transport";

/** Wraps an app's files and network, to simulate that the app is killed in the middle of its work. */
export function mortal(files: Files, transport: Transport) {
  let stepsLeft = Number.POSITIVE_INFINITY;
  const isAlive = () => {
    stepsLeft -= 1;
    return stepsLeft >= 0;
  };
  const never = () => new Promise<never>(() => {});
  const unlessDead =
    <Args extends readonly unknown[]>(change: (...args: Args) => void) =>
    (...args: Args) => {
      if (!isAlive()) throw new Error("The app was killed.");
      change(...args);
    };
  return {
    files: {
      ...files,
      replace: unlessDead(files.replace),
      rename: unlessDead(files.rename),
      remove: unlessDead(files.remove),
    },
    async transport(request: TransportRequest, signal?: AbortSignal) {
      if (!isAlive()) return never();
      const answer = await transport(request, signal);
      return isAlive() ? answer : never();
    },
    /** Kills the app after this many file changes, requests and responses. */
    killAfter(steps: number) {
      stepsLeft = steps;
    },
    get isDead() {
      return stepsLeft < 0;
    },
  };
}
