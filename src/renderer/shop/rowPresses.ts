import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { isAimedAt } from "../controls/presses";
import { send } from "../panel/send";

/** Clicks within this many ms after a row has changed are ignored, because the user can't have seen the change. */
const REACTION = 500;
/**
 * A list isn't updated while the mouse moves over it, nor for this many ms afterwards. Otherwise, a row might move just
 * before a click.
 */
const REST = 5_000;
const LONG_AGO = Number.NEGATIVE_INFINITY;
/** Selector for rows whose buttons change data. Rows that are buttons themselves only open a record. */
const WRITING_ROW = "li[data-row]:has(button)";

interface Row {
  /** Vertical position of the row in pixels. */
  readonly place: number;
  /** Labels of all buttons in the row, one per line. */
  readonly buttons: string;
  /** Time when the row's position or buttons last changed, from `performance.now()`. */
  readonly since: number;
}

/** Prevents clicks on the wrong button when a list changes under the pointer. */
export function useRowPresses(list: RefObject<HTMLElement | null>) {
  const drawn = useRef<ReadonlyMap<string, Row> | null>(null);
  const aimed = useRef<Element | null>(null);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  /**
   * Row and button that were under the pointer when it last moved. Null after a key press, scrolling or leaving the
   * list.
   */
  const met = useRef<string | null>(null);
  const isOther = useRef(false);

  useLayoutEffect(() => {
    const before = drawn.current;
    const rows = [...(list.current?.querySelectorAll<HTMLElement>("[data-row]") ?? [])];
    // Null without rows, so that the first rows to appear can be clicked at once.
    drawn.current = rows.length === 0 ? null : new Map(rows.map(row => [nameOf(row), look(row, before)]));
  });

  function aim(row: Element | null) {
    if (row === aimed.current) return;
    aimed.current = row;
    send("aimAtRow", row !== null);
  }

  const wordsOf = (target: EventTarget) => {
    const row = (target as Element).closest<HTMLElement>("[data-row]");
    return row ? `${nameOf(row)}\n${(target as Element).closest("button")?.textContent}` : "";
  };

  function move({ target }: PointerEvent) {
    clearTimeout(rest.current);
    rest.current = setTimeout(() => {
      rest.current = undefined;
      aim(null);
    }, REST);
    met.current = wordsOf(target);
    follow(target);
  }

  function press(event: PointerEvent) {
    isOther.current = met.current !== null && met.current !== wordsOf(event.target);
    move(event);
  }

  function goElsewhere() {
    met.current = null;
    aim(null);
  }

  const leaveLast = useEffectEvent(() => aim(null));
  useEffect(() => {
    const leave = () => leaveLast();
    window.addEventListener("blur", leave);
    return () => {
      window.removeEventListener("blur", leave);
      leave();
    };
  }, []);

  function follow(target: EventTarget) {
    const row = (target as Element).closest(WRITING_ROW);
    if (rest.current !== undefined) aim(isAimedAt(row) ? row : null);
  }

  return {
    /** Event handlers for the list. `onPointerOver` also fires if a row moves under a resting pointer. */
    handlers: {
      onPointerMove: move,
      onPointerOver: ({ target }: PointerEvent) => follow(target),
      onPointerDown: press,
      onPointerLeave: goElsewhere,
      onKeyDown: goElsewhere,
      onWheel: () => {
        met.current = null;
      },
    },
    /** True if the clicked row has moved, or its buttons have changed, so recently that the user can't have seen it. */
    isUnseen(pressed: EventTarget): boolean {
      const row = (pressed as Element).closest<HTMLElement>("[data-row]");
      const { since = LONG_AGO } = (row && drawn.current?.get(nameOf(row))) ?? {};
      return isOther.current || performance.now() - since < REACTION;
    },
  };
}

function nameOf({ dataset }: HTMLElement): string {
  return dataset.row ?? "";
}

function look(row: HTMLElement, all: ReadonlyMap<string, Row> | null): Row {
  const before = all?.get(nameOf(row));
  const place = row.offsetTop;
  const buttons = [...row.querySelectorAll("button")].map(({ textContent }) => textContent).join("\n");
  // Buttons disappear while the user's own action is pending, which doesn't count as a change.
  const isOther = before?.buttons !== buttons && before?.buttons !== "" && buttons !== "";
  const isSame = before?.place === place && !isOther;
  const since = isSame ? before.since : all ? performance.now() : LONG_AGO;
  return { place, buttons, since };
}
