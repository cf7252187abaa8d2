import { sayTooQuick } from "./tooQuick";

/** Elements that react to a click. */
const CONTROLS = "button, a, input, select, textarea, summary, label";
const USABLE = "button:not(:disabled, [aria-disabled=true])";
/**
 * Main buttons such as Save, and buttons of unread messages. They display a hint if the second click of a double click
 * is ignored.
 */
const ANSWER = ".button.primary:not(:disabled, [aria-disabled=true]), [data-unread]";
/** Ms after which the user has surely noticed that another control appeared under the pointer. */
const NOTICED_AFTER = 2_000;
/** After an ignored click, further clicks on the control are ignored if they follow within this many ms. */
const IGNORED_FOR = 1_000;
/** Two clicks count as clicks in one place if the pointer has moved by at most this many pixels between them. */
const DRIFT = 12;
/** Controls that do no harm when clicked by mistake, because they only display or select something. */
const SHOWS = "button[data-row], [aria-expanded], [role=radio], [role=tab], [type=radio], [data-steps] button";

type Click = Pick<MouseEvent, "detail" | "stopPropagation" | "target">;

interface Press {
  /** Control under the pointer when the press began. */
  readonly control: Element | null;
  readonly x: number;
  readonly y: number;
  readonly at: number;
  /** True if the press was intended for a control that was in this place before. */
  readonly isStray: boolean;
}

/** Control that was hit by the first click of a double click. `words` is its text at that time. */
let first: Element | null = null;
let words: string | null = null;

/**
 * Last mouse press, to detect a second one that hits another control by mistake. Null after the user has moved the
 * pointer, scrolled or typed.
 */
let last: Press | null = null;

/** Time when another control appeared under the resting pointer. */
let cameAt = 0;

/**
 * True if the user has moved the pointer since the last key press. If not, the pointer may be over a control only by
 * accident.
 */
let isAiming = false;

/** Records where the user presses the mouse button, to detect clicks that hit a control by mistake. */
export function watchPresses(): void {
  const options = { capture: true, passive: true };
  document.addEventListener("pointerdown", press, options);
  document.addEventListener("pointermove", event => isNear(event) || forget(), options);
  document.addEventListener("pointerover", noteNewControl, options);
  for (const other of ["wheel", "keydown"]) document.addEventListener(other, forget, options);
  for (const act of ["pointermove", "keydown"]) {
    document.addEventListener(act, () => (isAiming = act === "pointermove"), options);
  }
  for (const half of ["mousedown", "click"] as const) {
    document.addEventListener(half, endDoubleClick, { capture: true });
  }
}

/**
 * Cancels the second click of a double click if the first click has removed or covered its control. The user can't have
 * seen what is there now.
 */
function endDoubleClick(event: MouseEvent): void {
  if (event.type === "mousedown" && event.detail <= 1) {
    first = controlOf(event.target);
    words = first?.textContent ?? null;
  }
  if (event.detail !== 2 || !first || (first.isConnected && first === controlOf(event.target))) return;
  event.preventDefault(); // Keeps a checkbox from changing without the app's knowledge.
  if (event.type === "click") refuseClick(event);
  else event.stopPropagation();
}

/**
 * Cancels a click, and may display a hint that it was too quick. `isOther` is true if the user wanted to click another
 * control.
 */
export function refuseClick(click: Click, isOther = false): void {
  click.stopPropagation();
  const control = controlOf(click.target);
  if (control?.matches(isOther ? USABLE : ANSWER) && (isOther || control !== first || control.textContent !== words)) {
    sayTooQuick(control);
  }
}

/**
 * Ignores a click that quickly follows another one, because the first click may have moved a different button under the
 * pointer.
 */
export function ignoreStrayClick(click: Click): void {
  const control = controlOf(click.target);
  const isStray = click.detail > 0 && last?.isStray === true && !control?.matches(SHOWS);
  const isSecond = click.detail > 1 && !control?.closest("[data-steps]");
  if (isSecond || isStray) refuseClick(click, isStray);
}

/** True while the user points at the element with the mouse. The element mustn't move then. */
export function isAimedAt(element: Element | null | undefined): boolean {
  return isAiming && element?.matches(":hover") === true;
}

/** True if the user has moved the pointer to another control since the last press. That control mustn't move. */
export function isAimedElsewhere(): boolean {
  const aimed = last === null && isAiming ? [...document.querySelectorAll(":hover")].at(-1)?.closest(CONTROLS) : null;
  return !!aimed?.isConnected && !aimed.matches(":disabled, [aria-disabled=true]");
}

function press(event: PointerEvent): void {
  const control = controlOf(event.target);
  const isStray = last !== null && isNear(event) && isForOther(last, control, event.timeStamp);
  last = { control, x: event.clientX, y: event.clientY, at: event.timeStamp, isStray };
}

/** True if the press was intended for the control that was under the pointer before. */
function isForOther(before: Press, control: Element | null, now: number): boolean {
  if (control === before.control) return before.isStray && now - before.at < IGNORED_FOR;
  return now - Math.max(before.at, cameAt) < NOTICED_AFTER;
}

function noteNewControl(event: PointerEvent): void {
  if (last !== null && isNear(event) && controlOf(event.target) !== last.control) cameAt = event.timeStamp;
}

function controlOf(target: EventTarget | null): Element | null {
  const control = target instanceof Element ? target.closest(CONTROLS) : null;
  return control?.closest("label")?.control ?? control;
}

function isNear({ clientX, clientY }: PointerEvent): boolean {
  return last !== null && Math.hypot(clientX - last.x, clientY - last.y) <= DRIFT;
}

function forget(): void {
  last = null;
}
