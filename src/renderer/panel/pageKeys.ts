import { useEffect } from "react";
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

function modeOf({ code, key, ctrlKey, altKey, shiftKey, metaKey }: KeyboardEvent): SearchMode | undefined {
  const digit = code.replace("Digit", "");
  // By the typed digit too: Windows reports AltGr as Ctrl+Alt.
  if (!ctrlKey || shiftKey || metaKey || (altKey && key !== digit)) return undefined;
  const pressed = `Ctrl+${altKey ? "Alt+" : ""}${digit}`;
  return SearchMode.allCases.find(mode => SearchMode.shortcut(mode) === pressed);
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
      const step = panelShortcutAction(event, { covered, filters });
      const isPlain = !event.ctrlKey && !event.altKey && !event.metaKey;
      const isPaste = event.ctrlKey && event.code === "KeyV" && !event.altKey && !event.metaKey;
      const mode = modeOf(event);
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
