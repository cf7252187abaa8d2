import { type KeyboardEvent, type RefObject, useLayoutEffect, useRef } from "react";
import type { QuoteLineState } from "../../core/quote/quoteView";
import { isAimedAt } from "../controls/presses";

const CONTROLS = "input, button";

/**
 * Scrolls to a line that was added, moved or given another quantity. Doesn't scroll while the user is about to click in
 * the list.
 */
export function useChangedLine(lines: readonly QuoteLineState[]): RefObject<HTMLUListElement | null> {
  const list = useRef<HTMLUListElement>(null);
  const drawn = useRef(lines);

  useLayoutEffect(() => {
    const before = drawn.current;
    drawn.current = lines;
    // A line may appear late, after waiting for its price, when the user is about to click another one.
    if (before === lines || isAimedAt(list.current?.closest(".scroller"))) return;
    const rows = [...(list.current?.children ?? [])];
    const focused = rows.findIndex(row => row.querySelector(":focus-visible"));
    const isMoved = lines[focused]?.id !== before[focused]?.id;
    const added = addedTo(before, lines);
    rows[added ? lines.indexOf(added) : isMoved ? focused : -1]?.scrollIntoView({ block: "nearest" });
  }, [lines]);

  return list;
}

/**
 * The line that was added or whose quantity changed. Null if there are several, or if the user may have typed the
 * quantity.
 */
function addedTo(before: readonly QuoteLineState[], lines: readonly QuoteLineState[]): QuoteLineState | null {
  const quantities = new Map(before.map(({ id, quantity }) => [id, quantity]));
  const [changed, another] = lines.filter(({ id, quantity }) => quantities.get(id) !== quantity);
  if (!changed || another) return null;
  const mayBeTyped = document.activeElement?.closest(".quote-pane");
  return quantities.has(changed.id) && mayBeTyped ? null : changed;
}

/** Position of the control that last had the focus, counted within its line. */
let column = 0;

/** Moves the focus to the same field or button in the line above or below, when Up or Down is pressed. */
export function moveBetweenLines(event: KeyboardEvent): void {
  const { key, target } = event;
  const line = (target as Element).closest("li");
  if (target !== line) column = [...(line?.querySelectorAll(CONTROLS) ?? [])].indexOf(target as Element);
  // Holding Enter on Remove must not remove the following lines, too.
  if (key === "Enter" && event.repeat) event.preventDefault();
  if (!/^Arrow(Up|Down)$/.test(key) || event.ctrlKey || event.altKey || event.shiftKey) return;
  event.preventDefault();
  const below = target === line ? line : line?.nextElementSibling;
  const next = key === "ArrowUp" ? line?.previousElementSibling : below;
  const controls = next?.querySelectorAll<HTMLElement>(CONTROLS);
  (controls?.[column] ?? controls?.[0])?.focus({ preventScroll: true });
  next?.scrollIntoView({ block: "nearest" });
}
