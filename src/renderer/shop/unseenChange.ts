import { type RefObject, useLayoutEffect, useRef } from "react";

/** Nobody sees something new and presses it any faster. */
const REACTION = 500;
const LONG_AGO = Number.NEGATIVE_INFINITY;

interface Row {
  /** Where it is, and what it says. One that is a button itself opens the same record whatever it says. */
  readonly look: string;
  /** When the list's last change of that came. */
  readonly since: number;
}

/**
 * For a list that changes by itself. Gives whether what is pressed has just come there: whoever presses it has seen what was in
 * its place before. A row that has stayed as it was takes every press.
 */
export function useUnseenChange(
  list: RefObject<HTMLElement | null>,
  changes: number,
): (pressed: EventTarget) => boolean {
  const latest = useRef({ changes, time: LONG_AGO, rows: new Map<string, Row>() });

  useLayoutEffect(() => {
    const { current: before } = latest;
    const isChanged = before.changes !== changes;
    const time = isChanged ? performance.now() : before.time;
    const rows = new Map<string, Row>();
    for (const { dataset, offsetTop, tagName, textContent } of list.current?.querySelectorAll<HTMLElement>(
      "[data-row]",
    ) ?? []) {
      const { row: name = "" } = dataset;
      const look = `${offsetTop} ${tagName === "BUTTON" ? "" : textContent}`;
      const row = before.rows.get(name);
      rows.set(name, { look, since: isChanged && row?.look !== look ? time : (row?.since ?? LONG_AGO) });
    }
    latest.current = { changes, time, rows };
  });

  return pressed => {
    const { time, rows } = latest.current;
    const row = pressed instanceof Element ? pressed.closest<HTMLElement>("[data-row]") : null;
    const since = rows.get(row?.dataset.row ?? "")?.since ?? time;
    return performance.now() - since < REACTION;
  };
}
