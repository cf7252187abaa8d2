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

export interface LeaveProps {
  /** Called when the user presses Escape or clicks Cancel. Usually closes the sheet. */
  readonly leave: () => void;
  /** True if closing the sheet would lose something that the user has typed or decided. */
  readonly holdsWork: boolean;
}

const Asked = createContext(false);

/** Handles Escape in sheets. If closing the sheet would lose work, the first Escape only displays a warning. */
export function useLeaving({ leave, holdsWork }: LeaveProps) {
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

  // Resets the warning, since the user may press Escape out of habit after returning to the window.
  useEffect(() => {
    const forget = () => ask(false);
    window.addEventListener("blur", forget);
    return () => window.removeEventListener("blur", forget);
  }, []);

  /** Handles Escape after the page is redrawn, so that `holdsWork` includes the last typed letters. */
  function press({ repeat }: KeyboardEvent) {
    if (!repeat || !holdsWork) whenDrawn(() => count(before => before + 1));
  }

  return {
    takeKey: (event: KeyboardEvent, confirm: (() => void) | null) => takeSheetKey(event, confirm, () => press(event)),
    /**
     * Removes the warning about unsaved changes when the user continues to work. Dictated text causes input events, but
     * no key presses.
     */
    goOn(event: { readonly type: string; readonly key?: string }) {
      if (isAsked && (event.type !== "keydown" || ![...MODIFIERS, "Escape"].includes(event.key ?? ""))) ask(false);
    },
    around: (content: ReactNode) => <Asked value={isAsked}>{content}</Asked>,
  };
}

interface LeaveButtonProps extends Pick<LeaveProps, "leave"> {
  /** Text on the button. Default: "Cancel". */
  readonly label?: string;
  readonly locked?: boolean;
  readonly small?: boolean;
}

/** Cancel button in the footer of a sheet. Also displays the warning if Escape would lose changes. */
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
