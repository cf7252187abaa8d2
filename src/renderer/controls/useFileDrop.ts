import { type DragEvent, useState } from "react";

/** Accepts files that are dropped anywhere on a sheet. Ignores dragged text, which the browser drops into text fields. */
export function useFileDrop(onDrop: (data: DataTransfer) => void) {
  const [isOver, setIsOver] = useState(false);
  const withFiles = (then: (event: DragEvent) => void) => (event: DragEvent) => {
    if (!event.dataTransfer.types.includes("Files")) return;
    event.preventDefault();
    then(event);
  };
  const handlers = {
    onDragOver: withFiles(() => setIsOver(true)),
    onDragLeave: withFiles(({ currentTarget, relatedTarget }) =>
      setIsOver(relatedTarget instanceof Node && currentTarget.contains(relatedTarget)),
    ),
    onDrop: withFiles(({ dataTransfer }) => {
      setIsOver(false);
      onDrop(dataTransfer);
    }),
  };
  return { isOver, handlers };
}
