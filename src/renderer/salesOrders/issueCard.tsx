import { useLayoutEffect, useRef } from "react";
import {
  isOverrideReason,
  OVERRIDE_CAPTION,
  OVERRIDE_GROUP_ONLY,
  OVERRIDE_REASON_MAX,
  overridePlace,
} from "../../core/salesOrders/overrideReason";
import type { IssueCard as IssueState, ReviewState } from "../../core/salesOrders/salesOrdersView";
import { Button, classes } from "../controls/controls";
import { stopsIn } from "../controls/keptFocus";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { Labelled } from "../records/editorFields";
import { Fixes } from "./fixForm";
import { levelTint } from "./levels";

/** CSS selector for the header button of the visible card. */
export const CARD_FACE = ".issue:not([inert]) .issue-face";

interface IssueCardProps {
  readonly review: ReviewState;
  readonly issue: IssueState;
  /** True for the visible card. */
  readonly isCurrent: boolean;
  readonly isOpen: boolean;
  readonly onToggle: () => void;
  /** Goes to the next card after the user has acknowledged a warning. */
  readonly onSettled: () => void;
}

/** Card for an error or a warning, with the ways to solve it. */
export function IssueCard({ review, issue, isCurrent, isOpen, onToggle, onSettled }: IssueCardProps) {
  const { level, kind, title, summary, hint, isSettled } = issue;
  return (
    <article className="card issue" {...levelTint(isSettled ? "pass" : level)} aria-label={title} inert={!isCurrent}>
      <h4>
        <button type="button" className="issue-face" aria-expanded={isOpen} onClick={onToggle}>
          <span className="caption toned">{kind}</span>
          <strong>{title}</strong>
          <span className={classes("issue-summary", isOpen && "whole")}>{summary}</span>
          <span className="caption issue-hint">
            {isOpen ? "Close" : hint} <span aria-hidden>{isOpen ? "▴" : "▾"}</span>
          </span>
        </button>
      </h4>
      {isOpen && <IssueBody review={review} issue={issue} isShown={isCurrent} onSettled={onSettled} />}
    </article>
  );
}

interface IssueBodyProps extends Pick<IssueCardProps, "review" | "issue" | "onSettled"> {
  /** False while another card is visible. The content is then hidden, but keeps its typed text. */
  readonly isShown: boolean;
}

function IssueBody({ review, issue, isShown, onSettled }: IssueBodyProps) {
  const { estimateID } = review;
  const { id, title, detail, fixes, override, acknowledged, isSettled } = issue;
  const body = useRef<HTMLDivElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only when it opens
  useLayoutEffect(() => {
    const box = body.current;
    box?.scrollIntoView({ block: "nearest" }); // Shows the start of a long form.
    if (fixes.length > 0 && box?.parentElement?.contains(document.activeElement)) enter(box);
  }, []);

  return (
    <div ref={body} className="stack loose issue-body" hidden={!isShown}>
      {detail.length > 0 && <p className="caption written">{detail.join("\n")}</p>}
      <Fixes review={review} fixes={fixes} />
      {override === "person" && <OverrideForm {...{ estimateID, id, title, isSettled }} />}
      {override === "group" && <p className="caption">{OVERRIDE_GROUP_ONLY}</p>}
      {acknowledged !== null && (
        <div className="button-row">
          <Whose name={title}>
            <Button
              kind="primary"
              locked={acknowledged}
              onClick={() => {
                send("acknowledgeSalesOrder", estimateID, id, true);
                onSettled();
              }}
            >
              Acknowledge and continue
            </Button>
            {acknowledged && (
              <Button kind="plain" onClick={() => send("acknowledgeSalesOrder", estimateID, id, false)}>
                ✓ Acknowledged · undo
              </Button>
            )}
          </Whose>
        </div>
      )}
    </div>
  );
}

/** Focuses the first empty field, or else the first control, so that the user can continue at once. */
function enter(form: HTMLElement): void {
  const stops = stopsIn(form);
  const missing = stops.find(stop => stop instanceof HTMLInputElement && stop.value === "");
  (missing ?? stops[0])?.focus();
}

interface OverrideFormProps extends Pick<IssueState, "id" | "title" | "isSettled"> {
  readonly estimateID: string;
}

function OverrideForm({ estimateID, id, title, isSettled }: OverrideFormProps) {
  const [reason, type] = useUnsent(overridePlace(estimateID, id), "");
  return (
    <div className="stack fix-form" data-has-letters>
      <Labelled label="Reason for overriding">
        <textarea
          className="field"
          aria-label={`Reason for overriding ${title}`}
          placeholder="Why it can go ahead anyway"
          rows={3}
          maxLength={OVERRIDE_REASON_MAX}
          spellCheck
          value={reason}
          onChange={event => type(event.currentTarget.value)}
        />
      </Labelled>
      <div className="button-row">
        <Button
          kind="primary"
          label={`Override ${title}`}
          disabled={isSettled || !isOverrideReason(reason)}
          onClick={() => send("overrideSalesOrder", estimateID, id, reason)}
        >
          Override
        </Button>
        <span className="caption">{OVERRIDE_CAPTION}</span>
      </div>
    </div>
  );
}
