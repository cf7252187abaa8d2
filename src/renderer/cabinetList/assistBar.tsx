import { useLayoutEffect } from "react";
import type { ListAssistState } from "../../core/cabinetList/review/listView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { useIsRead } from "../controls/useIsRead";
import { send } from "../panel/send";
import { leadToOpenRow } from "./rowFocus";

/**
 * Explains what the AI does and what is sent to it. Small windows hide the parts in <span>, but must always show what
 * is sent.
 */
const WHAT_HAPPENS = (
  <>
    <span>Tessan's rules couldn't settle some lines. Quorvel's AI can suggest items for you to check; </span>
    only those lines' text and the line after each{" "}
    <span>(with the prices, phone numbers, and email addresses Tessan recognizes taken out) </span>
    and the catalog's SKUs and names are sent.
  </>
);

interface AssistBarProps {
  readonly assist: ListAssistState;
  readonly adding: boolean;
}

/** Offers the AI's help for rows without an item, and shows its progress and result. */
export function AssistBar({ assist: { title, setup, asking, message, failed }, adding }: AssistBarProps) {
  const isRead = useIsRead(asking ? null : message);
  if (!title && !setup && !asking && !message) return null;
  const said = asking ?? message;
  const text = said ?? setup;
  const [label, press] = asking
    ? (["Stop", () => send("cancelListAssist")] as const)
    : setup
      ? (["Open Settings", () => send("showSettings")] as const)
      : ([title, () => send("askListAssistant")] as const);
  return (
    <div className="list-assist line-below" title={text ?? undefined} onClickCapture={ignoreSecondClick}>
      <Icon name="sparkles" />
      <p
        data-news={failed ? "problem" : said !== null || undefined}
        className={classes("caption selectable", failed && "sheet-error", text === null && "list-sent")}
      >
        {text ?? WHAT_HAPPENS} {asking && <Spinner mini title="The AI is reading" />}
      </p>
      {label && <AssistButton label={label} disabled={adding} unread={!isRead} onClick={press} />}
    </div>
  );
}

interface AssistButtonProps {
  readonly label: string;
  readonly disabled: boolean;
  readonly unread: boolean;
  readonly onClick: () => void;
}

/** Button that asks the AI, stops it, or opens Settings. A single button keeps the focus when its action changes. */
function AssistButton({ label, ...button }: AssistButtonProps) {
  useLayoutEffect(
    () => () =>
      queueMicrotask(() => {
        if (document.activeElement === document.body) leadToOpenRow();
      }),
    [],
  );
  return (
    <Button small {...button}>
      {label}
    </Button>
  );
}
