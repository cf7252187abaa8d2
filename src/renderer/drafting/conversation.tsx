import type { DescribeTurn } from "../../core/drafting/describeView";

/** What was said stands at the right, and what came of it under it. */
export function Conversation({ history }: { readonly history: readonly DescribeTurn[] }) {
  if (history.length === 0) return null;
  return (
    <ol className="describe-turns selectable" aria-label="What was said">
      {history.map(({ said, reply }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same may be said twice
        <li key={place} className="describe-turn">
          <p className="describe-said" title={said}>
            {said}
          </p>
          {reply && <p className="caption">{reply}</p>}
        </li>
      ))}
    </ol>
  );
}
