import { useLayoutEffect, useRef } from "react";
import { Icon } from "../controls/icons";
import { leaveField } from "../controls/overlay";

/** Lies over the sheet that has held the key back. */
export function KeyRefusal({ text }: { readonly text: string }) {
  const box = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => {
    box.current?.showPopover();
    queueMicrotask(leaveField); // A sheet that has just come back leads to its field first.
  }, []);
  return (
    <p ref={box} popover="manual" className="toast warning key-refusal" data-news="problem">
      <Icon name="exclamationmark.triangle.fill" size={14} /> {text}
    </p>
  );
}
