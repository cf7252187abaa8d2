import { type KeyboardEvent, type RefObject, useLayoutEffect, useRef } from "react";
import type { QuoteLineState } from "../../core/quote/quoteView";
import { isAimedAt } from "../controls/presses";

const CONTROLS = "input, button";

/**
 * The list scrolls after a line that was added to, or that was moved together with the keyboard. A press would miss what it was
 * aimed at.
 */
export function useChangedLine(lines: readonly QuoteLineState[]): RefObject<HTMLUListElement | null> {
  const list = useRef<HTMLUListElement>(null);
  const drawn = useRef(lines);

  useLayoutEffect(() => {
    const before = drawn.current;
    drawn.current = lines;
    // A line that waited for its price comes when the hand may be at another.
    if (before === lines || isAimedAt(list.current?.closest(".scroller"))) return;
    const rows = [...(list.current?.children ?? [])];
    const focused = rows.findIndex(row => row.querySelector(":focus-visible"));
    const isMoved = lines[focused]?.id !== before[focused]?.id;
    const added = addedTo(before, lines);
    rows[added ? lines.indexOf(added) : isMoved ? focused : -1]?.scrollIntoView({ block: "nearest" });
  }, [lines]);

  return list;
}

/** The one line that is new, or has a quantity that wasn't typed here: whoever typed one may be far from it by now. */
function addedTo(before: readonly QuoteLineState[], lines: readonly QuoteLineState[]): QuoteLineState | null {
  const quantities = new Map(before.map(({ id, quantity }) => [id, quantity]));
  const [changed, another] = lines.filter(({ id, quantity }) => quantities.get(id) !== quantity);
  if (!changed || another) return null;
  const mayBeTyped = document.activeElement?.closest(".quote-pane");
  return quantities.has(changed.id) && mayBeTyped ? null : changed;
}

/** The control's place in the line that somebody was last at. */
let column = 0;

/**
 * Up and Down lead to the same control of the line above or below, or to its first where it has no such. A line that has the
 * focus itself has taken the place of one that was removed, and Down leads into it.
 */
export function moveBetweenLines(event: KeyboardEvent): void {
  const { key, target } = event;
  const line = (target as Element).closest("li");
  if (target !== line) column = [...(line?.querySelectorAll(CONTROLS) ?? [])].indexOf(target as Element);
  // A held key would go on to remove the line that comes next.
  if (key === "Enter" && event.repeat) event.preventDefault();
  if (!/^Arrow(Up|Down)$/.test(key) || event.ctrlKey || event.altKey || event.shiftKey) return;
  event.preventDefault();
  const below = target === line ? line : line?.nextElementSibling;
  const next = key === "ArrowUp" ? line?.previousElementSibling : below;
  const controls = next?.querySelectorAll<HTMLElement>(CONTROLS);
  (controls?.[column] ?? controls?.[0])?.focus({ preventScroll: true });
  next?.scrollIntoView({ block: "nearest" });
}
