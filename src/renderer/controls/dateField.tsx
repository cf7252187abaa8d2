import { useState } from "react";
import { useEditable } from "./useEditable";

interface DateFieldProps {
  readonly label: string;
  /** "2026-02-28", or empty for none. */
  readonly value: string;
  readonly earliest?: string | null | undefined;
  readonly latest?: string | null | undefined;
  readonly onChange: (day: string) => void;
}

/** A day in the order of the person's own computer, typed or picked from a calendar. A half typed one counts as none. */
export function DateField({ label, value, earliest, latest, onChange }: DateFieldProps) {
  const [day, edit] = useEditable(value, onChange);
  /** With the first digits of a year, which the browser takes for a year of their own. */
  const [unfinished, setUnfinished] = useState<string | null>(null);
  const [isLeftHalf, setLeftHalf] = useState(false);

  function finish() {
    if (unfinished !== null) edit(unfinished.replace(/^00/, "20"));
    setUnfinished(null);
  }

  return (
    <>
      <input
        type="date"
        className="field"
        aria-label={label}
        aria-invalid={isLeftHalf || undefined}
        min={earliest || undefined}
        max={latest || "9999-12-31"}
        value={unfinished ?? day}
        onChange={({ currentTarget: { value: typed } }) => {
          const isYearBegun = typed.startsWith("0");
          setUnfinished(isYearBegun ? typed : null);
          setLeftHalf(false);
          if (!isYearBegun) edit(typed);
        }}
        onKeyDown={({ key }) => key === "Enter" && finish()}
        onBlur={({ currentTarget }) => {
          finish();
          setLeftHalf(currentTarget.validity.badInput);
        }}
      />
      {isLeftHalf && <span className="warning">Choose a month, a day and a year.</span>}
    </>
  );
}
