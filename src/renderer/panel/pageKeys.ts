import { useEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import type { FilterCycles } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import { currentFocus } from "../controls/focus";
import { scrollByPageKey } from "../controls/lists";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";

const COVERING_SELECTOR = "dialog[open], [role=dialog], [role=alertdialog], [role=menu], [aria-modal=true]";

/** How long a sheet may take to go, in milliseconds. */
const MOMENT = 200;

interface PageFacts {
  /** A sheet lies over the panel. */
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

/** What keys that reached the page do in the panel. */
function panelShortcutAction(keys: string, { covered, filters }: PageFacts): FilterStep | null {
  const step = FILTER_KEYS[keys];
  return step && !covered && filters[step.secondary ? "secondary" : "primary"] ? step : null;
}

/** A sheet or a menu has the keys. */
export function isCovered(): boolean {
  const { modal, menu } = currentFocus();
  return modal || menu || document.querySelector(COVERING_SELECTOR) !== null;
}

/** A mode's key is the page's only under a sheet. The key before may have closed that, and then this one is meant for the panel. */
async function switchWhenUncovered(mode: SearchMode): Promise<void> {
  const pressed = performance.now();
  while (isCovered() && performance.now() - pressed < MOMENT) await new Promise(resolve => setTimeout(resolve, 5));
  if (!isCovered()) send("switchMode", mode);
}

/** Listens for the keys that the main process leaves to the panel's page. */
export function usePageKeys(filters: FilterCycles): void {
  useEffect(() => {
    function listen(event: KeyboardEvent) {
      const { editing, search } = currentFocus();
      const covered = isCovered();
      const keys = chordOf(event);
      const step = panelShortcutAction(keys, { covered, filters });
      const isPlain = !event.ctrlKey && !event.altKey && !event.metaKey;
      const isPaste = keys === "Ctrl+KeyV" || keys === "Ctrl+Shift+KeyV";
      const mode = SearchMode.allCases.find(each => SearchMode.chord(each) === keys);
      if (step) {
        event.preventDefault();
        send("cycleSearchFilter", step.secondary, step.offset);
      } else if (mode) {
        void switchWhenUncovered(mode);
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
