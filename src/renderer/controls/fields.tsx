import {
  type FocusEvent,
  type KeyboardEvent,
  type Ref,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { ifGone, type WindowState } from "../bridge/bridge";
import { textWidth } from "./controls";
import { keepText } from "./oldText";
import { useEditable, useEditableLine, useTypedOver } from "./useEditable";
import { useUntilAnswered } from "./useUntilAnswered";
import { useWhose } from "./whose";

interface TextFieldProps {
  readonly value: string;
  readonly onChange: (text: string) => void;
  /** Enter was pressed, or the field was left. */
  readonly onCommit?: () => void;
  /** Where leaving it means less than Enter. */
  readonly onLeave?: (event: FocusEvent) => void;
  /** Escape puts back what it had, as in each field that Enter finishes. */
  readonly givesUp?: boolean;
  readonly placeholder?: string;
  readonly label?: string;
  readonly disabled?: boolean;
  /** Like `disabled`, but it keeps the focus. */
  readonly locked?: boolean;
  /** What was typed doesn't count. Why stands beside it. */
  readonly invalid?: boolean;
  readonly secure?: boolean;
  readonly width?: number;
  readonly autoFocus?: boolean;
  /** Where the main process would cut off the end of a longer text: no further letter is taken instead. */
  readonly maxLength?: number;
  readonly inputRef?: Ref<HTMLInputElement>;
  readonly reset?: number;
  readonly class?: string;
}

export function TextField(props: TextFieldProps) {
  const { value, onChange, onCommit, placeholder, label = placeholder, secure, width, reset } = props;
  const [text, edit, arrival] = useEditableLine(value, onChange, reset);
  const field = useRef<HTMLInputElement>(null);
  useTypedOver(field, arrival);
  useImperativeHandle(props.inputRef, () => field.current as HTMLInputElement, []);
  return (
    <input
      {...useWhose()}
      ref={field}
      className={props.class ?? "field"}
      type={secure ? "password" : "text"}
      value={text}
      placeholder={placeholder}
      aria-label={label}
      aria-invalid={props.invalid || undefined}
      disabled={props.disabled}
      readOnly={props.locked}
      maxLength={props.maxLength}
      data-gives-up={props.givesUp || onCommit !== undefined || undefined}
      style={{ width: textWidth(width) }}
      // biome-ignore lint/a11y/noAutofocus: a sheet that opens leads the keyboard into its first field
      autoFocus={props.autoFocus}
      autoComplete="off"
      spellCheck={false}
      onChange={event => edit(event.currentTarget.value)}
      onBlur={props.onLeave ?? onCommit}
      onKeyDown={event => {
        // A held one may be from the button that opened the field.
        if (event.key !== "Enter" || event.altKey || event.ctrlKey || event.repeat) return;
        keepText();
        onCommit?.();
      }}
    />
  );
}

interface TextAreaProps {
  readonly value: string;
  readonly label: string;
  /** Default: the label. */
  readonly placeholder?: string;
  readonly rows: number;
  readonly onChange: (text: string) => void;
}

export function TextArea({ value, label, placeholder = label, rows, onChange }: TextAreaProps) {
  const [text, edit] = useEditable(value, onChange);
  return (
    <textarea
      {...useWhose()}
      className="field"
      rows={rows}
      value={text}
      placeholder={placeholder}
      aria-label={label}
      spellCheck={false}
      onChange={event => edit(event.currentTarget.value)}
    />
  );
}

interface CommitFieldProps {
  readonly type?: "text" | "time";
  readonly value: string;
  /** Gets what was typed, once it is finished and differs. */
  readonly onCommit: (text: string) => void;
  /** For each letter. `isNew`: it is the first since the field's value was settled. */
  readonly onText?: (text: string, isNew: boolean) => void;
  /** A key that finishes it beside Enter, and then does what else it is for. */
  readonly isFinishedBy?: (key: KeyboardEvent) => boolean;
  /** What was sent stays for as long as the state says so. */
  readonly isWorking?: (state: WindowState) => boolean;
  readonly placeholder?: string;
  readonly label?: string;
  readonly name?: string;
  readonly width?: number;
  readonly tabIndex?: number;
  readonly disabled?: boolean;
}

/**
 * A figure that is sent only when it is finished, or when its field goes away. What was typed stays until the main
 * process has answered it, and then gives way to the value that counts, also when that is the one from before.
 */
export function CommitField(props: CommitFieldProps) {
  const { onText, isFinishedBy, placeholder, label = placeholder, width, tabIndex, disabled } = props;
  const field = useRef<HTMLInputElement>(null);
  const [unsent, setUnsent] = useState<string | null>(null);
  const [value, sendValue] = useUntilAnswered(props.value, props.onCommit, props.isWorking);
  const shown = useRef(value);

  function commit() {
    if (unsent === null) return;
    if (unsent !== value) sendValue(unsent);
    setUnsent(null);
    ifGone(null);
    keepText();
  }

  const commitLast = useEffectEvent(commit);
  useLayoutEffect(() => () => commitLast(), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a value that arrives under the caret is typed over, not added to
  useLayoutEffect(() => {
    const isOther = unsent === null && value !== shown.current;
    if (isOther && field.current === document.activeElement) field.current?.select();
  }, [value]);
  useLayoutEffect(() => {
    shown.current = unsent ?? value;
  });

  function commitOnKey(event: KeyboardEvent<HTMLInputElement>) {
    const isEnter = event.key === "Enter" && !event.altKey && !event.ctrlKey && !event.shiftKey;
    if (!isEnter && !isFinishedBy?.(event)) return;
    commit();
    event.currentTarget.select();
  }

  return (
    <input
      {...useWhose()}
      ref={field}
      className="field figure"
      data-gives-up
      data-unsent={unsent !== null || undefined}
      type={props.type}
      name={props.name}
      value={unsent ?? value}
      placeholder={placeholder}
      aria-label={label}
      tabIndex={tabIndex}
      disabled={disabled}
      style={{ width: textWidth(width) }}
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        const text = event.currentTarget.value;
        setUnsent(text);
        onText?.(text, unsent === null);
        ifGone(() => props.onCommit(text));
      }}
      onBlur={commit}
      onKeyDown={commitOnKey}
    />
  );
}
