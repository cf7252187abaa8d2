import { type MouseEvent, type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import { refuseClick } from "./presses";

/** The list that a window's search field leads through. */
export const LIST_ID = "found";

/** The element of a list's option. The search field names the selected one, so that it is read while typing. */
export function optionID(id: string): string {
  return `option-${id}`;
}

/** The hover text has what may be cut. Whoever listens has heard all of it, and it isn't read to them again. */
export function inFull(title: string) {
  return { title, "aria-description": "" };
}

interface ListOption {
  readonly id: string;
  readonly selected: boolean;
}

/**
 * Brings the selected option into sight when it is another one, and with each new value of `searchTurn`. A list that
 * changes by itself keeps it in sight, but doesn't take along whoever has scrolled away from it to read.
 */
export function useScrollToSelected(
  options: readonly ListOption[],
  searchTurn: string | number,
): RefObject<HTMLDivElement | null> {
  const list = useRef<HTMLDivElement>(null);
  const isInSight = useRef(true);
  const place = options.findIndex(option => option.selected);
  const id = options[place]?.id;
  const selected = () => list.current?.querySelector("[aria-selected=true]");
  // biome-ignore lint/correctness/useExhaustiveDependencies: these say when somebody has chosen or searched
  useLayoutEffect(() => {
    isInSight.current = true;
  }, [id, searchTurn]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the option and its place are what the list has drawn
  useLayoutEffect(() => {
    if (isInSight.current) selected()?.scrollIntoView({ block: "nearest" });
  }, [place, id, searchTurn]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the option is the one that the list has drawn
  useEffect(() => {
    const option = selected();
    if (!option) return;
    const observer = new IntersectionObserver(changes => {
      isInSight.current = changes.at(-1)?.isIntersecting ?? true;
    });
    observer.observe(option);
    return () => observer.disconnect();
  }, [id]);
  return list;
}

/** The arrow keys belong to the list. Page Up and Page Down are for reading what is selected in it. */
export function scrollByPageKey(event: KeyboardEvent, pane: Element | null): void {
  if (!/^Page(Up|Down)$/.test(event.key) || event.ctrlKey || event.altKey || event.metaKey) return;
  event.preventDefault();
  pane?.scrollBy(0, (event.key === "PageUp" ? -0.9 : 0.9) * pane.clientHeight);
}

const STEPS: { readonly [Key in string]?: -1 | 1 } = { ArrowUp: -1, ArrowDown: 1 };

/** Up and Down lead from one control to the next. */
export function moveUpAndDown(
  event: Pick<KeyboardEvent, "key" | "target" | "preventDefault">,
  controls: Iterable<HTMLElement>,
): void {
  const step = STEPS[event.key];
  if (!step) return;
  event.preventDefault(); // What gets the focus comes into sight by itself.
  const stops = [...controls];
  stops[stops.indexOf(event.target as HTMLElement) + step]?.focus();
}

/** The first click has moved or removed the row, so that the second one would hit another. */
export function ignoreSecondClick(click: MouseEvent): void {
  if (click.detail > 1) refuseClick(click);
}
