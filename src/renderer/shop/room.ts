import { useState } from "react";

/**
 * Whether a document's section has room to spare (`.roomy`): from the press on that makes it grow, so that nothing below it
 * moves once the answer is there.
 */
export function useRoom(documentID: string, isGrowing: boolean, isOver = false): boolean {
  const [keptID, keep] = useState<string | null>(null);
  const nextID = isGrowing ? documentID : isOver ? null : keptID;
  if (nextID !== keptID) keep(nextID);
  return nextID === documentID;
}
