import type { DescribePaneState } from "../../core/drafting/describeView";

/** The user's messages at the right, each with its reply below. */
export function Conversation({ history, turns }: Pick<DescribePaneState, "history" | "turns">) {
  if (history.length === 0) return null;
  return (
    <ol className="describe-turns selectable" aria-label="What was said">
      {history.map(({ said, reply, leftOut }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: it is the turn's number
        <li key={turns - history.length + place} className="describe-turn">
          <p className="describe-said" title={said}>
            {said}
          </p>
          {reply && (
            <p className="caption" data-news={place === history.length - 1 || undefined}>
              {reply}
            </p>
          )}
          {leftOut && <p className="caption warning">{leftOut}</p>}
        </li>
      ))}
    </ol>
  );
}
