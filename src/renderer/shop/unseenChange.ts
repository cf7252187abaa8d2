import { type RefObject, useLayoutEffect, useRef } from "react";

/** Nobody sees something new and presses it any faster. */
const REACTION = 500;

/** Where each row is, and what it says, by its name. */
type Rows = ReadonlyMap<string, string>;

/**
 * For a list that changes by itself. Gives whether what is pressed has just come there: whoever presses it has seen what was in
 * its place before. A row that has stayed as it was takes every press.
 */
export function useUnseenChange(
  list: RefObject<HTMLElement | null>,
  changes: number,
): (pressed: EventTarget) => boolean {
  const rows = useRef<Rows>(new Map());
  const latest = useRef({ changes, time: Number.NEGATIVE_INFINITY, before: rows.current });

  useLayoutEffect(() => {
    if (latest.current.changes !== changes) {
      latest.current = { changes, time: performance.now(), before: rows.current };
    }
    rows.current = new Map(Array.from(list.current?.querySelectorAll<HTMLElement>("[data-row]") ?? [], looks));
  });

  return pressed => {
    const { time, before } = latest.current;
    if (performance.now() - time >= REACTION) return false;
    const row = pressed instanceof Element ? pressed.closest<HTMLElement>("[data-row]") : null;
    const [name = "", look] = row ? looks(row) : [];
    return look === undefined || before.get(name) !== look;
  };
}

function looks(row: HTMLElement): readonly [name: string, look: string] {
  return [row.dataset.row ?? "", `${row.offsetTop} ${row.textContent}`];
}
