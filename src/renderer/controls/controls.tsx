import { type CSSProperties, type KeyboardEvent, type ReactNode, useState } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import type { Choice } from "../../core/controls/choice";
import { Icon } from "./icons";
import { sayTooQuick } from "./tooQuick";
import { useEditable } from "./useEditable";
import { useWhose } from "./whose";

export function classes(...names: readonly (string | false | undefined)[]): string {
  return names.filter(Boolean).join(" ");
}

/** Scales a width in pixels with the text size setting. */
export function textWidth(width: number | undefined): string | undefined {
  return width === undefined ? undefined : `calc(${width}px * var(--text-scale))`;
}

export interface ButtonProps {
  /** "primary" for the main action of a group. Default: "secondary". */
  readonly kind?: "primary" | "secondary" | "plain";
  readonly small?: boolean;
  readonly destructive?: boolean;
  /** State of a button that switches something on and off. */
  readonly pressed?: boolean;
  /** State of a button that shows and hides the content after it. */
  readonly expanded?: boolean;
  readonly disabled?: boolean;
  /** Like `disabled`, but the user can still reach the button with Tab. */
  readonly locked?: boolean;
  /**
   * True shortly after a new message appears, when the user can't have read it yet. Pressing the button then only
   * displays a hint.
   */
  readonly unread?: boolean;
  /** Keeps the focus where it is when the button is clicked. */
  readonly leavesFocus?: boolean;
  /** True if a click only shows information and changes nothing. The button then works even in a locked section. */
  readonly onlyLooks?: boolean;
  readonly autoFocus?: boolean;
  /** -1 if the user reaches the button with the arrow keys instead of Tab. */
  readonly tabIndex?: number;
  readonly onClick: () => void;
  /** Tooltip. */
  readonly title?: string;
  /** Name for screen readers, if the content isn't enough. */
  readonly label?: string;
  readonly class?: string;
  readonly children: ReactNode;
}

export function Button(props: ButtonProps) {
  const { kind = "secondary", small, destructive, disabled, locked, unread, onClick, title, label, children } = props;
  const [hasFocus, setHasFocus] = useState(false);
  // Disabling the button would move the focus, and the next Enter would press another button.
  const isLocked = locked || (disabled && hasFocus);

  return (
    <button
      type="button"
      className={classes("button", kind, small && "small", destructive && "destructive", props.class)}
      disabled={disabled && !hasFocus}
      title={title}
      {...useWhose()}
      aria-label={label}
      aria-description={descriptionBeyondName(title, label ?? children)}
      aria-pressed={props.pressed}
      aria-expanded={props.expanded}
      aria-disabled={props.onlyLooks ? false : isLocked || unread || undefined}
      data-unread={(unread && !isLocked) || undefined}
      tabIndex={props.tabIndex}
      // biome-ignore lint/a11y/noAutofocus: a sheet leads the keyboard to its main action
      autoFocus={props.autoFocus}
      onMouseDown={props.leavesFocus || props.onlyLooks ? event => event.preventDefault() : undefined}
      onFocus={() => setHasFocus(true)}
      onBlur={() => setHasFocus(false)}
      onClick={isLocked ? undefined : unread ? ({ currentTarget }) => sayTooQuick(currentTarget) : onClick}
    >
      {children}
    </button>
  );
}

/** Description of a button for screen readers. Leaves out the button's name, so that it isn't read twice. */
function descriptionBeyondName(title: string | undefined, name: ReactNode): string | undefined {
  if (title === undefined || typeof name !== "string") return undefined;
  return name.startsWith(title) ? "" : title.startsWith(`${name} · `) ? title.slice(name.length + 3) : undefined;
}

interface IconButtonProps
  extends Pick<ButtonProps, "label" | "disabled" | "locked" | "onlyLooks" | "tabIndex" | "onClick" | "class"> {
  readonly symbol: SymbolName;
  readonly size?: number;
  readonly title: string;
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
  /** True if the checkbox switches something on or off immediately. */
  readonly isSwitch?: boolean;
  readonly label: ReactNode;
  /** Tooltip. */
  readonly title?: string;
  readonly disabled?: boolean;
  /** -1 if the user reaches the checkbox with the arrow keys instead of Tab. */
  readonly tabIndex?: number;
  readonly onChange: (checked: boolean) => void;
  readonly class?: string;
}

