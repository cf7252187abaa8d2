import {
  createContext,
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { classes } from "./controls";
import { useModal } from "./focus";
import { endOf, type Followed, follow, returnTo } from "./keptFocus";
import { returnToPlace } from "./leftPlaces";
import { NewsRegion } from "./news";
import { READING_TIME, sayTooQuick } from "./tooQuick";

interface OverlayProps {
  /** Its name for assistive technology. */
  readonly label: string;
  readonly class?: string;
  /** Whose the keys are while it is open. Default: "page", for which it counts as an open sheet. */
  readonly keys?: "page" | "main" | undefined;
  /** What has the focus at first. Without it no control has. */
  readonly firstFocus?: RefObject<HTMLElement | null>;
  /** The dimmed area around it was pressed. */
  readonly onOutside?: (() => void) | undefined;
  readonly children: ReactNode;
}

/** What opens now wasn't asked for. */
export const CameBack = createContext(false);

/** Where the keyboard goes in each open overlay, when it has been nowhere in it yet. */
const firstStops = new WeakMap<Element, RefObject<HTMLElement | null>>();

/** Of each open overlay: what had the focus before, and the overlay in which that was. */
const openers = new Set<{ readonly under: Element | null; readonly opener: Followed }>();

/**
 * Dims the window, and keeps pointer and focus from all that is under it. Of several, the later one in the page lies on
 * top, whichever opened first. It never closes by itself: it is open for as long as it is drawn, and then gives the
 * focus back.
 */
export function Overlay({ label, class: extra, keys = "page", firstFocus, onOutside, children }: OverlayProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  const [opener] = useState(() => follow(document.activeElement));
  const [under] = useState(() => document.activeElement?.closest("dialog") ?? null);
  const cameBack = useContext(CameBack);
  const isUnasked = useRef(cameBack);
  const strayed = useRef(performance.now());
  useModal(keys === "page");

  useLayoutEffect(() => {
    const own = dialog.current;
    if (own) {
      open(own, firstFocus ?? dialog);
      queueMicrotask(() => returnToPlace(own)); // after whatever leads into it
    }
    const from = { under, opener };
    openers.add(from);
    return () => {
      openers.delete(from);
      queueMicrotask(() => giveFocusBack(opener, own)); // once it has gone
    };
  }, [firstFocus, opener, under]);

  /** What somebody types at that moment is meant for something else, and mustn't change a field that they haven't seen. */
  function keepLetters({ target, currentTarget }: FocusEvent<HTMLElement>) {
    if (isUnasked.current && target.matches("input, textarea")) {
      (currentTarget.querySelector<HTMLElement>("article") ?? currentTarget).focus();
    }
  }

  /** Enter after such letters belongs to them, and mustn't save or send anything. */
  function takeKey(event: KeyboardEvent) {
    if (!isUnasked.current) return;
    const { key, timeStamp } = event;
    if (/^(Tab|Arrow)/.test(key)) isUnasked.current = false;
    else if (key === "Enter" && timeStamp - strayed.current < READING_TIME) {
      event.preventDefault();
      event.stopPropagation();
      sayTooQuick();
    } else if (key.length === 1) strayed.current = timeStamp;
  }

  return (
    <dialog
      ref={dialog}
      className={classes("scrim", extra)}
      aria-label={label}
      closedby="none"
      tabIndex={-1}
      onFocusCapture={keepLetters}
      onKeyDownCapture={takeKey}
      onMouseDownCapture={() => {
        isUnasked.current = false;
      }}
      onMouseDown={event => {
        if (event.target !== event.currentTarget) return;
        event.preventDefault(); // The focus stays where it is.
        if (event.detail < 2) onOutside?.(); // The first click of two may have opened it.
      }}
    >
      <NewsRegion />
      {children}
    </dialog>
  );
}

/** The browser lays dialogs in the order of their opening, so those that belong above this one are opened again. */
function open(dialog: HTMLDialogElement, firstStop: RefObject<HTMLElement | null>): void {
  const focused = document.activeElement;
  firstStops.set(dialog, firstStop);
  dialog.showModal();
  const all = openDialogs();
  const above = all.slice(all.indexOf(dialog) + 1);
  for (const other of above) {
    other.close();
    other.showModal();
  }
  (above.length > 0 && focused instanceof HTMLElement ? focused : firstStop.current)?.focus();
}

/** Unless something else has taken it meanwhile. What was opened from this one in its place gives it back later. */
function giveFocusBack(opener: Followed, gone: Element | null): void {
  const element = endOf(opener);
  for (const next of openers) if (gone && next.under === gone) next.opener.element = element;
  if (document.activeElement !== document.body) return;
  const top = openDialogs().at(-1);
  if (element?.isConnected && (top ?? document).contains(element)) returnTo(element);
  else (top ? firstStops.get(top)?.current : document.querySelector<HTMLElement>(".search-field"))?.focus();
}

/** The keyboard goes to the uppermost sheet itself, which takes its keys there, but no letter. */
export function leaveField(): void {
  const top = openDialogs().at(-1);
  (top?.querySelector<HTMLElement>("article") ?? top)?.focus();
}

function openDialogs(): readonly HTMLDialogElement[] {
  return [...document.querySelectorAll<HTMLDialogElement>("dialog[open]")];
}
