import { useEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import { send } from "./send";

/** Ctrl+S saves the theme being customized, including text that is still being typed. */
export function useSaveKey(): void {
  useEffect(() => {
    document.addEventListener("keydown", save);
    return () => document.removeEventListener("keydown", save);
  }, []);
}

function save(event: KeyboardEvent): void {
  if (chordOf(event) !== "Ctrl+KeyS") return;
  event.preventDefault();
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement) {
    activeElement.blur(); // Fields send their text when they lose the focus.
    activeElement.focus({ preventScroll: true });
  }
  send("saveDraft");
}
