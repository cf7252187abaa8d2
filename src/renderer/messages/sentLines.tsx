import { Icon } from "../controls/icons";

/** List of sent messages, newest first. */
export function SentLines({ lines }: { readonly lines: readonly string[] }) {
  if (lines.length === 0) return null;
  return (
    <ul className="sent-lines caption selectable">
      {lines.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two that went out in one minute have the same words
        <li key={place}>
          <Icon name="paperplane" size={14} /> {line}
        </li>
      ))}
    </ul>
  );
}
