import type { CSSProperties } from "react";
import { classes } from "../../controls/controls";
import { useEditable } from "../../controls/useEditable";

interface ColorWellProps {
  readonly label: string;
  readonly description: string;
  /** Opaque colour as "#rrggbb". */
  readonly value: string;
  /** Colour to display instead of `value`. It may be translucent, which the browser's colour picker doesn't support. */
  readonly shown?: string;
  readonly large?: boolean;
  /** Called for each colour that the user tries while the picker is open. */
  readonly onPick: (color: string) => void;
}

export function ColorWell({ label, description, value, shown = value, large, onPick }: ColorWellProps) {
  const [color, pick] = useEditable(value, onPick);
  return (
    <input
      type="color"
      className={classes("color-well", large && "large")}
      aria-label={label}
      aria-description={description}
      value={color}
      style={{ "--shown": shown } as CSSProperties}
      onChange={event => pick(event.currentTarget.value)}
    />
  );
}
