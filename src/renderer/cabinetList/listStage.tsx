import type { KeyboardEvent, ReactNode } from "react";
import { trapTab } from "../controls/focus";
import { takeSheetKey } from "../controls/sheetKeys";

export const LIST_TITLE = "Paste a cabinet list";

interface StageProps {
  readonly class: string;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
  readonly children: ReactNode;
}

/** Fills the sheet, and has its keys. */
export function ListStage({ class: name, onConfirm, onCancel, children }: StageProps) {
  function takeKey(event: KeyboardEvent<HTMLElement>) {
    trapTab(event, event.currentTarget);
    takeSheetKey(event, onConfirm, onCancel);
  }

  return (
    <article className={`list-stage ${name}`} tabIndex={-1} onKeyDown={takeKey}>
      {children}
    </article>
  );
}

export function ListProblem({ text }: { readonly text: string }) {
  return (
    <p className="sheet-error selectable" role="alert">
      {text}
    </p>
  );
}
