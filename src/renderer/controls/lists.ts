import { type MouseEvent, type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import { refuseClick } from "./presses";

/** ID of the result list that belongs to a window's search field. */
export const LIST_ID = "found";

/**
 * ID of an option's element. The search field refers to the selected option, so that screen readers read it while the
 * user types.
 */
export function optionID(id: string): string {
  return `option-${id}`;
}

/**
 * Tooltip with the full text of something that may be cut off. Screen readers skip it, because they read the full text
 * anyway.
 */
export function inFull(title: string) {
  return { title, "aria-description": "" };
}

interface ListOption {
  readonly id: string;
  readonly selected: boolean;
}

/**
 * Scrolls to the selected option after the user has selected or searched. After other changes, scrolls only if the
 * option was visible, because the user may be reading another part.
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

/** Scrolls the pane when the user presses Page Up or Page Down, even if the focus is elsewhere. */
export function scrollByPageKey(event: KeyboardEvent, pane: Element | null): void {
  if (!/^Page(Up|Down)$/.test(event.key) || event.ctrlKey || event.altKey || event.metaKey) return;
  event.preventDefault();
  pane?.scrollBy(0, (event.key === "PageUp" ? -0.9 : 0.9) * pane.clientHeight);
}

const STEPS: { readonly [Key in string]?: -1 | 1 } = { ArrowUp: -1, ArrowDown: 1 };

/** Moves the focus to the previous or next control when the user presses an arrow key. */
export function moveUpAndDown(
  event: Pick<KeyboardEvent, "key" | "target" | "preventDefault">,
  controls: Iterable<HTMLElement>,
): void {
  const step = STEPS[event.key];
  if (!step) return;
  event.preventDefault(); // Keeps the page from scrolling.
  const stops = [...controls];
  stops[stops.indexOf(event.target as HTMLElement) + step]?.focus();
}

/**
 * Ignores the second click of a double click. The first click may have moved or removed the row, so the second would
 * hit another row.
 */
export function ignoreSecondClick(click: MouseEvent): void {
  if (click.detail > 1) refuseClick(click);
}
