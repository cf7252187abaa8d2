import { type Tone, tint } from "./tone";

interface StateBadgeProps {
  readonly tone: Tone;
  readonly title: string;
}

/** Where a sale stands. */
export function StateBadge({ tone, title }: StateBadgeProps) {
  return (
    <b className="caption status toned" {...tint(tone)}>
      {title}
    </b>
  );
}
