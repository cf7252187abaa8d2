import type { ComponentProps, ReactNode } from "react";
import type { Choice } from "../../core/controls/choice";
import { Amount, Button, classes, Dropdown, Spinner } from "../controls/controls";
import { TextField } from "../controls/fields";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { isPricing } from "./typedFigures";

interface TotalRowProps {
  readonly label: string;
  /** Tooltip of the row. */
  readonly hint?: string;
  readonly value?: string | undefined;
  /** Name of the amount, shown as its tooltip. Needed if `label` describes the row's fields and not the amount. */
  readonly valueLabel?: string;
  readonly locked?: boolean;
  /** Fields and buttons of the row. */
  readonly children?: ReactNode;
}

export function TotalRow({ label, hint, value, valueLabel, locked, children }: TotalRowProps) {
  return (
    <div className={classes("total-row", value && "figure-row")} title={hint} aria-disabled={locked || undefined}>
      <p className="caption">{label}</p>
      <div>{children}</div>
      {value && (
        <p className="figure selectable" title={valueLabel}>
          {valueLabel && <span className="spoken">{valueLabel} </span>}
          <Amount text={value} />
        </p>
      )}
    </div>
  );
}

interface OfferProps {
  /** Name and phone that were typed elsewhere. */
  readonly text: string | null;
  readonly title: string;
  readonly onTake: () => void;
}

/** Button that fills in a name and phone. Nothing if there is none to offer. */
export function Offer({ text, title, onTake }: OfferProps) {
  if (!text) return null;
  return (
    <TotalRow label="">
      <Button small class="offered" title={title} onClick={onTake}>
        Use {text}
      </Button>
    </TotalRow>
  );
}

export interface MenuProps<Value extends string> {
  readonly title: string;
  readonly value: Value;
  readonly options: readonly Choice<Value>[];
  readonly onChange: (value: Value) => void;
}

export function Menu<Value extends string>({ value, onChange, ...menu }: MenuProps<Value>) {
  const [shown, choose] = useUntilAnswered(value, onChange, isPricing);
  return <Dropdown {...menu} small showsTitle={false} value={shown} onChange={choose} />;
}

type EntryProps = ComponentProps<typeof TextField>;

/** Text field in which every typed letter takes effect at once. */
export function Entry({ value, onChange, ...field }: EntryProps) {
  const [shown, type] = useUntilAnswered(value, onChange);
  return <TextField {...field} value={shown} onChange={type} />;
}

export function Charge(field: EntryProps) {
  return <Entry {...field} isFigure />;
}

export function Problem({ text }: { readonly text: string | null }) {
  if (!text) return null;
  return (
    <p className="caption warning" data-news="problem">
      {text}
    </p>
  );
}

export function Waiting({ text }: { readonly text: string }) {
  return (
    <p className="caption quote-waiting" title={text}>
      <Spinner mini /> <span className="one-line">{text}</span>
    </p>
  );
}
