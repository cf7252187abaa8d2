import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";
import { pinchedPdfZoom } from "../../core/pdf/pdfZoom";

/**
 * Maximum wheel movement that is used from one event. One step of a mouse wheel then zooms no further than a click on a
 * zoom button.
 */
const NOTCH = 22;

/** Called with the new scale, and with the point in the window that has to stay in place. */
type OnPinch = (scale: number, x: number, y: number) => void;

/**
 * Zooms when the user pinches, or turns the mouse wheel while holding Ctrl. Browsers report pinching on a touchpad as
 * Ctrl and wheel.
 */
export function usePinch(view: RefObject<HTMLElement | null>, scale: number, onPinch: OnPinch): void {
  const start = useRef({ scale, distance: 0 });
  const latest = useRef(scale);
  useLayoutEffect(() => {
    latest.current = scale;
  }, [scale]);

  function pinch(next: number, x: number, y: number) {
    latest.current = next; // The next event may arrive before the page is redrawn.
    onPinch(next, x, y);
  }

  const turn = useEffectEvent((event: WheelEvent) => {
    if (!event.ctrlKey) return;
    event.preventDefault();
    const change = Math.exp(Math.min(Math.max(-event.deltaY, -NOTCH), NOTCH) / 100);
    pinch(pinchedPdfZoom(latest.current, 1, change), event.clientX, event.clientY);
  });

  const touch = useEffectEvent((event: TouchEvent) => {
    const [one, other] = event.touches;
    if (!one || !other) return;
    event.preventDefault();
    const distance = Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
    if (event.type === "touchstart") start.current = { scale: latest.current, distance };
    const next = pinchedPdfZoom(start.current.scale, start.current.distance, distance);
    pinch(next, (one.clientX + other.clientX) / 2, (one.clientY + other.clientY) / 2);
  });

  useLayoutEffect(() => {
    const listening = new AbortController();
    const options = { passive: false, signal: listening.signal };
    view.current?.addEventListener("wheel", event => turn(event), options);
    view.current?.addEventListener("touchstart", event => touch(event), options);
    view.current?.addEventListener("touchmove", event => touch(event), options);
    return () => listening.abort();
  }, [view]);
}
