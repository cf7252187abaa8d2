import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import type { QuoteLineState } from "../../core/quote/quoteView";
import { isAimedAt } from "../controls/presses";

const CONTROLS = "input, button";

/**
 * The one line that Tab stops in, however many there are: the one that had the focus last, or was added to last. When
 * it goes, the one that takes its place. The list scrolls after it only for keys: a press would miss what it was aimed at.
 */
export function useCurrentLine(lines: readonly QuoteLineState[]) {
  const list = useRef<HTMLUListElement>(null);
  const [chosenID, setCurrentID] = useState<string | null>(null);
  const drawn = useRef({ lines, place: 0 });
  const found = lines.findIndex(line => line.id === chosenID);
  const place = found >= 0 ? found : Math.max(0, Math.min(drawn.current.place, lines.length - 1));

  useLayoutEffect(() => {
    const before = drawn.current;
    drawn.current = { lines, place };
    const hasFocus = list.current?.contains(document.activeElement);
    const isFollowed = hasFocus && document.activeElement?.matches(":focus-visible");
    const show = (shown: number) => list.current?.children[shown]?.scrollIntoView({ block: "nearest" });
    const added = addedTo(before.lines, lines);
    if (added && !hasFocus) setCurrentID(added.id);
    // A line that waited for its price comes when the hand may be at another.
    if (isAimedAt(list.current?.closest(".scroller"))) return;
    if (added) show(lines.indexOf(added));
    else if (isFollowed && place !== before.place && lines !== before.lines) show(place);
  }, [lines, place]);

  return { list, currentID: lines[place]?.id, setCurrentID };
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
