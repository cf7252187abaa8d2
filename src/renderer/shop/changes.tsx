import { useState } from "react";
import { deepEqual } from "../../core/values/equal";

interface ChangesProps {
  /** Sentences about the current state of a checkout, refund or invoice. Null while unknown. */
  readonly facts: readonly string[] | null;
  /** True while a check or change that the user requested is pending. */
  readonly isAsked?: boolean | undefined;
}

/** Tells screen reader users what has changed about a checkout, refund or invoice. */
export function Changes({ facts, isAsked = false }: ChangesProps) {
  const [last, keep] = useState({ facts, isAsked, news: "", turn: 0 });
  if (isAsked !== last.isAsked || (facts !== null && !deepEqual(facts, last.facts))) {
    const fresh = last.facts === null ? [] : (facts ?? []).filter(fact => !last.facts?.includes(fact));
    const isUnanswered = last.isAsked && !isAsked && last.news === "" && fresh.length === 0;
    const news = (isUnanswered ? (facts ?? []) : fresh).join("\n");
    keep({ facts: facts ?? last.facts, isAsked, news, turn: last.turn + 1 });
  }
  return (
    <p hidden data-news data-turn={last.turn}>
      {last.news}
    </p>
  );
}
