import { type RefObject, type SyntheticEvent, useRef, useState } from "react";
import type { IssueCard, ReviewState } from "../../core/salesOrders/salesOrdersView";
import { isDemand } from "../controls/news";

interface Cards {
  /** Results of the quote's checks when `cards` was last updated. */
  readonly review: ReviewState;
  readonly cards: readonly IssueCard[];
  /** ID of the visible card. Undefined if there are no cards. */
  readonly id: string | undefined;
}

/**
 * Cards for a quote's errors and warnings. When the visible card's problem is solved, shows the next card, unless the
 * user is still working here.
 */
export function useCards(review: ReviewState, firstID: string | null, track: RefObject<HTMLElement | null>) {
  const hasGoneOn = useRef(false);
  const [drawn, draw] = useState<Cards>(() => {
    const { issues } = review;
    return { review, cards: issues, id: (issues.find(({ id }) => id === firstID) ?? issues[0])?.id };
  });
  const { cards, id } = drawn;
  if (drawn.review !== review) {
    // Tested before the cards change, because the focus may be lost afterwards.
    const isAtWork = hasGoneOn.current && !!track.current?.contains(document.activeElement);
    draw(withReview(drawn, review, isAtWork));
  }

  const goOn = () => {
    hasGoneOn.current = true;
  };
  const ask = ({ nativeEvent, target }: SyntheticEvent) => {
    if (isDemand(nativeEvent, target as Element)) hasGoneOn.current = false;
  };
  return {
    cards,
    place: cards.findIndex(card => card.id === id),
    go(to: number) {
      draw({ ...drawn, id: cards[Math.max(0, Math.min(to, cards.length - 1))]?.id });
    },
    /** Event handlers for the element around the cards. */
    handlers: {
      onFocus: goOn,
      onInput: goOn,
      onKeyDown: ask,
      onClick: ask,
    },
  };
}

function withReview({ review: before, cards, id }: Cards, review: ReviewState, isAtWork: boolean): Cards {
  const { issues, passed, notes, busy } = review;
  const placeOf = (card: IssueCard) => issues.findIndex(issue => issue.id === card.id);
  const [own, ...others] = cards.slice(cards.findIndex(card => card.id === id));
  if (!own || placeOf(own) >= 0) return { review, cards: issues, id: own?.id ?? issues[0]?.id };
  const next = others.map(placeOf).find(place => place >= 0);
  const isSaving = busy !== null && !before.issues.includes(own);
  if (!isAtWork && !isSaving) return { review, cards: issues, id: issues.at(next ?? -1)?.id };
  const { summary = "" } = [...passed, ...notes].find(check => check.id === id) ?? {};
  const card = { ...own, kind: "Passed", summary, detail: [], isSettled: true, acknowledged: null };
  return { review, cards: issues.toSpliced(next ?? issues.length, 0, card), id };
}
