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
  /** Name for screen readers. */
  readonly label: string;
  readonly class?: string;
  /** "page" if the overlay handles keys itself, "main" if the main process does. Default: "page". */
  readonly keys?: "page" | "main" | undefined;
  /** Element that gets the focus at first. Default: the overlay itself. */
  readonly firstFocus?: RefObject<HTMLElement | null>;
  /** Called when the user clicks the dimmed area around the overlay. */
  readonly onOutside?: (() => void) | undefined;
  readonly children: ReactNode;
}

/** True for sheets that reopen by themselves after the user has signed in again. */
export const CameBack = createContext(false);

/** Element that gets the focus first in each open overlay. */
const firstStops = new WeakMap<Element, RefObject<HTMLElement | null>>();

/**
 * Open overlays. `opener` gets the focus back on closing. `under` is the overlay that contains `opener`, or null for
 * the page itself.
 */
const openers = new Set<{ readonly under: Element | null; readonly opener: Followed }>();

/** Dims the window and blocks everything behind it. If several overlays are open, the last one in the page is on top. */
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
      queueMicrotask(() => returnToPlace(own)); // after the overlay has set its initial focus
    }
    const from = { under, opener };
    openers.add(from);
    return () => {
      openers.delete(from);
      queueMicrotask(() => giveFocusBack(opener, own)); // after the overlay was removed
    };
  }, [firstFocus, opener, under]);

  /**
   * Keeps the focus out of the fields of a sheet that opened by itself. Letters typed at that moment were intended for
   * something else.
   */
  function keepLetters({ target, currentTarget }: FocusEvent<HTMLElement>) {
    if (isUnasked.current && target.matches("input, textarea")) {
      (currentTarget.querySelector<HTMLElement>("article") ?? currentTarget).focus();
    }
  }

  /**
   * In a sheet that opened by itself, ignores Enter right after typed letters, so that it can't save or send anything
   * by mistake.
   */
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
        event.preventDefault(); // Keeps the focus where it is.
        if (event.detail < 2) onOutside?.(); // Ignores the second half of a double click, whose first half may have opened the overlay.
      }}
    >
      <NewsRegion />
      {children}
    </dialog>
  );
}

/**
 * Opens a dialog, and reopens the dialogs that belong above it. Otherwise the browser would display the new dialog on
 * top.
 */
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

/**
 * Returns the focus to `opener` after the overlay `gone` has closed, unless another element has it. Overlays that were
 * opened from `gone` will return the focus to `opener` too.
 */
function giveFocusBack(opener: Followed, gone: Element | null): void {
  const element = endOf(opener);
  for (const next of openers) if (gone && next.under === gone) next.opener.element = element;
  if (document.activeElement !== document.body) return;
  const top = openDialogs().at(-1);
  if (element?.isConnected && (top ?? document).contains(element)) returnTo(element);
  else (top ? firstStops.get(top)?.current : document.querySelector<HTMLElement>(".search-field"))?.focus();
}

/** Moves the focus from a text field to the top sheet itself. Shortcuts still work there, but typed letters are ignored. */
export function leaveField(): void {
  const top = openDialogs().at(-1);
  (top?.querySelector<HTMLElement>("article") ?? top)?.focus();
}

function openDialogs(): readonly HTMLDialogElement[] {
  return [...document.querySelectorAll<HTMLDialogElement>("dialog[open]")];
}
