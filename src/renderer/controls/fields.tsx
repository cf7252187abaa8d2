import { type KeyboardEvent, type Ref, useRef, useState } from "react";
import { whenAnswered } from "../bridge/bridge";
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

/**
 * A figure that is sent only when it is finished. What was typed stays until the main process has answered it, and then
 * gives way to the value that counts, also when that is the one from before.
 */
export function CommitField(props: CommitFieldProps) {
  const { value, onCommit, onText, placeholder, label = placeholder, width, disabled } = props;
  const [typed, setTyped] = useState<string | null>(null);
  const isUnsent = useRef(false);
  const stopWaiting = useRef<(() => void) | null>(null);

  function commit() {
    if (!isUnsent.current || typed === null) return;
    isUnsent.current = false;
    // While another text is on its way, the value is no longer the one that counts.
    if (typed === value && !stopWaiting.current) return setTyped(null);
    onCommit(typed);
    stopWaiting.current?.();
    stopWaiting.current = whenAnswered(() => {
      stopWaiting.current = null;
      if (!isUnsent.current) setTyped(null);
    });
  }

  function commitOnEnter(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key !== "Enter" || event.altKey || event.ctrlKey || event.shiftKey) return;
    commit();
    event.currentTarget.select();
  }

  return (
    <input
      className="field figure"
      value={typed ?? value}
      placeholder={placeholder}
      aria-label={label}
      disabled={disabled}
      style={{ width: textWidth(width) }}
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        isUnsent.current = true;
        setTyped(event.currentTarget.value);
        onText?.(event.currentTarget.value);
      }}
      onBlur={commit}
      onKeyDown={commitOnEnter}
    />
  );
}
