/** Whoever was at one of its controls goes on at another of them. */
const GROUP = "section, fieldset, form, [role=group], article, dialog";
/** Where an answer may take controls away, and the next press of Enter must not be for one that nobody has read. */
const PLACE = "[data-place]";
/** What can have the focus without being a control. */
const HOLDER = "[tabindex]:not(button, a, input, select, textarea)";
const STOPS = "button:enabled, a[href], input:enabled, select:enabled, textarea:enabled";

/** A control for as long as it is there, and then what has taken its place. */
export interface Followed {
  element: HTMLElement | null;
}

type Caret = readonly [start: number, end: number, direction: "forward" | "backward" | "none" | undefined];

const followed = new Set<Followed>();
const changes = new MutationObserver(take);

/** What the person is at. */
let kept: Followed | null = null;
/** It left the page while it had the focus. */
let isLost = false;
/** What has the focus while that can't be used, and the caret that it had. */
let standIn: HTMLElement | null = null;
let caret: Caret | null = null;
/** The person's last act was a press: what is under the pointer stays there, wherever the keyboard goes. */
let isByHand = false;

/**
 * The keyboard never goes with the control that has it. When that leaves the page, what stands in its place has the
 * keyboard: the next row or control of its group, or else what holds the group, or the search. When it only can't be used
 * for a while, the keyboard comes back to it, with its caret. Whatever takes the focus on purpose at the same time has it.
 */
export function keepFocus(): void {
  changes.observe(document, { subtree: true, childList: true, attributeFilter: ["disabled"] });
  document.addEventListener("focusin", ({ target }) => {
    if (target !== standIn) goOnAt(target as HTMLElement);
    // Of a box without a role, all of its text would be read out as its name.
    if (target instanceof HTMLDivElement && target.role === null) {
      target.role = "article";
      target.ariaLabel ??= target.closest("section[aria-label]")?.ariaLabel ?? "Contents";
    }
  });
  // A control that leaves the page says so, too, and is followed within this turn.
  document.addEventListener("focusout", () => setTimeout(forgetWhoeverLeft));
  for (const use of ["input", "click"]) document.addEventListener(use, stayAtStandIn);
  for (const act of ["pointerdown", "keydown"]) {
    document.addEventListener(act, () => (isByHand = act === "pointerdown"), { capture: true, passive: true });
  }
}

/** Until `endOf`. */
export function follow(element: Element | null): Followed {
  const one = { element: element instanceof HTMLElement && element !== document.body ? element : null };
  followed.add(one);
  return one;
}

/** What it is by now. From then on nobody follows it. */
export function endOf(one: Followed): HTMLElement | null {
  take(changes.takeRecords());
  followed.delete(one);
  return one.element;
}

/** Gives it the focus, as soon as it can be used. */
export function returnTo(element: HTMLElement): void {
  goOnAt(element);
  isLost = true;
  settle();
}

/** Where Tab stops in it. */
export function stopsIn(box: Element): readonly HTMLElement[] {
  // A hidden file chooser can't take the focus.
  return [...box.querySelectorAll<HTMLElement>(STOPS)].filter(stop => stop.tabIndex >= 0 && stop.checkVisibility());
}

function goOnAt(element: HTMLElement | null): void {
  if (kept) followed.delete(kept);
  kept = element && follow(element);
  isLost = false;
  standIn = null;
  caret = null;
}

function forgetWhoeverLeft(): void {
  if (document.activeElement === document.body) goOnAt(null);
}

/** Whoever uses another control meanwhile is at that one. */
function stayAtStandIn({ target }: Event): void {
  if (target === standIn && !standIn?.matches(HOLDER)) goOnAt(standIn);
}

function take(records: readonly MutationRecord[]): void {
  for (const one of followed) lookAfter(one, records);
  queueMicrotask(settle); // after whatever takes the focus on purpose
}

