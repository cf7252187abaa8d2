import { TOO_QUICK } from "../../core/panel/tooQuick";
import { isDemand } from "./news";

/** Ms that the user needs at least to read a new message. Faster answers are ignored. */
export const READING_TIME = 400;

const MODIFIER = /^(Alt|AltGraph|Control|Meta|Shift)$/;
const ANCHOR = "anchor-name";

/** Hint beside a button that was pressed too early. Removed with the button, or at the user's next action. */
let note: { readonly element: HTMLElement; readonly control: HTMLElement } | null = null;
/** Last press of a main button such as Save. `again` is the time of a quick second press, or -Infinity if there was none. */
let demand = { of: "" as string | Element, at: Number.NEGATIVE_INFINITY, again: Number.NEGATIVE_INFINITY };

const changes = new MutationObserver(() => note?.control.isConnected || endNote());

export function watchDemands(): void {
  for (const act of ["pointerdown", "keydown", "click"]) {
    document.addEventListener(act, follow, { capture: true, passive: true });
  }
  document.addEventListener("keydown", refuseStray, { capture: true });
}

/** Tells the user that a press was ignored, because the button had only just appeared. */
export function sayTooQuick(pressed: Element | null = document.activeElement): void {
  endNote();
  const place = pressed?.closest("dialog") ?? document.body;
  const control = pressed?.closest("button") ?? place.querySelector<HTMLElement>(".button.primary");
  if (!control) return;
  const element = document.createElement("p");
  Object.assign(element, { className: "too-quick warning", popover: "manual", textContent: TOO_QUICK });
  element.dataset.news = "problem";
  control.style.setProperty(ANCHOR, "--pressed");
  place.append(element);
  element.showPopover();
  note = { element, control };
  changes.observe(place, { subtree: true, childList: true });
}

/** Displays a hint if the user has just pressed a main button such as Save twice. The second press was ignored. */
export function sayIfAskedTwice(): void {
  const { of, again } = demand;
  if (performance.now() - again < READING_TIME) sayTooQuick(of instanceof Element && of.isConnected ? of : undefined);
}

/**
 * Ignores Enter and Space if the focused control was just removed. The user hasn't seen the button that has the focus
 * now.
 */
function refuseStray(event: KeyboardEvent): void {
  const isGone = event.target instanceof Element && !event.target.isConnected;
  if (!isGone || !/^(Enter| )$/.test(event.key) || !document.activeElement?.matches("button")) return;
  event.preventDefault();
  sayTooQuick();
}

function follow(event: Event): void {
  const isKey = event instanceof KeyboardEvent;
  if (isKey && (event.repeat || MODIFIER.test(event.key))) return;
  if (event.type !== "click") endNote();
  const { target } = event;
  if (event.type === "pointerdown" || !(target instanceof Element) || !isDemand(event, target)) return;
  const now = performance.now();
  const of = isKey ? `${event.ctrlKey}` : (target.closest("button") ?? "");
  demand = { of, at: now, again: of === demand.of && now - demand.at < READING_TIME ? now : Number.NEGATIVE_INFINITY };
}

function endNote(): void {
  changes.disconnect();
  note?.element.remove();
  note?.control.style.removeProperty(ANCHOR);
  note = null;
}
