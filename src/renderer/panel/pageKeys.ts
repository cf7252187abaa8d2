import { useLayoutEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import type { FilterCycles } from "../../core/panel/panelView";
import { goToAnswers } from "../controls/answers";
import { currentFocus } from "../controls/focus";
import { scrollByPageKey } from "../controls/lists";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";

const COVERING_SELECTOR = "dialog[open], [role=dialog], [role=alertdialog], [role=menu], [aria-modal=true]";

interface PageFacts {
  /** True while a sheet or a menu is open. */
  readonly covered: boolean;
  readonly filters: FilterCycles;
}

interface FilterStep {
  readonly secondary: boolean;
  readonly offset: 1 | -1;
}

const FILTER_KEYS: Partial<Record<string, FilterStep>> = {
  "Ctrl+BracketLeft": { secondary: false, offset: -1 },
  "Ctrl+BracketRight": { secondary: false, offset: 1 },
  "Ctrl+Shift+BracketLeft": { secondary: true, offset: -1 },
  "Ctrl+Shift+BracketRight": { secondary: true, offset: 1 },
};

/** Filter change that a shortcut causes. Null for other keys and while a sheet is open. */
function panelShortcutAction(keys: string, { covered, filters }: PageFacts): FilterStep | null {
  const step = FILTER_KEYS[keys];
  return step && !covered && filters[step.secondary ? "secondary" : "primary"] ? step : null;
}

/** True while a sheet or a menu is open, which then handles the keys. */
export function isCovered(): boolean {
  const { modal, menu } = currentFocus();
  return modal || menu || document.querySelector(COVERING_SELECTOR) !== null;
}

/** Listens for the keys that the main process leaves to the panel's page. */
export function usePageKeys(filters: FilterCycles): void {
  useLayoutEffect(() => {
    function listen(event: KeyboardEvent) {
      const { editing, search } = currentFocus();
      const covered = isCovered();
      const keys = chordOf(event);
      const step = panelShortcutAction(keys, { covered, filters });
      const isPlain = !event.ctrlKey && !event.altKey && !event.metaKey;
      const isPaste = keys === "Ctrl+KeyV" || keys === "Ctrl+Shift+KeyV";
      const isLetter = /^\S$/u.test(event.key) && !document.activeElement?.matches("select"); // In a drop-down list, letters choose an option.
      if (step) {
        event.preventDefault();
        send("cycleSearchFilter", step.secondary, step.offset);
      } else if (!covered && keys === "F6") {
        event.preventDefault();
        if (!event.repeat) goToAnswers();
      } else if (
        !covered &&
        !editing &&
        (isPaste || (isPlain && (isLetter || /^(Backspace|Delete)$/.test(event.key))))
      ) {
        returnToSearch(); // The search field then receives the key.
      } else if (!covered && (search || !editing)) {
        scrollByPageKey(event, document.querySelector(".detail, .quote-sheet"));
      }
    }
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, [filters]);
}
