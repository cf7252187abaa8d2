import { chordOf } from "../../core/bridge/keys";
import type { TrimSheetState } from "../../core/trim/trimView";
import { send } from "../panel/send";

const PROFILE_STEPS: Partial<Record<string, -1 | 1>> = { "Ctrl+BracketLeft": -1, "Ctrl+BracketRight": 1 };
const MOVES: Partial<Record<string, -1 | 1>> = { ArrowUp: -1, ArrowDown: 1 };

/** Controls that handle Enter themselves. */
const CONTROLS = "button, select, [type=checkbox]";

/** Handles the sheet's keyboard shortcuts. Returns false if the focused control should handle the key. */
export function trimKey(event: KeyboardEvent, sheet: TrimSheetState): boolean {
  const { key, ctrlKey, target } = event;
  const isOn = (selector: string) => target instanceof Element && target.matches(selector);
  const move = ctrlKey || isOn("select") ? undefined : MOVES[key];
  if (event.altKey || event.shiftKey || event.metaKey) return false;
  else if (move) send("moveTrimHighlight", move);
  else if (key === "Enter" && (ctrlKey || !isOn(CONTROLS))) set(event, sheet);
  else return ctrlKey && withCtrl(event, sheet);
  return true;
}

/** Puts the trim on the quote. Ignores a held Enter, because it may still be the key press that opened the sheet. */
function set({ repeat }: KeyboardEvent, { setDisabled, version }: TrimSheetState): void {
  if (!repeat && !setDisabled) send("setTrimOnQuote", version);
}

function withCtrl(event: KeyboardEvent, { rows, version, designButton }: TrimSheetState): boolean {
  const role = rows.find(row => row.highlighted)?.role;
  const { repeat } = event;
  const keys = chordOf(event);
  const step = PROFILE_STEPS[keys];
  if (step && role) send("stepTrimProfile", role, version, step);
  if (keys === "Ctrl+KeyT" && role && !repeat) send("toggleTrimHighlighted", role, version);
  if (keys === "Ctrl+KeyG" && designButton?.disabled === false && !repeat) send("getTrimDesignCounts", version);
  return step !== undefined || keys === "Ctrl+KeyT" || keys === "Ctrl+KeyG";
}
