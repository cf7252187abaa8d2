import { Amount, Card, classes, Spinner } from "../controls/controls";

interface MetricProps {
  readonly label: string;
  readonly value: string;
  readonly caption: string;
  /** The caption's hover text. */
  readonly help?: string | null;
  readonly accent?: boolean;
  /** What is being read, while the figure may change in a moment. */
  readonly reading?: string | null;
}

/** One figure that is read from afar. */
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
