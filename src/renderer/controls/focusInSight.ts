import { isAimedAt } from "./presses";

const CONTROLS = "button, a, input, select, textarea";

let focused: HTMLElement | null = null;
/** Scrolling container of the focused control. */
let pane: Element | null = null;
/** False after the user has scrolled the focused control out of view, to read something else. */
let isInSight = false;

const sizes = new ResizeObserver(stayInSight);
const notices = new MutationObserver(stayInSight);

/**
 * Keeps the focused control in view when a notice appears or the area around it shrinks. Never scrolls an area under
 * the mouse pointer.
 */
export function keepFocusInSight(): void {
  document.addEventListener("focusin", ({ target }) => {
    sizes.disconnect();
    notices.disconnect();
    focused = target instanceof HTMLElement && target.matches(CONTROLS) ? target : null;
    pane = focused?.parentElement?.closest(".scroller") ?? null;
    if (!pane) return;
    bringIntoSight();
    sizes.observe(pane);
    notices.observe(pane, { childList: true });
  });
  document.addEventListener("input", bringIntoSight);
  document.addEventListener("scroll", look, { capture: true, passive: true });
}

function stayInSight(): void {
  if (isInSight) bringIntoSight();
}

function bringIntoSight(): void {
  if (!focused || !pane) return;
  // For a field taller than the pane, the browser scrolls to the line with the caret.
  if (focused.offsetHeight < pane.clientHeight && !isAimedAt(pane)) focused.scrollIntoView({ block: "nearest" });
  look();
}

function look(): void {
  if (!focused || !pane) return;
  const [control, { top, bottom }] = [focused.getBoundingClientRect(), pane.getBoundingClientRect()];
  isInSight = control.top >= top && control.bottom <= bottom;
}
