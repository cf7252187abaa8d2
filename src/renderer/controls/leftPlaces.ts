import { caretOf } from "./keptFocus";

type Field = HTMLInputElement | HTMLTextAreaElement;

interface Place {
  /** The field's, and which of those with that name. */
  readonly name: string;
  readonly nth: number;
  readonly caret: NonNullable<ReturnType<typeof caretOf>>;
}

/** Where somebody was typing in each sheet that they have left and will come back to, by its name. */
const places = new Map<string, Place>();

/** For whoever steps aside from the sheet in front. One that doesn't wait for them begins anew the next time. */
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

/** Once the sheet has come and has the keyboard at its usual place. What is read anew begins there. */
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

/** Others may come or go meanwhile, so a place in their order says nothing. */
function fieldsIn(sheet: Element, name: string): readonly Field[] {
  return [...sheet.querySelectorAll<Field>("input, textarea")].filter(field => nameOf(field) === name);
}

function nameOf(field: Field): string {
  return field.ariaLabel ?? field.labels?.[0]?.textContent ?? "";
}
