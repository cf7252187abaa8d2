import type { ReactNode } from "react";
import { trapTab } from "../controls/focus";
import { useLeaving } from "../controls/leaving";
import type { useFileDrop } from "../controls/useFileDrop";
import { hideWithComposer } from "../quote/hideWithComposer";

export const LIST_TITLE = "Paste a cabinet list";

interface StageProps {
  readonly class: string;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
  /**
   * True if closing the sheet would discard the user's work. Escape then only hides the sheet, together with the quote
   * pane.
   */
  readonly holdsWork: boolean;
  readonly drop?: ReturnType<typeof useFileDrop>["handlers"];
  readonly children: ReactNode;
}

/** Frame of the "Paste a list" sheet, with its keyboard shortcuts. */
export function ListStage({ class: name, onConfirm, onCancel, holdsWork, drop, children }: StageProps) {
  const leaving = useLeaving({ leave: holdsWork ? hideWithComposer : onCancel, holdsWork: false });
  return leaving.around(
    <article
      className={`list-stage ${name}`}
      tabIndex={-1}
      onMouseDownCapture={leaving.goOn}
      onKeyDownCapture={leaving.goOn}
      onInputCapture={leaving.goOn}
      onKeyDown={event => {
        trapTab(event, event.currentTarget);
        leaving.takeKey(event, onConfirm);
      }}
      {...drop}
    >
      {children}
    </article>,
  );
}

export function ListProblem({ text }: { readonly text: string }) {
  return (
    <p className="sheet-error selectable" data-news="problem">
      {text}
    </p>
  );
}
