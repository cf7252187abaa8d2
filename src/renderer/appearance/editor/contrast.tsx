import type { ColorRow } from "../../../core/appearance/appearanceView";
import { classes } from "../../controls/controls";
import { Icon } from "../../controls/icons";

/**
 * Shows how well a colour contrasts with its text or background, and warns if text is hard to read. Empty for colours
 * without text.
 */
export function Contrast({ color }: { readonly color: ColorRow }) {
  const { ratio, isReadable, measures } = color;
  return (
    <span className={classes("contrast caption figure", !isReadable && "warning")} title={measures}>
      {!isReadable && <Icon name="exclamationmark.triangle.fill" size={12} label="Hard to read" />}
      {ratio}
    </span>
  );
}
