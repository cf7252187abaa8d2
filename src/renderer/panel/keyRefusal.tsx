import { useLayoutEffect, useRef } from "react";
import { Icon } from "../controls/icons";
import { leaveField } from "../controls/overlay";

/** Lies over the sheet that has held the key back. */
export function KeyRefusal({ text }: { readonly text: string }) {
  const box = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => {
    leaveField();
    box.current?.showPopover();
  }, []);
  return (
    <p ref={box} popover="manual" className="toast warning key-refusal" data-news="problem">
      <Icon name="exclamationmark.triangle.fill" size={14} /> {text}
    </p>
  );
}
