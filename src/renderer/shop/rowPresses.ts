import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { isAimedAt } from "../controls/presses";
import { send } from "../panel/send";

/** Nobody sees something new and presses it any faster. */
const REACTION = 500;
/** A hand that hasn't moved for so long was only left there. In milliseconds. */
const REST = 5_000;
const LONG_AGO = Number.NEGATIVE_INFINITY;
/** What changes something. A row that is a button itself only opens its record. */
const WRITING_ROW = "li[data-row]:has(button)";

interface Row {
  /** Where it is. */
  readonly place: number;
  /** What can be pressed in it. */
  readonly buttons: string;
  /** When it came to be so. */
  readonly since: number;
}

/**
 * For rows that others change, too: a press does what stood there when somebody aimed. The list is still while the hand is at
 * a row that writes, until it rests. What has moved for another reason takes no press before it can have been seen, and none of
 * a hand that has rested since.
 */
export function useRowPresses(list: RefObject<HTMLElement | null>) {
  const drawn = useRef<ReadonlyMap<string, Row> | null>(null);
  const aimed = useRef<Element | null>(null);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** What the hand was at when it last did something. Null once the person has gone on by other means. */
  const met = useRef<string | null>(null);
  const isOther = useRef(false);

  useLayoutEffect(() => {
    const before = drawn.current;
    const rows = [...(list.current?.querySelectorAll<HTMLElement>("[data-row]") ?? [])];
    // Whoever sees the first rows come hasn't aimed at any.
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
    /** For the list. A row may also come to a hand that lies still. */
    ears: {
      onPointerMove: move,
      onPointerOver: ({ target }: PointerEvent) => follow(target),
      onPointerDown: press,
      onPointerLeave: goElsewhere,
      onKeyDown: goElsewhere,
      onWheel: () => {
        met.current = null;
      },
    },
    /** Nobody has seen yet what is pressed there. */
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
  // A row has no buttons while somebody waits for what they have pressed there.
  const isOther = before?.buttons !== buttons && before?.buttons !== "" && buttons !== "";
  const isSame = before?.place === place && !isOther;
  const since = isSame ? before.since : all ? performance.now() : LONG_AGO;
  return { place, buttons, since };
}
