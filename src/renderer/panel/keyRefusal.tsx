import { useLayoutEffect, useRef } from "react";
import { Icon } from "../controls/icons";
import { rememberPlace } from "../controls/leftPlaces";
import { leaveField } from "../controls/overlay";

/** Lies over the sheet that has held the key back. */
export function KeyRefusal({ text }: { readonly text: string }) {
  const box = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => {
    box.current?.showPopover();
    // A sheet that has just come back leads to its field first, and will again.
    queueMicrotask(() => {
      rememberPlace();
      leaveField();
    });
    const follow = ({ key }: KeyboardEvent) => key === "Escape" && box.current?.hidePopover();
    document.addEventListener("keydown", follow, { capture: true });
    return () => document.removeEventListener("keydown", follow, { capture: true });
  }, []);
  return (
    <p ref={box} popover="manual" className="toast warning key-refusal" data-news="problem">
      <Icon name="exclamationmark.triangle.fill" size={14} /> {text}
    </p>
  );
}
