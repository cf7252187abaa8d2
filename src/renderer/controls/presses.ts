import { sayTooQuick } from "./tooQuick";

/** What does something when it is pressed. */
const CONTROLS = "button, a, input, select, textarea, summary, label";
const USABLE = "button:not(:disabled, [aria-disabled=true])";
/** What a question is answered with, or something done for good. */
const ANSWER = ".button.primary:not(:disabled, [aria-disabled=true]), [data-unread]";
/** Whoever presses after so many milliseconds has seen what has come under the pointer. */
const LOOKED = 2_000;
/** The same for whoever was told to read it first. */
const READ = 1_000;
/** A hand that presses on moves the pointer by no more. */
const DRIFT = 12;
/** Pressed unread, they do no harm: they only show something, or choose what can be chosen again. */
const SHOWS = "button[data-row], [aria-expanded], [role=radio], [role=tab], [type=radio], [data-steps] button";

type Click = Pick<MouseEvent, "detail" | "stopPropagation" | "target">;

interface Press {
  /** What was under the pointer when it began. */
  readonly control: Element | null;
  readonly x: number;
  readonly y: number;
  readonly at: number;
  /** It was for what the same hand has pressed there before, and something else has come in its place. */
  readonly isStray: boolean;
}

/** What the first click of a double click was for, and its words then. */
let first: Element | null = null;
let words: string | null = null;

/** Null once the person has done anything else: what they press next they have looked at. */
let last: Press | null = null;

/** When something else came under the pointer, which stood still. */
let cameAt = 0;

/** The pointer has moved since the last key. Whoever types lets it rest anywhere. */
let isAiming = false;

/** Keeps in mind what each press has found. */
export function watchPresses(): void {
  const options = { capture: true, passive: true };
  document.addEventListener("pointerdown", press, options);
  document.addEventListener("pointermove", event => isNear(event) || forget(), options);
  document.addEventListener("pointerover", come, options);
  for (const other of ["wheel", "keydown"]) document.addEventListener(other, forget, options);
  for (const act of ["pointermove", "keydown"]) {
    document.addEventListener(act, () => (isAiming = act === "pointermove"), options);
  }
  for (const half of ["mousedown", "click"] as const) {
    document.addEventListener(half, endDoubleClick, { capture: true });
  }
}

/**
 * Its second half is for what the first one was for. If that has gone, or a question lies over it, it would answer or choose
 * unread what is there now, and take the keyboard from the field that the first one has opened.
 */
function endDoubleClick(event: MouseEvent): void {
  if (event.type === "mousedown" && event.detail <= 1) {
    first = controlOf(event.target);
    words = first?.textContent ?? null;
  }
  if (event.detail !== 2 || !first || (first.isConnected && first === controlOf(event.target))) return;
  event.preventDefault(); // A checkbox would change, and the app wouldn't know.
  if (event.type === "click") refuseClick(event);
  else event.stopPropagation();
}

/** It does nothing, and says so where it would have answered something new. `isOther`: for what was pressed there before. */
export function refuseClick(click: Click, isOther = false): void {
  click.stopPropagation();
  const control = controlOf(click.target);
  if (control?.matches(isOther ? USABLE : ANSWER) && (isOther || control !== first || control.textContent !== words)) {
    sayTooQuick(control);
  }
}

/**
 * For lists whose buttons can't be taken back: what a press has done may move the next row under the pointer, and a second
 * press would be for that one. Whoever looks, and presses there once more, means it.
 */
export function ignoreStrayClick(click: Click): void {
  const control = controlOf(click.target);
  const isStray = click.detail > 0 && last?.isStray === true && !control?.matches(SHOWS);
  const isSecond = click.detail > 1 && !control?.closest("[data-steps]");
  if (isSecond || isStray) refuseClick(click, isStray);
}

/** Somebody is on the way to press something there, so that it has to stand still. */
export function isAimedAt(element: Element | null | undefined): boolean {
  return isAiming && element?.matches(":hover") === true;
}

/** Since the last press the pointer has gone on to something else that can be pressed, and that has to stand still. */
export function isAimedElsewhere(): boolean {
  const aimed = last === null && isAiming ? [...document.querySelectorAll(":hover")].at(-1)?.closest(CONTROLS) : null;
  return !!aimed?.isConnected && !aimed.matches(":disabled, [aria-disabled=true]");
}

function press(event: PointerEvent): void {
  const control = controlOf(event.target);
  const isStray = last !== null && isNear(event) && isForOther(last, control, event.timeStamp);
  last = { control, x: event.clientX, y: event.clientY, at: event.timeStamp, isStray };
}

/** Whoever goes on pressing goes on meaning what was there. */
function isForOther(before: Press, control: Element | null, now: number): boolean {
  if (control === before.control) return before.isStray && now - before.at < READ;
  return now - Math.max(before.at, cameAt) < LOOKED;
}

function come(event: PointerEvent): void {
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
