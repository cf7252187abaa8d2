import { type RefObject, useLayoutEffect, useState } from "react";

interface Editing {
  readonly text: string;
  /** Texts that were sent to the main process and that it hasn't sent back yet. */
  readonly unanswered: readonly string[];
  readonly value: string;
  readonly reset: number;
  readonly arrival: Arrival | null;
}

/** Change that the main process made to the field's text while the user wasn't typing. `over` is the replaced text. */
interface Arrival {
  readonly over: string;
}

/**
 * State of a control whose value is stored by the main process. Late responses don't overwrite what the user has
 * entered since.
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

/** Displayed in place of a line break in single-line fields, because the browser would join the words. */
const LINE_BREAK = "↵";

/** Version of `useEditable` for single-line fields, which displays line breaks as "↵". */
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

/** Selects text that the main process has put into an empty field or number field, so that typing replaces it. */
export function useTypedOver(field: RefObject<HTMLInputElement | null>, arrival: Arrival | null): void {
  useLayoutEffect(() => {
    const { current } = field;
    if (!arrival || !current || current !== document.activeElement) return;
    if (arrival.over === "" || current.matches(".figure")) current.select();
  }, [field, arrival]);
}
