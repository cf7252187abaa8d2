import { useLayoutEffect } from "react";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { sendFieldReport } from "../bridge/bridge";

let openSheets = 0;

/** What has the focus now. */
export function currentFocus(): FieldReport {
  const focused = document.activeElement;
  const field = isTextField(focused) ? focused : null;
  return {
    editing: field !== null,
    textEmpty: !field?.value,
    modal: openSheets > 0,
    control: !field && !!focused?.matches("button, select, input, summary"),
    search: !!field?.matches(".search-field"),
    menu: isMenuOpen(),
    // Whoever clicked a choice goes on through the results. Cards are leafed through after a click, too.
    arrows: !!focused?.matches("select, [data-arrows=always] *, :is([role=radio], [data-arrows] *):focus-visible"),
  };
}

/** Tells the main process what has the focus. It routes keys and hides the panel by it. */
export function reportFocus(): void {
  sendFieldReport(currentFocus());
}

function isTextField(element: Element | null): element is HTMLInputElement | HTMLTextAreaElement {
  if (element instanceof HTMLInputElement) return !["checkbox", "radio", "button"].includes(element.type);
  return element instanceof HTMLTextAreaElement;
}

/** Reports the focus wherever it goes, and each change of a text before the change itself is sent. */
export function watchFocus(): void {
  document.addEventListener("focusin", reportFocus);
  // The element that receives the focus has it only on the next turn.
  document.addEventListener("focusout", () => setTimeout(reportFocus));
  document.addEventListener("input", reportFocus, { capture: true });
  document.addEventListener("click", followMenu);
  document.addEventListener("keyup", followMenu);
}

function isMenuOpen(): boolean {
  return document.querySelector("select:open") !== null;
}

/** An open menu has all keys to itself, Escape too. The page isn't told when it closes, and so looks after it. */
async function followMenu(): Promise<void> {
  if (!isMenuOpen()) return;
  reportFocus();
  while (isMenuOpen()) await new Promise(resolve => setTimeout(resolve, 50));
  reportFocus();
}

/** Counts a sheet as open for as long as it says so. */
export function useModal(isOpen: boolean): void {
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    openSheets += 1;
    reportFocus();
    return () => {
      openSheets -= 1;
      reportFocus();
    };
  }, [isOpen]);
}

export const STOPS = "button:enabled, a[href], input:enabled, select:enabled, textarea:enabled";

/** Keeps Tab inside an open sheet. */
export function trapTab(
  event: Pick<KeyboardEvent, "key" | "shiftKey" | "preventDefault">,
  box: HTMLElement | null,
): void {
  if (event.key !== "Tab" || !box) return;
  // A hidden file chooser can't take the focus, so it is no end to turn round at.
  const stops = [...box.querySelectorAll<HTMLElement>(STOPS)].filter(
    stop => stop.tabIndex >= 0 && stop.checkVisibility(),
  );
  const [first, last] = [stops.at(0), stops.at(-1)];
  const focused = document.activeElement;
  const isAtEnd = event.shiftKey ? focused === first || focused === box : focused === last;
  if (first && box.contains(focused) && !isAtEnd) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
