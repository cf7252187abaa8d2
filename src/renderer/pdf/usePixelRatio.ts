import { useSyncExternalStore } from "react";

/** Screen pixels for each CSS pixel. Changes when the window moves to another screen. */
export function usePixelRatio(): number {
  return useSyncExternalStore(watch, () => devicePixelRatio);
}

function watch(changed: () => void): () => void {
  const listening = new AbortController();
  const follow = () => {
    const ratio = matchMedia(`(resolution: ${devicePixelRatio}dppx)`);
    ratio.addEventListener("change", () => [follow(), changed()], { once: true, signal: listening.signal });
  };
  follow();
  return () => listening.abort();
}
