import { isAimedAt } from "./presses";

const CONTROLS = "button, a, input, select, textarea";

let focused: HTMLElement | null = null;
/** What scrolls it. */
let pane: Element | null = null;
/** Nobody has scrolled on since, to read something else. */
let isInSight = false;

const sizes = new ResizeObserver(stayInSight);
const notices = new MutationObserver(stayInSight);

/**
 * Whoever works by keyboard sees all of the control that they are at, also when a notice takes room from its pane or lies over
 * it. Under a pointer nothing moves, until the next letter.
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
  // Of a longer text the browser shows the line that is typed in.
  if (focused.offsetHeight < pane.clientHeight && !isAimedAt(pane)) focused.scrollIntoView({ block: "nearest" });
  look();
}

function look(): void {
  if (!focused || !pane) return;
  const [control, { top, bottom }] = [focused.getBoundingClientRect(), pane.getBoundingClientRect()];
  isInSight = control.top >= top && control.bottom <= bottom;
}
