import { useLayoutEffect, useRef } from "react";
import { reportFocus } from "./focus";
import { LIST_ID, optionID } from "./lists";
import { useEditable } from "./useEditable";

interface SearchInputProps {
  readonly class: string;
  readonly value: string;
  readonly placeholder: string;
  readonly label: string;
  /** True if there are results. */
  readonly hasList: boolean;
  readonly selectedID: string | undefined;
  /** Each new number moves the focus to the field and selects its text. */
  readonly focusRequest: number;
  /**
   * True if the user has already typed since the last focus request. The text isn't selected then, so that the next
   * letter doesn't replace it.
   */
  readonly typesOn: boolean;
  /** True while a sheet covers the field and keeps the focus. */
  readonly isCovered?: boolean;
  readonly onChange: (text: string) => void;
}

/** Search field of a window. When the user returns to the field, its text is selected, so that typing replaces it. */
export function SearchInput(props: SearchInputProps) {
  const { value, placeholder, label, hasList, selectedID, focusRequest, typesOn, isCovered, onChange } = props;
  const field = useRef<HTMLInputElement>(null);
  const [text, edit] = useEditable(value, onChange);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new request counts, whatever its number
  useLayoutEffect(() => {
    if (!isCovered) {
      field.current?.focus();
      if (text === value && !typesOn) field.current?.select(); // Skipped if the user has already typed more.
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
      // Selects the text in advance, because the first letter after the return may arrive before the focus request.
      onBlur={({ currentTarget }) => currentTarget.setSelectionRange(0, currentTarget.value.length)}
    />
  );
}
