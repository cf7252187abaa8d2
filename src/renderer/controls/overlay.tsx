import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { classes } from "./controls";

interface OverlayProps {
  /** Its name for assistive technology. */
  readonly label: string;
  readonly class?: string;
  /** What has the focus at first. Without it no control has. */
  readonly firstFocus?: RefObject<HTMLElement | null>;
  /** The dimmed area around it was pressed. */
  readonly onOutside?: () => void;
  readonly children: ReactNode;
}

/**
 * Dims the window, and keeps pointer and focus from all that is under it. It never closes by itself: it is open for as
 * long as it is drawn, and then gives the focus back. A sheet that handles its own keys says so by `useModal`.
 */
export function Overlay({ label, class: extra, firstFocus, onOutside, children }: OverlayProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  const [opener] = useState(document.activeElement);

  useLayoutEffect(() => {
    dialog.current?.showModal();
    (firstFocus ?? dialog).current?.focus();
    return () => queueMicrotask(() => giveFocusBack(opener)); // once it has gone
  }, [firstFocus, opener]);

  return (
    <dialog
      ref={dialog}
      className={classes("scrim", extra)}
      aria-label={label}
      closedby="none"
      tabIndex={-1}
      onMouseDown={event => {
        if (event.target !== event.currentTarget) return;
        event.preventDefault(); // The focus stays where it is.
        onOutside?.();
      }}
    >
      {children}
    </dialog>
  );
}

/** Unless something else has taken it meanwhile. */
function giveFocusBack(opener: Element | null): void {
  if (document.activeElement !== document.body || document.querySelector("dialog[open]")) return;
  const isThere = opener instanceof HTMLElement && opener.matches("body :not(:disabled)") && opener.isConnected;
  (isThere ? opener : document.querySelector<HTMLElement>(".search-field"))?.focus();
}
