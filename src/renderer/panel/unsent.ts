import { createContext, useContext } from "react";
import type { UnsentPlace, UnsentTexts } from "../../core/panel/unsentTexts";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { send } from "./send";

export const Unsent = createContext<UnsentTexts>({});

/**
 * State of a form that isn't lost if the form is closed, the sign-in ends or the page reloads. `nothing` is the value
 * of the empty form. Setting it after sending deletes the stored value.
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
