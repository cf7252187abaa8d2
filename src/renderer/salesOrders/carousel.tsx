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
  /** What stands there when there is no card. */
  readonly children: ReactNode;
}

/** What has to be looked at, one card at a time. */
export function Carousel({ review, children }: CarouselProps) {
  /** What was typed in it is in sight again for whoever comes back. */
  const [openID, open] = useUnsent<string | null>(openCheckPlace(review.estimateID), null);
  const track = useRef<HTMLDivElement>(null);
  const { cards, place, go, ears } = useCards(review, openID, track);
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
    // When others have come or gone beside it, nobody is to see it move.
    box.scrollTo({ left, behavior: id === lastID.current ? "instant" : "auto" });
    lastID.current = id;
    if (box.querySelector("[inert] :focus")) box.querySelector<HTMLElement>(CARD_FACE)?.focus();
  }, [place, shown]);

  /** To the next that waits for somebody, or else to what they do with the quote after all of them. */
  function goOn() {
    const open = (from: number, to: number) => cards.findIndex((card, at) => at >= from && at < to && !card.isSettled);
    const next = [open(place + 1, cards.length), open(0, place)].find(at => at >= 0);
    if (next !== undefined) go(next);
    else track.current?.closest(".review")?.querySelector<HTMLElement>(WHAT_IS_LEFT)?.focus();
  }

  /** Where a person has pushed the cards counts. On the way to one they may be stopped by what takes the focus there. */
  function settle({ currentTarget: box }: UIEvent<HTMLElement>) {
    const step = stepOf(box);
    if (isLed.current) box.scrollTo({ left: place * step, behavior: "instant" });
    else go(Math.round(box.scrollLeft / step));
  }

  function noteArrival({ currentTarget: box }: UIEvent<HTMLElement>) {
    if (Math.abs(box.scrollLeft - place * stepOf(box)) <= 1) isLed.current = false;
  }

  /** In a field they move the caret, and among choices they choose. */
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
        tabIndex={-1} // All that can be done in it has a stop of its own.
        {...ears}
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
            onSettled={goOn}
          />
        ))}
      </div>
    </section>
  );
}

/** From one card to the next. */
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
            tabIndex={-1} // The arrow keys lead there.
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
