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
  /** It takes the focus, with its text selected, when it is first drawn and with each new number. */
  readonly focusRequest: number;
  /** Somebody was quicker than the last request, and the app knows it already. */
  readonly typesOn: boolean;
  /** Something lies over it, and keeps the focus. */
  readonly isCovered?: boolean;
  readonly onChange: (text: string) => void;
}

/**
 * A window's search field. Whoever comes back to it, from another field or program or because the result that they searched
 * for has been used, types over what is there.
 */
export function SearchInput(props: SearchInputProps) {
  const { value, placeholder, label, hasList, selectedID, focusRequest, typesOn, isCovered, onChange } = props;
  const field = useRef<HTMLInputElement>(null);
  const [text, edit] = useEditable(value, onChange);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new request counts, whatever its number
  useLayoutEffect(() => {
    if (!isCovered) {
      field.current?.focus();
      if (text === value && !typesOn) field.current?.select(); // Otherwise somebody was quicker than the request.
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
      onChange={event => edit(event.currentTarget.value)}
      // Already now: the first letter after the return may be here before the request.
      onBlur={({ currentTarget }) => currentTarget.setSelectionRange(0, currentTarget.value.length)}
    />
  );
}
