import { createContext, useContext } from "react";
import type { UnsentPlace, UnsentTexts } from "../../core/panel/unsentTexts";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { send } from "./send";

export const Unsent = createContext<UnsentTexts>({});

/**
 * For what is typed or picked in a form of the page before it is sent: there again when the form is, also after another
 * record, a sign-in that has ended or a new page. `nothing` is what the form begins with, and what it is set to once it
 * has been sent or given up. The place names what the form belongs to.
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
