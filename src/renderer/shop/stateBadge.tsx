import { type Tone, tint } from "./tone";

interface StateBadgeProps {
  readonly tone: Tone;
  readonly title: string;
}

/** Coloured label for the state of a sale, such as "On hold". */
export function StateBadge({ tone, title }: StateBadgeProps) {
  return (
    <b className="caption status toned" {...tint(tone)}>
      {title}
    </b>
  );
}
