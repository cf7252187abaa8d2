import { CancellationError } from "../values/errors";

export function checkCancellation(signal?: AbortSignal): void {
  if (signal?.aborted) throw new CancellationError();
}

export function whenAborted(signal: AbortSignal): Promise<void> {
  return new Promise(done => {
    if (signal.aborted) done();
    else signal.addEventListener("abort", () => done(), { once: true });
  });
}

export async function sleep(milliseconds: number, signal?: AbortSignal): Promise<void> {
  checkCancellation(signal);
  await new Promise<void>((resolve, reject) => {
    const cancel = () => {
      clearTimeout(timer);
      reject(new CancellationError());
    };
    const timer = setTimeout(() => {
      signal?.removeEventListener("abort", cancel);
      resolve();
    }, milliseconds);
    signal?.addEventListener("abort", cancel, { once: true });
  });
}
