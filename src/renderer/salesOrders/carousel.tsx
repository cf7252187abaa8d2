import { type KeyboardEvent, type ReactNode, type UIEvent, useLayoutEffect, useRef } from "react";
import { openCheckPlace } from "../../core/salesOrders/overrideReason";
import type { IssueCard as IssueState, ReviewState } from "../../core/salesOrders/salesOrdersView";
import { Button } from "../controls/controls";
import { ToldChange } from "../controls/toldChange";
import { useUnsent } from "../panel/unsent";
import { CARD_FACE, IssueCard } from "./issueCard";
import { levelTint } from "./levels";
import { useCards } from "./useCards";
import { WHAT_IS_LEFT } from "./useKeptFocus";

interface CarouselProps {
  readonly review: ReviewState;
  /** Shown if there are no cards. */
  readonly children: ReactNode;
}

/** Shows a quote's errors and warnings, one card at a time. */
export function Carousel({ review, children }: CarouselProps) {
  /** Remembers the opened card, so that text typed in it is visible when the user returns. */
  const [openID, open] = useUnsent<string | null>(openCheckPlace(review.estimateID), null);
  const track = useRef<HTMLDivElement>(null);
  const { cards, place, go, handlers } = useCards(review, openID, track);
  const isLed = useRef(false);
  const id = cards[place]?.id;
  const lastID = useRef(id);

  const shown = cards.map(({ id }) => id).join("\n");
  // biome-ignore lint/correctness/useExhaustiveDependencies: where a card lies follows from all that are shown
  useLayoutEffect(() => {
    const box = track.current;
    if (!box) return;
    const left = place * stepOf(box);
    isLed.current = Math.abs(box.scrollLeft - left) > 1;
    // Without animation if only the cards beside the visible one have changed.
    box.scrollTo({ left, behavior: id === lastID.current ? "instant" : "auto" });
    lastID.current = id;
    if (box.querySelector("[inert] :focus")) box.querySelector<HTMLElement>(CARD_FACE)?.focus();
  }, [place, shown]);

  /** Goes to the next card that needs attention, or else to the text beside the submit button. */
  function goToNext() {
    const open = (from: number, to: number) => cards.findIndex((card, at) => at >= from && at < to && !card.isSettled);
    const next = [open(place + 1, cards.length), open(0, place)].find(at => at >= 0);
    if (next !== undefined) go(next);
    else track.current?.closest(".review")?.querySelector<HTMLElement>(WHAT_IS_LEFT)?.focus();
  }

  /**
   * Selects the card to which the user has scrolled. If the app was scrolling and was interrupted, completes that
   * scrolling instead.
   */
  function settle({ currentTarget: box }: UIEvent<HTMLElement>) {
    const step = stepOf(box);
    if (isLed.current) box.scrollTo({ left: place * step, behavior: "instant" });
    else go(Math.round(box.scrollLeft / step));
  }

  function noteArrival({ currentTarget: box }: UIEvent<HTMLElement>) {
    if (Math.abs(box.scrollLeft - place * stepOf(box)) <= 1) isLed.current = false;
  }

  /** Arrow keys change the card, except in fields and radio buttons, which use them too. */
  function takeKey(event: KeyboardEvent) {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (!step || (event.target as Element).matches("input, select, textarea, [role=radio]")) return;
    event.preventDefault();
    go(place + step);
  }

  if (cards.length === 0) return children;
  return (
    <section
      className="stack carousel"
      aria-roledescription="carousel"
      aria-label="Checks to review"
      data-arrows="always"
      onKeyDown={takeKey}
    >
      {cards.length > 1 && <Bar issues={cards} place={place} onGo={go} />}
      <div
        ref={track}
        className="carousel-track"
        tabIndex={-1} // Every control inside can be focused itself.
        {...handlers}
        onScroll={noteArrival}
        onScrollEnd={settle}
      >
        {cards.map((issue, at) => (
          <IssueCard
            key={issue.id}
            review={review}
            issue={issue}
            isCurrent={at === place}
            isOpen={issue.id === openID}
            onToggle={() => open(issue.id === openID ? null : issue.id)}
            onSettled={goToNext}
          />
        ))}
      </div>
    </section>
  );
}

/** Distance between two cards, in pixels. */
function stepOf({ children: [first, second], clientWidth }: Element): number {
  const isPair = first instanceof HTMLElement && second instanceof HTMLElement;
  return (isPair && second.offsetLeft - first.offsetLeft) || clientWidth || 1;
}

interface BarProps {
  readonly issues: readonly IssueState[];
  readonly place: number;
  readonly onGo: (place: number) => void;
}

function Bar({ issues, place, onGo }: BarProps) {
  return (
    <div className="carousel-bar" data-steps>
      <span className="caption">
        {place + 1} of {issues.length}
      </span>
      <ToldChange text={`${place + 1} of ${issues.length}: ${issues[place]?.title}`} />
      <span className="carousel-dots">
        {issues.map(({ id, title, level, isSettled }, at) => (
          <button
            key={id}
            type="button"
            className="carousel-dot"
            {...levelTint(isSettled ? "pass" : level)}
            aria-label={`Card ${at + 1}: ${title}`}
            aria-current={at === place || undefined}
            tabIndex={-1} // Arrow keys change the card instead.
            onClick={() => onGo(at)}
          />
        ))}
      </span>
      <Button kind="plain" small label="Previous" locked={place === 0} onClick={() => onGo(place - 1)}>
        ‹
      </Button>
      <Button kind="plain" small label="Next" locked={place === issues.length - 1} onClick={() => onGo(place + 1)}>
        ›
      </Button>
    </div>
  );
}
