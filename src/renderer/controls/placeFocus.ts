import { useLayoutEffect } from "react";

/**
 * An answer may take away the control that has the focus. The place around it has it then, and never another control: the next
 * press of Enter would be for one that nobody has read. A place is whatever has `data-place` and can take the focus.
 */
export function usePlaceFocus(): void {
  // Before the page changes: afterwards nothing tells where the focus was.
  const places = placesAround(document.activeElement);

  useLayoutEffect(() => {
    if (document.activeElement === document.body) places.find(place => place.isConnected)?.focus();
  });
}

function placesAround(element: Element | null): readonly HTMLElement[] {
  const place = element?.parentElement?.closest<HTMLElement>("[data-place]");
  return place ? [place, ...placesAround(place)] : [];
}
