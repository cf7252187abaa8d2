import type { CSSProperties, KeyboardEvent, ReactNode } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import { Icon } from "./icons";

export function classes(...names: readonly (string | false | undefined)[]): string {
  return names.filter(Boolean).join(" ");
}

interface ButtonProps {
  /** The main action of its group is "primary". Default: "secondary". */
  readonly kind?: "primary" | "secondary" | "plain";
  readonly small?: boolean;
  readonly destructive?: boolean;
  readonly disabled?: boolean;
  readonly onClick: () => void;
  /** The hover text. */
  readonly title?: string;
  /** The name for assistive technology, where the content doesn't say it. */
  readonly label?: string;
  readonly class?: string;
  readonly children: ReactNode;
}

export function Button(props: ButtonProps) {
  const { kind = "secondary", small, destructive, disabled, onClick, title, label, children } = props;
  return (
    <button
      type="button"
      className={classes("button", kind, small && "small", destructive && "destructive", props.class)}
      disabled={disabled}
      title={title}
      aria-label={label}
      onClick={onClick}
    >
      {children}
    </button>
  );
}

interface IconButtonProps {
  readonly symbol: SymbolName;
  readonly size?: number;
  readonly title: string;
  readonly label?: string;
  readonly disabled?: boolean;
  readonly onClick: () => void;
  readonly class?: string;
}

export function IconButton({ symbol, size = 16, label, class: extra, ...button }: IconButtonProps) {
  return (
    <Button {...button} kind="plain" label={label ?? button.title} class={classes("icon-button", extra)}>
      <Icon name={symbol} size={size} />
    </Button>
  );
}

interface CheckboxProps {
  readonly checked: boolean;
  readonly label: string;
  readonly disabled?: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly class?: string;
}

export function Checkbox({ checked, label, disabled, onChange, class: extra }: CheckboxProps) {
  return (
    <label className={classes("checkbox", extra)}>
      <input
        type="checkbox"
        checked={checked}
        disabled={disabled}
        onChange={event => onChange(event.currentTarget.checked)}
      />
      <Icon name="checkmark" size={12} />
      {label}
    </label>
  );
}

interface Option<Value extends string> {
  readonly value: Value;
  readonly title: string;
}

interface SegmentedProps<Value extends string> {
  readonly value: Value;
  readonly options: readonly Option<Value>[];
  readonly onChange: (value: Value) => void;
  readonly disabled?: boolean;
  readonly label: string;
  readonly width?: number;
}

export function Segmented<Value extends string>(props: SegmentedProps<Value>) {
  const { value, options, onChange, disabled, label, width } = props;
  return (
    <div className="segmented" role="radiogroup" aria-label={label} style={{ width }} onKeyDown={chooseNeighbour}>
      {options.map(option => (
        // biome-ignore lint/a11y/useSemanticElements: radio inputs would be one Tab stop together, which `trapTab` can't tell
        <button
          key={option.value}
          type="button"
          role="radio"
          aria-checked={option.value === value}
          disabled={disabled}
          onClick={() => onChange(option.value)}
        >
          {option.title}
        </button>
      ))}
    </div>
  );
}

function chooseNeighbour({ key, target }: KeyboardEvent) {
  if (!(target instanceof HTMLElement)) return;
  const next =
    key === "ArrowRight" ? target.nextElementSibling : key === "ArrowLeft" ? target.previousElementSibling : null;
  if (!(next instanceof HTMLElement)) return;
  next.focus();
  next.click();
}

interface DropdownProps<Value extends string> {
  readonly title: string;
  readonly showsTitle?: boolean;
  readonly value: Value;
  readonly options: readonly Option<Value>[];
  readonly disabled?: boolean;
  readonly width?: number;
  readonly class?: string;
  readonly onChange: (value: Value) => void;
}

export function Dropdown<Value extends string>(props: DropdownProps<Value>) {
  const { title, showsTitle = true, value, options, disabled, width, onChange } = props;
  const chosen = options.find(option => option.value === value);
  return (
    <label className={classes("dropdown", props.class)}>
      {showsTitle && <span>{title}</span>}
      <span className="dropdown-field" style={{ width }}>
        <select
          className="field"
          aria-label={title}
          value={value}
          disabled={disabled}
          onChange={event => onChange(event.currentTarget.value as Value)}
        >
          {!chosen && <option value={value} hidden />}
          {options.map(option => (
            <option key={option.value} value={option.value}>
              {option.title}
            </option>
          ))}
        </select>
        <Icon name="chevron.down" size={12} />
      </span>
    </label>
  );
}

interface SpinnerProps {
  readonly mini?: boolean;
  readonly title?: string;
}

/** Appears a moment after it is drawn, so that quick answers don't flash. */
export function Spinner({ mini, title = "Loading" }: SpinnerProps) {
  return <span className={classes("spinner", mini && "mini")} role="progressbar" aria-label={title} />;
}

interface CardProps {
  /** A colour for the fill and the outline. */
  readonly tint?: string;
  readonly radius?: 10 | 12;
  readonly class?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

export function Card({ tint, radius = 12, class: extra, style, children }: CardProps) {
  return (
    <div
      className={classes("card", radius === 10 && "tight", tint && "tinted", extra)}
      style={{ ...style, ...(tint && { "--tint": tint }) }}
    >
      {children}
    </div>
  );
}
