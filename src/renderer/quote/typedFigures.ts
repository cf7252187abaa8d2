import { useCallback, useEffect, useRef } from "react";
import { trim } from "../../core/values/text";
import { parseNumber } from "../../core/values/typedNumber";
import type { WindowState } from "../bridge/bridge";
import { isCovered } from "../panel/pageKeys";
import { send } from "../panel/send";

/** What gives the quote to somebody as it stands. */
type WholeQuoteIntent = "createOrOpenQuoteDraft" | "copyQuoteDraft" | "copyQuoteSimpleText";

export type SendWhole = (intent: WholeQuoteIntent) => void;

type Key = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "shiftKey" | "altKey" | "metaKey">;

/** The main process leaves these keys to the page while a figure may be unsent. */
export function wholeQuoteKey({ key, code, ctrlKey, shiftKey, altKey, metaKey }: Key): WholeQuoteIntent | null {
  if (!ctrlKey || altKey || metaKey) return null;
  if (shiftKey) return code === "KeyC" ? "copyQuoteDraft" : null;
  return key === "Enter" ? "createOrOpenQuoteDraft" : null;
}

/** A changed quantity or price list lands only with its prices. */
export function isPricing(state: WindowState): boolean {
  return state.window === "panel" && state.quote?.pricing === true;
}

/**
 * Listens for those keys, and gives the `send` for their buttons. By then the key or the press has committed the figure
 * that was being typed. If that was no number nothing is sent: the quote would go out with the figure from before.
 */
export function useWithAllFigures(): SendWhole {
  const wasUnreadable = useRef(false);

  const sendWhole = useCallback<SendWhole>(intent => {
    if (!wasUnreadable.current) send(intent);
    wasUnreadable.current = false;
  }, []);

  useEffect(() => {
    function lookAtFigure() {
      wasUnreadable.current = isUnreadableFigure(document.activeElement);
    }
    function takeKey(event: KeyboardEvent) {
      const intent = wholeQuoteKey(event);
      if (!intent || isCovered()) return;
      event.preventDefault();
      if (!event.repeat) sendWhole(intent);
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
  return parseNumber(field.value) === null && !(field.name === "rate" && trim(field.value) === "");
}
