import { createContext, useContext } from "react";
import type { UnsentPlace, UnsentTexts } from "../../core/panel/unsentTexts";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { send } from "./send";

export const Unsent = createContext<UnsentTexts>({});

/**
 * Like `useState`, but keeps the typed value if the form closes or the page reloads. After sending the form, set the
 * value to `nothing`.
 */
export function useUnsent<Value>(place: UnsentPlace, nothing: Value): readonly [Value, (value: Value) => void] {
  const kept = useContext(Unsent)[place] ?? "";
  const [text, keep] = useUntilAnswered(kept, next => send("keepUnsent", place, next));
  const empty = JSON.stringify(nothing);
  const value = text === "" ? nothing : (JSON.parse(text) as Value);
  return [
    value,
    next => {
      const changed = JSON.stringify(next);
      keep(changed === empty ? "" : changed);
    },
  ];
}
