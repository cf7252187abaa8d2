import { Amount, Card, classes, Spinner } from "../controls/controls";

interface MetricProps {
  readonly label: string;
  readonly value: string;
  readonly caption: string;
  /** Tooltip of the caption. */
  readonly help?: string | null;
  readonly accent?: boolean;
  /** Tooltip of the spinner that is shown while the figure is being updated. Null at other times. */
  readonly reading?: string | null;
}

/** Figure in large type, such as an item's price or stock. */
export function Metric({ label, value, caption, help, accent, reading }: MetricProps) {
  return (
    <Card class="metric" label={label} {...(accent && { tint: "var(--accent)" })}>
      <p className="caption" title={label} aria-hidden>
        {label}
      </p>
      <strong className={classes("selectable", accent && "accent")}>
        <Amount text={value} />
      </strong>
      <p className="caption" title={help ?? caption}>
        {caption}
      </p>
      {reading && <Spinner mini title={reading} />}
    </Card>
  );
}
