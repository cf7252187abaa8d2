import { useEffect } from "react";
import type { FilterCycles } from "../../core/panel/panelView";
import { currentFocus } from "../controls/focus";
import { scrollByPageKey } from "../controls/lists";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";

const COVERING_SELECTOR = "dialog[open], [role=dialog], [role=alertdialog], [role=menu], [aria-modal=true]";

interface PageFacts {
  /** A sheet lies over the panel. */
  readonly covered: boolean;
  readonly filters: FilterCycles;
}

interface FilterStep {
  readonly secondary: boolean;
  readonly offset: 1 | -1;
}

type Key = Pick<KeyboardEvent, "code" | "ctrlKey" | "shiftKey" | "altKey" | "metaKey" | "isComposing">;

/** What a key that reached the page does in the panel, by where it lies on the keyboard. */
export function panelShortcutAction(key: Key, { covered, filters }: PageFacts): FilterStep | null {
  if (covered || key.isComposing || !key.ctrlKey || key.altKey || key.metaKey) return null;
  if (key.code !== "BracketLeft" && key.code !== "BracketRight") return null;
  if (!(key.shiftKey ? filters.secondary : filters.primary)) return null;
  return { secondary: key.shiftKey, offset: key.code === "BracketRight" ? 1 : -1 };
}

/** A sheet or a menu has the keys. */
export function isCovered(): boolean {
  const { modal, menu } = currentFocus();
  return modal || menu || document.querySelector(COVERING_SELECTOR) !== null;
}

/** Listens for the keys that the main process leaves to the panel's page. */
export function usePageKeys(filters: FilterCycles): void {
  useEffect(() => {
    function listen(event: KeyboardEvent) {
      const { editing, search } = currentFocus();
      const covered = isCovered();
      const step = panelShortcutAction(event, { covered, filters });
      const isPlain = !event.ctrlKey && !event.altKey && !event.metaKey;
      const isPaste = event.ctrlKey && event.code === "KeyV" && !event.altKey && !event.metaKey;
      if (step) {
        event.preventDefault();
        send("cycleSearchFilter", step.secondary, step.offset);
      } else if (!covered && !editing && (isPaste || (isPlain && /^(\S|Backspace|Delete)$/u.test(event.key)))) {
        returnToSearch(); // which then gets the key
      } else if (!covered && (search || !editing)) {
        scrollByPageKey(event, document.querySelector(".panes > .scroller, .quote-sheet"));
      }
    }
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, [filters]);
}
