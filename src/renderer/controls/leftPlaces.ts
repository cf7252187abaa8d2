import { caretOf, stopsIn } from "./keptFocus";

/** Where somebody was in each sheet that they have left and will come back to, by its name. */
const places = new Map<string, { readonly stop: number; readonly caret: ReturnType<typeof caretOf> }>();

/** For whoever steps aside from the sheet in front. */
export function rememberPlace(): void {
  const sheet = [...document.querySelectorAll("dialog[open]")].at(-1);
  const { activeElement: focused } = document;
  if (!sheet?.ariaLabel || !(focused instanceof HTMLElement)) return;
  places.set(sheet.ariaLabel, { stop: stopsIn(sheet).indexOf(focused), caret: caretOf(focused) });
}

/** Once the sheet has come and has the keyboard at its usual place. */
export function returnToPlace(sheet: Element): void {
  const name = sheet.ariaLabel ?? "";
  const place = places.get(name);
  places.delete(name);
  const stop = place && stopsIn(sheet)[place.stop];
  if (!stop) return;
  stop.focus();
  if (place.caret && caretOf(stop)) (stop as HTMLInputElement).setSelectionRange(...place.caret);
}
