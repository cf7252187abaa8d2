import { useLayoutEffect, useRef } from "react";
import { reportFocus } from "./focus";
import { LIST_ID, optionID } from "./lists";
import { useEditable } from "./useEditable";

interface SearchInputProps {
  readonly class: string;
  readonly value: string;
  readonly placeholder: string;
  readonly label: string;
  /** The list has something in it. */
  readonly hasList: boolean;
  /** What is selected in its list. */
  readonly selectedID: string | undefined;
  /** It takes the focus when it is first drawn, and with each new number. */
  readonly focusRequest: number;
  /** Something lies over it, and keeps the focus. */
  readonly isCovered?: boolean;
  readonly onChange: (text: string) => void;
}

/** A window's search field. Whoever comes back to it, from another field or program, types over what is there. */
export function SearchInput(props: SearchInputProps) {
  const { value, placeholder, label, hasList, selectedID, focusRequest, isCovered, onChange } = props;
  const field = useRef<HTMLInputElement>(null);
  const isElsewhere = useRef(true);
  const [text, edit] = useEditable(value, onChange);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new request counts, whatever its number
  useLayoutEffect(() => {
    if (!isCovered) {
      field.current?.focus();
      if (isElsewhere.current) field.current?.select();
      isElsewhere.current = false;
    }
    reportFocus();
  }, [focusRequest]);

  return (
    <input
      ref={field}
      className={props.class}
      value={text}
      placeholder={placeholder}
      role="combobox"
      aria-label={label}
      aria-autocomplete="list"
      aria-expanded={hasList}
      aria-controls={hasList ? LIST_ID : undefined}
      aria-activedescendant={selectedID && optionID(selectedID)}
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        isElsewhere.current = false;
        edit(event.currentTarget.value);
      }}
      onBlur={({ currentTarget }) => {
        isElsewhere.current = true;
        // Already now: the first letter after the return may be here before the request.
        currentTarget.setSelectionRange(0, currentTarget.value.length);
      }}
      onPointerDown={() => {
        isElsewhere.current = false;
      }}
    />
  );
}
