import { useSyncExternalStore } from "react";

/** The screen's pixels for one of the page's. It changes when the window goes to another screen. */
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
