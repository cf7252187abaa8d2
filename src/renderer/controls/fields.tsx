import { type KeyboardEvent, type Ref, useLayoutEffect, useRef, useState } from "react";

interface Editing {
  readonly text: string;
  /** What was sent and hasn't come back. */
  readonly unanswered: readonly string[];
  readonly value: string;
  readonly reset: number;
}

/**
 * The text of a field whose value comes back from the main process after each keystroke. What was typed stays,
 * however late the answers come; a text that the main process changed by itself wins.
 * A changed `reset` forces the value into the field.
 */
export function useEditable(
  value: string,
  onChange: (text: string) => void,
  reset = 0,
): readonly [text: string, edit: (text: string) => void] {
  const [editing, setEditing] = useState<Editing>({ text: value, unanswered: [], value, reset });
  if (editing.value !== value || editing.reset !== reset) setEditing(answered(editing, value, reset));

  function edit(text: string) {
    setEditing(now => ({ ...now, text, unanswered: [...now.unanswered, text] }));
    onChange(text);
  }

  return [editing.text, edit];
}

function answered(editing: Editing, value: string, reset: number): Editing {
  const echo = reset === editing.reset ? editing.unanswered.indexOf(value) : -1;
  if (echo < 0) return { text: value, unanswered: [], value, reset };
  return { ...editing, unanswered: editing.unanswered.slice(echo + 1), value };
}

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
      style={{ width }}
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
      style={{ width }}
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
