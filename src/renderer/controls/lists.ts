import { type MouseEvent, type RefObject, useLayoutEffect, useRef } from "react";

/** The element of a list's option. The search field names the selected one, so that it is read while typing. */
export function optionID(id: string): string {
  return `option-${id}`;
}

interface ListOption {
  readonly id: string;
  readonly selected: boolean;
}

/** Keeps the selected option in sight when it is another one, or stands elsewhere among new results. */
export function useScrollToSelected(options: readonly ListOption[]): RefObject<HTMLDivElement | null> {
  const list = useRef<HTMLDivElement>(null);
  const place = options.findIndex(option => option.selected);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the option and its place are what the list has drawn
  useLayoutEffect(() => {
    list.current?.querySelector("[aria-selected=true]")?.scrollIntoView({ block: "nearest" });
  }, [place, options[place]?.id]);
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
  if (click.detail > 1) click.stopPropagation();
}
