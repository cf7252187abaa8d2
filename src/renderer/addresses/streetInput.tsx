/*
 * Draws a street field as a combobox: typed text goes to the parent and to a StreetSearch, whose
 * answers come back as rows in a popover. The focus stays in the input throughout, so takeKey
 * moves a highlight, kept as an index into the rows, rather than the focus. Picking a row closes
 * the list first and then asks the parent to fill in the address.
 */
import { type KeyboardEvent, useEffect, useId, useState } from "react";
import type { AddressSuggestion } from "../../core/addresses/place";
import { Spinner } from "../controls/controls";
import { useModal } from "../controls/focus";
import { inFull } from "../controls/lists";
import { useEditableLine } from "../controls/useEditable";
import { request } from "../panel/send";
import { type AddressSource, StreetSearch } from "./streetSearch";

/**
 * StreetSearch sets isOff on this shared object after a null answer, so from then on no street
 * field in the window asks again.
 */
const SOURCE: AddressSource = {
  suggest: (...asked) => request("addressSuggestions", ...asked),
  isOff: false,
};
const NONE: Suggestions = { rows: [], chosen: -1 };

interface Suggestions {
  readonly rows: readonly AddressSuggestion[];
  /** Index of the row highlighted with the arrow keys. -1 for none. */
  readonly chosen: number;
}

interface StreetInputProps {
  readonly label: string;
  readonly value: string;
  readonly onType: (street: string) => void;
  /** Replaces the typed street with a suggestion. Resolves to true if city and ZIP were filled in as well. */
  readonly onPick: (picked: AddressSuggestion, session: string) => Promise<boolean>;
}

/** Street field with suggestions, which also fill in city, state and ZIP. */
export function StreetInput({ label, value, onType, onPick }: StreetInputProps) {
  const [{ rows, chosen }, show] = useState(NONE);
  // Made once per field, because its timer and session have to outlive each render. New rows drop
  // the highlight, whose index would otherwise point at a different address.
  const [search] = useState(() => new StreetSearch(SOURCE, found => show({ rows: found, chosen: -1 })));
  const [text, edit] = useEditableLine(value, onType);
  // A count and not a flag, because picks can overlap: with two running, the first to finish
  // leaves 1 and the spinner stays.
  const [placing, setPlacing] = useState(0);
  const [filledIn, tell] = useState("");
  const id = useId();
  const isOpen = rows.length > 0;
  useModal(isOpen);
  useEffect(() => () => search.stop(), [search]);

  function close() {
    search.stop();
    show(NONE);
  }

  async function pick(picked: AddressSuggestion) {
    close();
    setPlacing(count => count + 1);
    // endSession runs before the wait, so typing during the lookup already belongs to a new
    // session. A rejected pick counts as not filled in, so the count below still goes down.
    const isFilled = await onPick(picked, search.endSession()).catch(() => false);
    setPlacing(count => count - 1);
    if (isFilled) tell(`${picked.main}, ${picked.secondary}`);
  }

  function takeKey(event: KeyboardEvent) {
    const { key, ctrlKey } = event;
    // With nothing highlighted this is rows[-1], which is undefined, so Enter falls through and
    // keeps its usual effect.
    const picked = rows[chosen];
    if (!isOpen && key === "Escape") search.stop(); // Cancels a search in progress.
    if (!isOpen) return;
    if (key === "Tab" && picked) pick(picked);
    if (key === "Enter" && ctrlKey) close();
    if (key === "Tab" || ctrlKey) return; // Tab and shortcuts keep their usual effect.
    // The arrows wrap around. With three rows, Down goes from -1 to 0 and from 2 to 0, and Up goes
    // from -1 or 0 to 2.
    if (key === "Enter" && picked) pick(picked);
    else if (key === "ArrowDown") show({ rows, chosen: (chosen + 1) % rows.length });
    else if (key === "ArrowUp") show({ rows, chosen: (chosen < 1 ? rows.length : chosen) - 1 });
    else if (key === "Escape") close();
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <span className="street">
      <input
        className="field"
        role="combobox"
        value={text}
        aria-label={label}
        aria-autocomplete="list"
        aria-expanded={isOpen}
        aria-controls={id}
        aria-activedescendant={chosen < 0 ? undefined : id + chosen}
        autoComplete="off"
        spellCheck={false}
        onChange={event => {
          edit(event.currentTarget.value);
          tell("");
          search.type(event.currentTarget.value);
        }}
        onKeyDown={takeKey}
        onBlur={close}
      />
      <span hidden data-news>
        {isOpen && chosen < 0 ? `${rows.length} suggested` : filledIn}
      </span>
      {placing > 0 && <Spinner mini title="Finding the rest of the address" />}
      {isOpen && (
        <div
          ref={openPopover}
          id={id}
          className="street-suggestions"
          popover="manual"
          role="listbox"
          aria-label={label}
        >
          {rows.map((row, place) => (
            // biome-ignore lint/a11y/useKeyWithClickEvents: the focus stays in the field, whose keys move through the list
            <div
              key={row.placeID}
              id={id + place}
              className="row"
              role="option"
              tabIndex={-1}
              aria-selected={place === chosen}
              {...inFull(`${row.main}, ${row.secondary}`)}
              onMouseDown={event => event.preventDefault()}
              onClick={event => {
                event.preventDefault(); // Keeps the label around the field from reacting to the click.
                pick(row);
              }}
            >
              <span>{row.main}</span>
              <span className="caption">{row.secondary}</span>
            </div>
          ))}
        </div>
      )}
    </span>
  );
}

/**
 * A manual popover stays hidden until a script shows it. React calls this ref with null when the
 * list goes away.
 */
function openPopover(list: HTMLElement | null): void {
  list?.showPopover();
}
