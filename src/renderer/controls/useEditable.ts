import { type RefObject, useLayoutEffect, useState } from "react";

interface Editing {
  readonly text: string;
  /** What was sent and hasn't come back. */
  readonly unanswered: readonly string[];
  readonly value: string;
  readonly reset: number;
  readonly arrival: Arrival | null;
}

/** A text that the main process put there by itself while nobody typed. */
interface Arrival {
  readonly over: string;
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
): readonly [text: string, edit: (text: string) => void, arrival: Arrival | null] {
  const [editing, setEditing] = useState<Editing>({ text: value, unanswered: [], value, reset, arrival: null });
  if (editing.value !== value || editing.reset !== reset) setEditing(answered(editing, value, reset));

  function edit(text: string) {
    setEditing(now => ({ ...now, text, unanswered: [...now.unanswered, text] }));
    onChange(text);
  }

  return [editing.text, edit, editing.arrival];
}

/** How a field with one line shows a line break. The browser would drop it, and make one word of what it keeps apart. */
const LINE_BREAK = "↵";

/** The same for a field with one line. */
export function useEditableLine(...[value, onChange, reset]: Parameters<typeof useEditable>) {
  const shown = value.replace(/\r\n?|[\n\u2028\u2029]/g, LINE_BREAK);
  return useEditable(shown, text => onChange(text.replaceAll(LINE_BREAK, "\n")), reset);
}

function answered(editing: Editing, value: string, reset: number): Editing {
  const echo = reset === editing.reset ? editing.unanswered.indexOf(value) : -1;
  if (echo >= 0) return { ...editing, unanswered: editing.unanswered.slice(echo + 1), value };
  const arrival = editing.unanswered.length === 0 ? { over: editing.text } : null;
  return { text: value, unanswered: [], value, reset, arrival };
}

/** What arrives under the caret is typed over, not added to: a figure, and whatever fills a line that was empty. */
export function useTypedOver(field: RefObject<HTMLInputElement | null>, arrival: Arrival | null): void {
  useLayoutEffect(() => {
    const { current } = field;
    if (!arrival || !current || current !== document.activeElement) return;
    if (arrival.over === "" || current.matches(".figure")) current.select();
  }, [field, arrival]);
}