export function Checkbox(props: CheckboxProps) {
  const { checked, isSwitch, label, title, disabled, tabIndex, onChange, class: extra } = props;
  const { id, ...name } = useWhose();
  return (
    <label id={id} className={classes("checkbox", extra)} title={title}>
      <input
        {...name}
        type="checkbox"
        role={isSwitch ? "switch" : undefined}
        checked={checked}
        disabled={disabled}
        tabIndex={tabIndex}
        onChange={event => onChange(event.currentTarget.checked)}
      />
      <Icon name="checkmark" size={12} />
      {label}
    </label>
  );
}

interface SegmentedProps<Value extends string> {
  /** Null if no option is selected. */
  readonly value: Value | null;
  readonly options: readonly Choice<Value>[];
  readonly onChange: (value: Value) => void;
  readonly disabled?: boolean;
  readonly label: string;
  readonly width?: number;
}

export function Segmented<Value extends string>(props: SegmentedProps<Value>) {
  const { value, options, onChange, disabled, label, width } = props;
  const isChosen = options.some(option => option.value === value);
  return (
    <div
      {...useWhose()}
      className="segmented"
      role="radiogroup"
      aria-label={label}
      style={{ width: textWidth(width) }}
      onKeyDown={chooseNeighbour}
    >
      {options.map(option => (
        // biome-ignore lint/a11y/useSemanticElements: a radio input's look can't be changed
        <button
          key={option.value}
          type="button"
          role="radio"
          aria-checked={option.value === value}
          tabIndex={isChosen && option.value !== value ? -1 : 0}
          disabled={disabled}
          onClick={() => onChange(option.value)}
        >
          {option.title}
        </button>
      ))}
    </div>
  );
}

function chooseNeighbour(event: KeyboardEvent) {
  const { key, target } = event;
  if (!(target instanceof HTMLElement) || !/^Arrow/.test(key)) return;
  event.preventDefault(); // Keeps the page from scrolling.
  const next = /Right|Down/.test(key) ? target.nextElementSibling : target.previousElementSibling;
  if (!(next instanceof HTMLElement)) return;
  next.focus();
  next.click();
}

interface DropdownProps<Value extends string> {
  readonly title: string;
  readonly showsTitle?: boolean;
  readonly small?: boolean;
  readonly value: Value;
  readonly options: readonly Choice<Value>[];
  readonly disabled?: boolean;
  readonly width?: number;
  readonly class?: string;
  readonly onChange: (value: Value) => void;
  /** Called when the open menu closes, even if the user chose nothing. */
  readonly onClosed?: () => void;
}

export function Dropdown<Value extends string>(props: DropdownProps<Value>) {
  const { title, showsTitle = true, small, options, disabled, width, onChange, onClosed } = props;
  const [timesLeft, setTimesLeft] = useState(0);
  const [value, choose] = useEditable(props.value, text => onChange(text as Value), timesLeft);
  const chosen = options.find(option => option.value === value);
  return (
    <label className={classes("dropdown", small && "small", props.class)}>
      {showsTitle && <span>{title}</span>}
      <span className="dropdown-field" style={{ width: textWidth(width) }}>
        <select
          {...useWhose()}
          className="field"
          aria-label={title}
          value={value}
          disabled={disabled}
          onChange={event => choose(event.currentTarget.value)}
          // Displays the actual value again if the choice was refused.
          onBlur={() => setTimesLeft(times => times + 1)}
          onClick={event => {
            if (!event.currentTarget.matches(":open")) onClosed?.();
          }}
          onKeyUp={event => {
            if (event.key === "Escape") onClosed?.();
          }}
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

/** Appears after a short delay, so that it doesn't flash when loading is quick. */
export function Spinner({ mini, title = "Loading" }: SpinnerProps) {
  return <span className={classes("spinner", mini && "mini")} role="progressbar" aria-label={title} />;
}

interface CardProps {
  /** Color of the fill and the outline. */
  readonly tint?: string;
  readonly radius?: 10 | 12;
  /** Name of the card for screen readers. */
  readonly label?: string;
  readonly class?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

export function Card({ tint, radius = 12, label, class: extra, style, children }: CardProps) {
  return (
    <div
      {...(label && { role: "group", "aria-label": label })}
      className={classes("card", radius === 10 && "tight", tint && "tinted", extra)}
      style={{ ...style, ...(tint && { "--tint": tint }) }}
    >
      {children}
    </div>
  );
}

/** Amount with its currency in smaller, fainter text. */
export function Amount({ text }: { readonly text: string }) {
  const [currency = ""] = /^[^\d-]*(?=\d)/.exec(text) ?? [];
  return (
    <>
      {currency && <small>{currency}</small>}
      {text.slice(currency.length)}
    </>
  );
}
