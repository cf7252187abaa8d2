import { useState } from "react";
import { typedRecordDate } from "../../core/records/recordDate";
import { TextField } from "./fields";

/** Nothing can follow that makes another day of it. */
const WHOLE = /(?:\D|^\d{4})\d{4}$|^\d{4}\D\d+\D\d\d$/;

interface DateFieldProps {
  readonly label: string;
  /** "2026-02-28", or empty for none. */
  readonly value: string;
  readonly earliest?: string | null | undefined;
  readonly latest?: string | null | undefined;
  readonly onChange: (day: string) => void;
}

/** A day, typed as people write it, "9/1" or "9/1/26", or picked from the browser's calendar. */
export function DateField({ label, value, earliest, latest, onChange }: DateFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const [isLeft, setLeft] = useState(false);
  const isUnclear = typed !== null && isLeft;

  function type(text: string) {
    setTyped(text);
    setLeft(false);
    const day = WHOLE.test(text) ? typedRecordDate(text, Date.now()) : null;
    if (day !== null || text.trim() === "") onChange(day ?? "");
  }

  function finish() {
    const day = typed && typedRecordDate(typed, Date.now());
    if (day && day !== value) onChange(day);
    if (day || !typed?.trim()) setTyped(null);
    else setLeft(true);
  }

  return (
    <span className="date-field">
      <TextField
        label={label}
        placeholder="mm/dd/yyyy"
        value={typed ?? value.replace(/^(\d{4})-(\d\d)-(\d\d)$/, "$2/$3/$1")}
        invalid={isUnclear}
        onChange={type}
        onCommit={finish}
      />
      <input
        type="date"
        aria-hidden
        tabIndex={-1}
        min={earliest || undefined}
        max={latest || undefined}
        value={value}
        onChange={({ currentTarget }) => {
          setTyped(null);
          onChange(currentTarget.value);
        }}
      />
      {isUnclear && <span className="warning">Type a day, such as 9/1/2026.</span>}
    </span>
  );
}
