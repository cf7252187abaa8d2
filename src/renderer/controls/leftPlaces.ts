import { caretOf } from "./keptFocus";

type Field = HTMLInputElement | HTMLTextAreaElement;

interface Place {
  /** Label of the field. `nth` tells fields with equal labels apart. */
  readonly name: string;
  readonly nth: number;
  readonly caret: NonNullable<ReturnType<typeof caretOf>>;
  readonly text: string;
}

/** Caret positions in closed sheets, by the sheet's name. Restored when the sheet opens again. */
const places = new Map<string, Place>();

/**
 * Saves the caret position in the top sheet before the sheet closes. If `keptOnEscape` is false, deletes the saved
 * position instead.
 */
export function rememberPlace(keptOnEscape = true): void {
  const sheet = [...document.querySelectorAll("dialog[open]")].at(-1);
  if (!keptOnEscape) {
    places.delete(sheet?.ariaLabel ?? "");
    return;
  }
  const field = document.activeElement as Field;
  const caret = caretOf(field);
  const name = caret && nameOf(field);
  if (sheet?.ariaLabel && name) {
    places.set(sheet.ariaLabel, { name, nth: fieldsIn(sheet, name).indexOf(field), caret, text: field.value });
  }
}

/**
 * Restores the saved caret position when a sheet opens again, unless the text has changed since. Called after the sheet
 * has set its initial focus.
 */
export function returnToPlace(sheet: Element): void {
  const title = sheet.ariaLabel ?? "";
  const place = places.get(title);
  places.delete(title);
  if (!place) return;
  const field = fieldsIn(sheet, place.name)[place.nth];
  if (!field?.matches(":read-write") || field.value !== place.text) return;
  field.focus();
  field.setSelectionRange(...place.caret);
}

/**
 * Finds fields by their label. Their position in the sheet isn't reliable, because other fields may have been added or
 * removed.
 */
function fieldsIn(sheet: Element, name: string): readonly Field[] {
  return [...sheet.querySelectorAll<Field>("input, textarea")].filter(field => nameOf(field) === name);
}

function nameOf(field: Field): string {
  return field.ariaLabel ?? field.labels?.[0]?.textContent ?? "";
}
