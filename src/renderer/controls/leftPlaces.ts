import { caretOf } from "./keptFocus";

type Field = HTMLInputElement | HTMLTextAreaElement;

interface Place {
  /** Label of the field. `nth` tells fields with equal labels apart. */
  readonly name: string;
  readonly nth: number;
  readonly caret: NonNullable<ReturnType<typeof caretOf>>;
}

/** Caret positions in sheets that the user has left and will return to, by the sheet's name. */
const places = new Map<string, Place>();

/**
 * Saves the caret position when the user leaves the top sheet for a while. `waits` is false if the sheet starts over
 * next time; its saved position is then deleted.
 */
export function rememberPlace(waits = true): void {
  const sheet = [...document.querySelectorAll("dialog[open]")].at(-1);
  if (!waits) {
    places.delete(sheet?.ariaLabel ?? "");
    return;
  }
  const field = document.activeElement as Field;
  const caret = caretOf(field);
  const name = caret && nameOf(field);
  if (sheet?.ariaLabel && name) places.set(sheet.ariaLabel, { name, nth: fieldsIn(sheet, name).indexOf(field), caret });
}

/** Restores the caret when the user returns to the sheet. Called after the sheet has set its initial focus. */
export function returnToPlace(sheet: Element): void {
  const title = sheet.ariaLabel ?? "";
  const place = places.get(title);
  places.delete(title);
  if (!place) return;
  const field = fieldsIn(sheet, place.name)[place.nth];
  if (!field?.matches(":read-write")) return;
  field.focus();
  field.setSelectionRange(...place.caret);
}

/**
 * Finds fields by label. Other fields may be added or removed in the meantime, so the position among all fields isn't
 * reliable.
 */
function fieldsIn(sheet: Element, name: string): readonly Field[] {
  return [...sheet.querySelectorAll<Field>("input, textarea")].filter(field => nameOf(field) === name);
}

function nameOf(field: Field): string {
  return field.ariaLabel ?? field.labels?.[0]?.textContent ?? "";
}
