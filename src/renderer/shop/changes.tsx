import { useState } from "react";
import { deepEqual } from "../../core/values/equal";

interface ChangesProps {
  /** All that can be said of it now. Null while that isn't known yet. */
  readonly facts: readonly string[] | null;
}

/** Only heard: what has become true while the person is at it. What came with its record isn't news. */
export function Changes({ facts }: ChangesProps) {
  const [last, keep] = useState({ facts, news: "" });
  if (facts !== null && !deepEqual(facts, last.facts)) {
    const news = last.facts ? facts.filter(fact => !last.facts?.includes(fact)) : [];
    keep({ facts, news: news.join("\n") });
  }
  return (
    <p hidden data-news>
      {last.news}
    </p>
  );
}
