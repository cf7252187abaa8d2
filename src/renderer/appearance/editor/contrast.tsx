import type { ColorRow } from "../../../core/appearance/appearanceView";
import { classes } from "../../controls/controls";
import { Icon } from "../../controls/icons";

/** Contrast ratio of a colour, with a warning if text is hard to read. Empty if the colour isn't measured. */
export function Contrast({ color }: { readonly color: ColorRow }) {
  const { ratio, isReadable, measures } = color;
  return (
    <span className={classes("contrast caption figure", !isReadable && "warning")} title={measures}>
      {!isReadable && <Icon name="exclamationmark.triangle.fill" size={12} label="Hard to read" />}
      {ratio}
    </span>
  );
}
