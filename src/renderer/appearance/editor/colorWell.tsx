import type { CSSProperties } from "react";
import { classes } from "../../controls/controls";
import { useEditable } from "../../controls/useEditable";

interface ColorWellProps {
  readonly label: string;
  readonly description: string;
  /** As "#rrggbb". */
  readonly value: string;
  /** The colour as it is seen, if it lets something through. */
  readonly shown?: string;
  readonly large?: boolean;
  /** Gets each colour that is tried while the picker is open. */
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
