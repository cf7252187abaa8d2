import { useRef, useState } from "react";
import { typedRecordDate } from "../../core/records/recordDate";
import { calendarDate } from "../../core/values/calendarDate";
import { TextField } from "./fields";

/** Matches a completely typed date, such as "9/1/2026". "9/1/20" doesn't match, because the user may still type "26". */
const WHOLE = /(?:\D|^\d{4})\d{4}$|^\d{4}\D\d+\D\d\d$/;

interface DateFieldProps {
  readonly label: string;
  /** Date as "2026-02-28". Empty if there is none. */
  readonly value: string;
  /** For dates that are typed without a year: "last" chooses the most recent such day, "next" the coming one. */
  readonly side: "last" | "next";
  readonly earliest?: string | null | undefined;
  readonly latest?: string | null | undefined;
  /** True to report every keystroke, for forms with a Save button. By default only complete dates are reported. */
  readonly isLive?: boolean;
  readonly onChange: (day: string) => void;
}

/** Date field that understands "9/1" and "9/1/26", with a button for the browser's calendar. */
export function DateField({ label, value, side, earliest, latest, isLive = false, onChange }: DateFieldProps) {
  const field = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  const [isLeft, setLeft] = useState(false);
  const isUnclear = typed !== null && isLeft;

  function dayOf(text: string): string | null {
    const today = calendarDate(Date.now());
    const day = typedRecordDate(text, today, side);
    return day && earliest && day < earliest ? typedRecordDate(text, today, "next") : day;
  }

  function type(text: string) {
    setTyped(text);
    setLeft(false);
    const day = isLive || WHOLE.test(text) ? dayOf(text) : null;
    if (isLive || day !== null || text.trim() === "") onChange(day ?? "");
  }

  function finish() {
    const day = typed && dayOf(typed);
    if (day && day !== value) onChange(day);
    if (day || !typed?.trim()) setTyped(null);
    else setLeft(true);
  }

  function pick(day: string) {
    setTyped(null);
    onChange(day);
    field.current?.focus();
  }

  return (
    <span className="date-field">
      <span>
        <TextField
          inputRef={field}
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
          onChange={({ currentTarget }) => pick(currentTarget.value)}
          onKeyDown={() => field.current?.focus()}
        />
      </span>
      {isUnclear && (
        <span className="warning" data-news="problem">
          Type a day, such as 9/1/2026.
        </span>
      )}
    </span>
  );
}
