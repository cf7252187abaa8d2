import { useCallback, useEffect, useRef } from "react";
import { chordOf } from "../../core/bridge/keys";
import type { QuoteAssemblyMode } from "../../core/quote/assemblyMode";
import { trim } from "../../core/values/text";
import { parseNumber, parseQuantity } from "../../core/values/typedNumber";
import type { WindowState } from "../bridge/bridge";
import { isTyping } from "../controls/toldChange";
import { isCovered } from "../panel/pageKeys";
import { send } from "../panel/send";

/**
 * Actions that use the whole quote, such as Create and Copy. A quantity or rate that is still being typed is applied
 * first.
 */
type WholeQuoteIntent =
  | [
      name:
        | "createOrOpenQuoteDraft"
        | "copyQuoteDraft"
        | "copyQuoteSimpleText"
        | "openQuoteInPlandrel"
        | "makeQuotePicture",
    ]
  | [name: "convertQuoteAssembly", mode: QuoteAssemblyMode]
  | [name: "openTrim", source: "shortcut" | "click"];

export type SendWhole = (...intent: WholeQuoteIntent) => void;

const KEYS: Partial<Record<string, WholeQuoteIntent>> = {
  "Ctrl+Enter": ["createOrOpenQuoteDraft"],
  "Ctrl+Shift+KeyC": ["copyQuoteDraft"],
  "Ctrl+Alt+KeyA": ["convertQuoteAssembly", "assembled"],
  "Ctrl+Alt+KeyU": ["convertQuoteAssembly", "unassembled"],
  "Ctrl+Alt+KeyP": ["makeQuotePicture"],
  "Ctrl+Alt+KeyT": ["openTrim", "shortcut"],
};

const STEPS: Partial<Record<string, "undoQuote" | "redoQuote">> = {
  "Ctrl+KeyZ": "undoQuote",
  "Ctrl+KeyY": "redoQuote",
  "Ctrl+Shift+KeyZ": "redoQuote",
};

/** Action for the pressed shortcut, such as Create for Ctrl+Enter. Null if there is none. */
export function wholeQuoteKey(event: KeyboardEvent): WholeQuoteIntent | null {
  return KEYS[chordOf(event)] ?? null;
}

/** True while prices load. A changed quantity or price list only takes effect after that. */
export function isPricing(state: WindowState): boolean {
  return state.window === "panel" && state.quote?.pricing === true;
}

/**
 * Returns a function that starts an action such as Create, unless a typed number is invalid. Also handles shortcuts
 * such as Ctrl+Enter.
 */
export function useWithAllFigures(): SendWhole {
  const wasUnreadable = useRef(false);

  const sendWhole = useCallback<SendWhole>((...intent) => {
    const isHeldBack = wasUnreadable.current;
    wasUnreadable.current = false;
    if (isHeldBack) send("refuseFigure");
    else if (intent.length === 1) send(intent[0]);
    else send(intent[0], intent[1]);
  }, []);

  useEffect(() => {
    function lookAtFigure() {
      wasUnreadable.current = isUnreadableFigure(document.activeElement);
    }
    function takeKey(event: KeyboardEvent) {
      const intent = wholeQuoteKey(event);
      const step = STEPS[chordOf(event)];
      if (isCovered()) return;
      if (step && isSettledFigure(document.activeElement)) {
        event.preventDefault();
        send(step);
      }
      if (!intent) return;
      event.preventDefault();
      if (!event.repeat) sendWhole(...intent);
    }
    const listening = new AbortController();
    const { signal } = listening;
    document.addEventListener("pointerdown", lookAtFigure, { signal, capture: true });
    document.addEventListener("keydown", lookAtFigure, { signal, capture: true });
    document.addEventListener("keydown", takeKey, { signal });
    return () => listening.abort();
  }, [sendWhole]);

  return sendWhole;
}

function isUnreadableFigure(field: Element | null): boolean {
  if (!(field instanceof HTMLInputElement) || !field.closest(".quote-line")) return false;
  if (field.name === "quantity") return parseQuantity(field.value) === null;
  return parseNumber(field.value) === null && trim(field.value) !== "";
}

/**
 * True if the number in the focused field has already been applied to the quote. Ctrl+Z then undoes a change of the
 * quote, because the browser would undo typing in another field.
 */
function isSettledFigure(field: Element | null): boolean {
  const isSent = field?.matches(".quote-pane .figure:not([data-unsent])");
  return isSent === true && field instanceof HTMLInputElement && field.value !== "" && !isTyping(field);
}
