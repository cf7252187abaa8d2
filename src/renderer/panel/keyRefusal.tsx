import { useLayoutEffect, useRef } from "react";
import { Icon } from "../controls/icons";
import { rememberPlace } from "../controls/leftPlaces";
import { leaveField } from "../controls/overlay";

/** Message on top of an open sheet, saying that the user has to finish or close it first. */
export function KeyRefusal({ text }: { readonly text: string }) {
  const box = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => {
    box.current?.showPopover();
    // Runs later, because a reopened sheet first moves the focus to its field.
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
