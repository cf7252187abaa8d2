import { useLayoutEffect } from "react";
import { STOPS } from "../controls/focus";
import { returnToSearch } from "../panel/returnToSearch";

/**
 * When the control that has the focus goes away, the one that takes its place in its section gets it. Without one, and
 * when the composer itself comes or goes, the search field does. An overlay that goes gives the focus back by itself.
 */
export function useKeptFocus(): void {
  // Before the page changes: afterwards nothing tells where the focus was.
  const focused = document.activeElement;
  const isInOverlay = !!focused?.closest("dialog");
  const section = focused?.closest(".quote-section");
  const place = section ? tabStops(section).indexOf(focused as HTMLElement) : 0;

  useLayoutEffect(() => {
    if (focused?.isConnected || isInOverlay) return;
    const stops = section ? tabStops(section) : [];
    (stops[place] ?? stops.at(-1))?.focus();
    catchFocus();
  });

  useLayoutEffect(() => () => queueMicrotask(catchFocus), []);
}

function tabStops(section: Element): readonly HTMLElement[] {
  return [...section.querySelectorAll<HTMLElement>(`:is(${STOPS}):not([tabindex="-1"])`)];
}

function catchFocus(): void {
  if (document.activeElement === document.body) returnToSearch();
}
