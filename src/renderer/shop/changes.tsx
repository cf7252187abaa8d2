import { useState } from "react";
import { deepEqual } from "../../core/values/equal";

interface ChangesProps {
  /** Sentences about the current state of a checkout, refund or invoice. Null while unknown. */
  readonly facts: readonly string[] | null;
  /** True while a check or change that the user requested is pending. */
  readonly isAsked?: boolean | undefined;
  /** Number of these requests that have been answered. Needed because a fast answer may come before `isAsked` is drawn. */
  readonly answers?: number;
}

/** Tells screen reader users what has changed about a checkout, refund or invoice. */
export function Changes({ facts, isAsked = false, answers = 0 }: ChangesProps) {
  const [last, keep] = useState({ facts, isAsked, answers, news: "", turn: 0 });
  const isAnswered = answers !== last.answers;
  if (isAnswered || isAsked !== last.isAsked || (facts !== null && !deepEqual(facts, last.facts))) {
    const fresh = last.facts === null ? [] : (facts ?? []).filter(fact => !last.facts?.includes(fact));
    const isToldMeanwhile = last.isAsked && last.news !== "";
    const isRepeated = isAnswered && !isToldMeanwhile && fresh.length === 0;
    const news = (isRepeated ? (facts ?? []) : fresh).join("\n");
    keep({ facts: facts ?? last.facts, isAsked, answers, news, turn: last.turn + 1 });
  }
  return (
    <p hidden data-news data-turn={last.turn}>
      {last.news}
    </p>
  );
}
