import { useEffect } from "react";
import { chordOf } from "../../core/bridge/keys";
import { send } from "./send";

/** Ctrl+S keeps the theme that is being customized, with what is still being typed in one of its fields. */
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
    activeElement.blur(); // A field sends its text when it is left.
    activeElement.focus({ preventScroll: true });
  }
  send("saveDraft");
}
