import {
  createContext,
  type KeyboardEvent,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from "react";
import { whenDrawn } from "../bridge/bridge";
import { Button } from "./controls";
import { takeSheetKey } from "./sheetKeys";

const QUESTION = "Press Esc again to drop your changes";
const MODIFIERS: readonly string[] = ["Alt", "AltGraph", "Control", "Meta", "Shift"];

export interface WayOut {
  /** Closes it. What it holds is dropped. */
  readonly leave: () => void;
  /** It holds something that somebody has typed or settled, and that they couldn't find again. */
  readonly holdsWork: boolean;
}

const Asked = createContext(false);

/**
 * The rule of Escape, for all that opens over the panel. A button that gives something up is a decision, but Escape is
 * often a habit: where it would drop work, the first press only says so, beside the `LeaveButton`.
 */
export function useLeaving({ leave, holdsWork }: WayOut) {
  const [isAsked, ask] = useState(false);
  const [presses, count] = useState(0);
  if (isAsked && !holdsWork) ask(false);

  const decide = useEffectEvent(() => {
    if (isAsked || !holdsWork) leave();
    else ask(true);
  });
  useLayoutEffect(() => {
    if (presses > 0) decide();
  }, [presses]);

  // Somebody who comes back to the window later may press Escape out of habit again.
  useEffect(() => {
    const forget = () => ask(false);
    window.addEventListener("blur", forget);
    return () => window.removeEventListener("blur", forget);
  }, []);

  /** What was typed right before has to be in the state that says what it holds. */
  function press({ repeat }: KeyboardEvent) {
    if (!repeat || !holdsWork) whenDrawn(() => count(before => before + 1));
  }

  return {
    takeKey: (event: KeyboardEvent, confirm: (() => void) | null) => takeSheetKey(event, confirm, () => press(event)),
    /** Whoever goes on with something else has answered no. Words may come without a key, as in a dictation. */
    goOn(event: { readonly type: string; readonly key?: string }) {
      if (isAsked && (event.type !== "keydown" || ![...MODIFIERS, "Escape"].includes(event.key ?? ""))) ask(false);
    },
    around: (content: ReactNode) => <Asked value={isAsked}>{content}</Asked>,
  };
}

interface LeaveButtonProps extends Pick<WayOut, "leave"> {
  /** Default: "Cancel". */
  readonly label?: string;
  readonly locked?: boolean;
  readonly small?: boolean;
}

/** The first button in the foot of what `useLeaving` is for. It closes it at once. */
export function LeaveButton({ label = "Cancel", locked = false, small = false, leave }: LeaveButtonProps) {
  const isAsked = useContext(Asked);
  return (
    <>
      <Button title={`${label} · Esc`} locked={locked} small={small} onClick={leave}>
        {label}
      </Button>
      <p className="leave-question warning" data-news>
        {isAsked && <span>{QUESTION}</span>}
      </p>
    </>
  );
}
