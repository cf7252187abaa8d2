/** Groups of controls. If the focused control is removed, the focus usually moves to another control of its group. */
const GROUP = "section, fieldset, form, [role=group], article, dialog";
/**
 * Containers that take the focus when one of their buttons is removed, so that the next Enter can't press a button that
 * the user hasn't read.
 */
const PLACE = "[data-place]";
/** Elements that can have the focus but aren't controls. */
const HOLDER = "[tabindex]:not(button, a, input, select, textarea)";
const STOPS = "button:enabled, a[href], input:enabled, select:enabled, textarea:enabled";

/** Watched element. If it is removed from the page, `element` is set to the control that replaces it. */
export interface Followed {
  element: HTMLElement | null;
}

type Caret = readonly [start: number, end: number, direction: "forward" | "backward" | "none" | undefined];

const followed = new Set<Followed>();
const changes = new MutationObserver(take);

/** Control that the user is working with. */
let kept: Followed | null = null;
/**
 * True if the focus has to be moved to the control in `kept`, for example because the focused control was removed from
 * the page.
 */
let isLost = false;
/**
 * Element that has the focus while the control that the user was using is disabled. `caret` belongs to the disabled
 * control.
 */
let temporaryFocus: HTMLElement | null = null;
let caret: Caret | null = null;
/** True if the user last used the mouse. Moving the focus then doesn't scroll the page. */
let isByHand = false;

/** Moves the focus if the focused control is removed or disabled. Without a focus, keys would have no effect. */
export function keepFocus(): void {
  changes.observe(document, { subtree: true, childList: true, attributeFilter: ["disabled"] });
  document.addEventListener("focusin", ({ target }) => {
    if (target !== temporaryFocus) goOnAt(target as HTMLElement);
    // Without a role, screen readers would read the whole text of the box as its name.
    if (target instanceof HTMLDivElement && target.role === null) {
      target.role = "article";
      target.ariaLabel ??= target.closest("section[aria-label]")?.ariaLabel ?? "Contents";
    }
  });
  // Removing a control also fires this event. Its replacement is found before the timeout ends.
  document.addEventListener("focusout", () => setTimeout(forgetIfUnfocused));
  for (const use of ["input", "click"]) document.addEventListener(use, keepFocusIfUsed);
  for (const act of ["pointerdown", "keydown"]) {
    document.addEventListener(act, () => (isByHand = act === "pointerdown"), { capture: true, passive: true });
  }
}

/**
 * Remembers an element, so that the focus can return to it. If it is removed from the page, remembers a control near it
 * instead.
 */
export function follow(element: Element | null): Followed {
  const one = { element: element instanceof HTMLElement && element !== document.body ? element : null };
  followed.add(one);
  return one;
}

/** Stops watching an element. Returns the element, or the control that replaced it on the page. */
export function endOf(one: Followed): HTMLElement | null {
  take(changes.takeRecords());
  followed.delete(one);
  return one.element;
}

/** Moves the focus to the element, as soon as it is enabled. */
export function returnTo(element: HTMLElement): void {
  goOnAt(element);
  isLost = true;
  settle();
}

/** Controls in the box that Tab can reach. */
export function stopsIn(box: Element): readonly HTMLElement[] {
  // Excludes hidden controls, such as file inputs, which can't take the focus.
  return [...box.querySelectorAll<HTMLElement>(STOPS)].filter(stop => stop.tabIndex >= 0 && stop.checkVisibility());
}

function goOnAt(element: HTMLElement | null): void {
  if (kept) followed.delete(kept);
  kept = element && follow(element);
  isLost = false;
  temporaryFocus = null;
  caret = null;
}

function forgetIfUnfocused(): void {
  if (document.activeElement === document.body) goOnAt(null);
}

/** Keeps the focus from returning to the previous control, once the user types or clicks in the current one. */
function keepFocusIfUsed({ target }: Event): void {
  if (target === temporaryFocus && !temporaryFocus?.matches(HOLDER)) goOnAt(temporaryFocus);
}

function take(records: readonly MutationRecord[]): void {
  for (const one of followed) updateTracked(one, records);
  queueMicrotask(settle); // after any code that sets the focus on purpose
}

function settle(): void {
  const { activeElement } = document;
  const element = kept?.element;
  if (!element) return;
  const isOff = element.matches(":disabled");
  const isNowhere = activeElement === document.body && (isLost || isOff || temporaryFocus !== null);
  if (isOff && (isNowhere || activeElement === element)) waitFor(element);
  if (!isOff && (isNowhere || (temporaryFocus !== null && activeElement === temporaryFocus))) giveTo(element);
}

function waitFor(element: HTMLElement): void {
  caret ??= caretOf(element);
  temporaryFocus =
    element.parentElement?.closest<HTMLElement>(HOLDER) ?? nextTo(element, element.parentElement, element);
  temporaryFocus?.focus({ preventScroll: true });
}

function giveTo(element: HTMLElement): void {
  const at = caret;
  element.focus({ preventScroll: isByHand || temporaryFocus !== null });
  if (at && caretOf(element)) (element as HTMLInputElement).setSelectionRange(...at);
}

/** Returns the caret position or selection of a text field. Null for other elements. */
export function caretOf(element: HTMLElement): Caret | null {
  const isField = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
  if (!isField || element.selectionStart === null || element.selectionEnd === null) return null;
  return [element.selectionStart, element.selectionEnd, element.selectionDirection ?? undefined];
}

/**
 * If a remembered element was removed from the page, remembers a control near it instead. The focus can then return to
 * this control.
 */
function updateTracked(one: Followed, records: readonly MutationRecord[]): void {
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
    one.element = replacementFor(element, cut.taken, cut.record.target as Element, stillBefore(cut.record, records));
  }
}

/** Returns the nearest element before the removed one that is still on the page. */
function stillBefore({ previousSibling }: MutationRecord, records: readonly MutationRecord[]): Node | null {
  let before = previousSibling;
  while (before && !before.isConnected) {
    const gone: Node = before;
    before = records.find(({ removedNodes }) => [...removedNodes].includes(gone))?.previousSibling ?? null;
  }
  return before;
}

function replacementFor(element: Element, taken: Node, parent: Element, before: Node | null): HTMLElement | null {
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
 * Returns the row that gets the focus after a row was removed. Its button doesn't get it, because a second Enter would
 * remove this row too.
 */
function nextRow(row: Node, list: Element, before: Node | null): HTMLElement | null {
  if (!(row instanceof HTMLLIElement)) return null;
  const next = before instanceof Element ? (before.nextElementSibling ?? before) : list.firstElementChild;
  if (!(next instanceof HTMLLIElement)) return null;
  next.tabIndex = -1;
  return next;
}

/** Returns the control that follows a removed one in the nearest container, or else the last control there. */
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
