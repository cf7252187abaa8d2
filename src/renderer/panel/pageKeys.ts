import { useEffect } from "react";
import type { FilterCycles } from "../../core/panel/panelView";
import { currentFocus } from "../controls/focus";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";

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

/** Listens for the keys that the main process leaves to the panel's page. */
export function usePageKeys(filters: FilterCycles): void {
  useEffect(() => {
    function listen(event: KeyboardEvent) {
      const { modal, menu, editing, search } = currentFocus();
      const step = panelShortcutAction(event, { covered: modal || menu, filters });
      const isPlain = !event.ctrlKey && !event.altKey && !event.metaKey;
      const isPaste = event.ctrlKey && event.code === "KeyV" && !event.altKey && !event.metaKey;
      if (step) {
        event.preventDefault();
        send("cycleSearchFilter", step.secondary, step.offset);
      } else if (!editing && !menu && (isPaste || (isPlain && /^(\S|Backspace|Delete)$/u.test(event.key)))) {
        returnToSearch(); // which then gets the key
      } else if (isPlain && /^Page(Up|Down)$/.test(event.key) && !modal && (search || !editing)) {
        event.preventDefault();
        scrollDetail(event.key === "PageUp" ? -1 : 1);
      }
    }
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, [filters]);
}

/** The arrow keys belong to the list. These are for reading what is selected in it. */
function scrollDetail(pages: number): void {
  const detail = document.querySelector(".panes > .scroller");
  detail?.scrollBy(0, pages * detail.clientHeight * 0.9);
}
