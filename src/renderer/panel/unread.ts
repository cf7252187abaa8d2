import { useEffect, useLayoutEffect, useState } from "react";
import { placesOf } from "../controls/outcomeInSight";
import { send } from "./send";

/** Ms between checks of which messages are visible. */
const LOOKS_EVERY = 200;

/** Tells the app which unread messages are visible. */
export function useUnreadInSight(unread: readonly string[], overPanes: string | null): void {
  const texts = JSON.stringify(unread);
  useEffect(() => {
    if (texts === "[]" && overPanes === null) return;
    let told = "";
    const look = () => {
      const inPlace = (JSON.parse(texts) as readonly string[]).filter(text => placesOf(text).some(isInSight));
      const news = JSON.stringify(inPlace);
      if (news !== told) send("seeUnread", inPlace, overPanes);
      told = news;
    };
    look();
    const timer = setInterval(look, LOOKS_EVERY);
    return () => clearInterval(timer);
  }, [texts, overPanes]);
}

/**
 * Returns true if the page already shows the toast's message elsewhere, such as in a section of the record. `turn` is
 * different for each toast.
 */
export function useIsInPlace(message: string | null, turn: number | undefined): boolean {
  const [isInPlace, setInPlace] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same words may have come again
  useLayoutEffect(() => setInPlace(message !== null && placesOf(message).some(isInSight)), [message, turn]);
  return isInPlace;
}

/**
 * True if the element's whole text is visible. Checks each line, because the centre of a wrapped text may belong to
 * another element.
 */
function isInSight(element: Element): boolean {
  const text = document.createRange();
  text.selectNodeContents(element);
  const lines = [...text.getClientRects()].filter(({ width }) => width > 0);
  const isSeen = ({ left, top, width, height }: DOMRect) =>
    element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  return lines.length > 0 && lines.every(isSeen);
}