function settle(): void {
  const { activeElement } = document;
  const element = kept?.element;
  if (!element) return;
  const isOff = element.matches(":disabled");
  const isNowhere = activeElement === document.body && (isLost || isOff || standIn !== null);
  if (isOff && (isNowhere || activeElement === element)) waitFor(element);
  if (!isOff && (isNowhere || (standIn !== null && activeElement === standIn))) giveTo(element);
}

function waitFor(element: HTMLElement): void {
  caret ??= caretOf(element);
  standIn = element.parentElement?.closest<HTMLElement>(HOLDER) ?? nextTo(element, element.parentElement, element);
  standIn?.focus({ preventScroll: true });
}

function giveTo(element: HTMLElement): void {
  const at = caret;
  element.focus({ preventScroll: isByHand || standIn !== null });
  if (at && caretOf(element)) (element as HTMLInputElement).setSelectionRange(...at);
}

/** Null where no text is typed. */
export function caretOf(element: HTMLElement): Caret | null {
  const isField = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
  if (!isField || element.selectionStart === null || element.selectionEnd === null) return null;
  return [element.selectionStart, element.selectionEnd, element.selectionDirection ?? undefined];
}

/** Finds where it was taken out of the page, and what is there now. */
function lookAfter(one: Followed, records: readonly MutationRecord[]): void {
  const { element } = one;
  if (!element || (element.isConnected && document.activeElement !== document.body)) return;
  let gone: Node = element;
  let cut: { readonly taken: Node; readonly record: MutationRecord } | null = null;
  for (const record of records) {
    const taken = [...record.removedNodes].find(node => node.contains(gone));
    if (!taken) continue;
    cut = { taken, record };
    gone = record.target;
  }
  if (!cut) return;
  if (one === kept) isLost = true;
  if (!element.isConnected) {
    one.element = heirOf(element, cut.taken, cut.record.target as Element, stillBefore(cut.record, records));
  }
}

/** The nearest that stood before it and hasn't gone, too. */
function stillBefore({ previousSibling }: MutationRecord, records: readonly MutationRecord[]): Node | null {
  let before = previousSibling;
  while (before && !before.isConnected) {
    const gone: Node = before;
    before = records.find(({ removedNodes }) => [...removedNodes].includes(gone))?.previousSibling ?? null;
  }
  return before;
}

function heirOf(element: Element, taken: Node, parent: Element, before: Node | null): HTMLElement | null {
  const isWholeGroup = taken.contains(element.closest(GROUP));
  return (
    nextRow(taken, parent, before) ??
    parent.closest<HTMLElement>(PLACE) ??
    (isWholeGroup ? null : nextTo(element, parent, before)) ??
    parent.closest<HTMLElement>(HOLDER) ??
    document.querySelector<HTMLElement>(".search-field")
  );
}

/**
 * The row after it, or the last one, but none of its controls: whoever presses Enter again for want of an answer would
 * remove that one, too.
 */
function nextRow(row: Node, list: Element, before: Node | null): HTMLElement | null {
  if (!(row instanceof HTMLLIElement)) return null;
  const next = before instanceof Element ? (before.nextElementSibling ?? before) : list.firstElementChild;
  if (!(next instanceof HTMLLIElement)) return null;
  next.tabIndex = -1;
  return next;
}

/** The first stop after that place in the smallest box around it that has any, or else the last one before it. */
function nextTo(element: Element, parent: Element | null, before: Node | null): HTMLElement | null {
  const isLater = (stop: Node) =>
    ((before ?? parent)?.compareDocumentPosition(stop) ?? 0) & Node.DOCUMENT_POSITION_FOLLOWING &&
    !before?.contains(stop);
  for (let box = parent; box; box = box.matches(GROUP) ? null : box.parentElement) {
    const stops = stopsIn(box).filter(stop => stop !== element);
    const next = stops.find(isLater) ?? stops.at(-1);
    if (next) return next;
  }
  return null;
}
