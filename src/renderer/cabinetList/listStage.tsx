import type { KeyboardEvent, ReactNode } from "react";
import { trapTab } from "../controls/focus";
import { takeSheetKey } from "../controls/sheetKeys";
import type { useFileDrop } from "../controls/useFileDrop";

export const LIST_TITLE = "Paste a cabinet list";

interface StageProps {
  readonly class: string;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
  /** What is dropped anywhere in it. */
  readonly drop?: ReturnType<typeof useFileDrop>["handlers"];
  readonly children: ReactNode;
}

/** Fills the sheet, and has its keys. */
export function ListStage({ class: name, onConfirm, onCancel, drop, children }: StageProps) {
  function takeKey(event: KeyboardEvent<HTMLElement>) {
    trapTab(event, event.currentTarget);
    takeSheetKey(event, onConfirm, onCancel);
  }

  return (
    <article className={`list-stage ${name}`} tabIndex={-1} onKeyDown={takeKey} {...drop}>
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
