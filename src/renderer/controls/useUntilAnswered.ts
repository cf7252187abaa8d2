import { useRef, useState } from "react";
import { type WindowState, whenAnswered } from "../bridge/bridge";

/**
 * State of a control whose value the main process may refuse. Displays the new value until the main process has
 * answered.
 */
export function useUntilAnswered<Value extends string | boolean>(
  value: Value,
  onChange: (value: Value) => void,
  isWorking?: (state: WindowState) => boolean,
): readonly [shown: Value, change: (value: Value) => void] {
  const [sent, setSent] = useState<Value | null>(null);
  const stopWaiting = useRef<(() => void) | null>(null);

  function change(next: Value) {
    setSent(next);
    onChange(next);
    stopWaiting.current?.();
    stopWaiting.current = whenAnswered(() => setSent(null), isWorking);
  }

  return [sent ?? value, change];
}
