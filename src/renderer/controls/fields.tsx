import { type KeyboardEvent, type Ref, useLayoutEffect, useRef, useState } from "react";
import { textWidth } from "./controls";
import { useEditable } from "./useEditable";

interface TextFieldProps {
  readonly value: string;
  readonly onChange: (text: string) => void;
  readonly onCommit?: () => void;
  readonly placeholder?: string;
  readonly label?: string;
  readonly disabled?: boolean;
  readonly secure?: boolean;
  readonly width?: number;
  readonly autoFocus?: boolean;
  readonly inputRef?: Ref<HTMLInputElement>;
  readonly reset?: number;
  readonly class?: string;
}

export function TextField(props: TextFieldProps) {
  const { value, onChange, onCommit, placeholder, label = placeholder, secure, width, reset } = props;
  const [text, edit] = useEditable(value, onChange, reset);
  return (
    <input
      ref={props.inputRef}
      className={props.class ?? "field"}
      type={secure ? "password" : "text"}
      value={text}
      placeholder={placeholder}
      aria-label={label}
      disabled={props.disabled}
      style={{ width: textWidth(width) }}
      // biome-ignore lint/a11y/noAutofocus: a sheet that opens leads the keyboard into its first field
      autoFocus={props.autoFocus}
      autoComplete="off"
      spellCheck={false}
      onChange={event => edit(event.currentTarget.value)}
      onBlur={onCommit}
      onKeyDown={event => {
        if (event.key === "Enter" && !event.altKey && !event.ctrlKey) onCommit?.();
      }}
    />
  );
}

interface CommitFieldProps {
  readonly value: string;
  /** Gets what was typed, once it is finished and differs. */
  readonly onCommit: (text: string) => void;
  readonly onText?: (text: string) => void;
  readonly placeholder?: string;
  readonly label?: string;
  readonly width?: number;
  readonly disabled?: boolean;
}

/** A figure that is sent only when it is finished. */
export function CommitField(props: CommitFieldProps) {
  const { value, onCommit, onText, placeholder, label = placeholder, width, disabled } = props;
  const [text, setText] = useState(value);
  const isTyped = useRef(false);

  // After every push, not only one with a new value: a refused text gives way to the one that counts.
  useLayoutEffect(() => {
    if (!isTyped.current) setText(value);
  });

  function commit() {
    const isChanged = isTyped.current && text !== value;
    isTyped.current = false;
    if (isChanged) onCommit(text);
  }

  function commitOnEnter(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key !== "Enter" || event.altKey || event.ctrlKey || event.shiftKey) return;
    commit();
    event.currentTarget.select();
  }

  return (
    <input
      className="field figure"
      value={text}
      placeholder={placeholder}
      aria-label={label}
      disabled={disabled}
      style={{ width: textWidth(width) }}
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        isTyped.current = true;
        setText(event.currentTarget.value);
        onText?.(event.currentTarget.value);
      }}
      onBlur={commit}
      onKeyDown={commitOnEnter}
    />
  );
}
