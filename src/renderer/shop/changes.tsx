import { useState } from "react";
import { deepEqual } from "../../core/values/equal";

interface ChangesProps {
  /** All that can be said of it now. Null while that isn't known yet. */
  readonly facts: readonly string[] | null;
  /** The person has asked for a check or a change, which is under way. */
  readonly isAsked?: boolean | undefined;
}

/**
 * Only heard: what has become true while the person is at it, or how things stand after all if they have asked. What came with
 * its record isn't news.
 */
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
