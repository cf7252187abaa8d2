import { useLayoutEffect, useRef } from "react";
import {
  type CloseAnswers,
  type CloseRow,
  closeProblem,
  type Disposition,
  isRepaidAsked,
} from "../../core/refunds/card/closeAnswers";
import { Button, Segmented } from "../controls/controls";
import { TextField } from "../controls/fields";
import { send } from "../panel/send";
import { Words } from "../shop/words";

export const NO_ANSWERS: CloseAnswers = { reason: "", handbacks: {}, repaid: {} };
const DISPOSITIONS: readonly { readonly value: Disposition | ""; readonly title: string }[] = [
  { value: "handed_back", title: "Handed back" },
  { value: "not_handed_back", title: "Not handed back" },
];
const REPAID = "Repaid another way (0 if nothing)";

interface CloseFormProps {
  readonly refundID: string;
  readonly rows: readonly CloseRow[];
  readonly isBusy: boolean;
  /** True if the user has just opened the form, false if they have returned to it. */
  readonly isNew: boolean;
  readonly answers: CloseAnswers;
  readonly onAnswer: (answers: CloseAnswers) => void;
  readonly onClose: () => void;
}

/** Form with the questions that staff must answer to close a refund that needs review. */
export function CloseForm({ refundID, rows, isBusy, isNew, answers, onAnswer, onClose }: CloseFormProps) {
  const form = useRef<HTMLFieldSetElement>(null);
  const problem = closeProblem(rows, answers);

  useLayoutEffect(() => {
    if (!isNew) return;
    form.current?.querySelector("input")?.focus();
    form.current?.scrollIntoView({ block: "nearest" });
  }, [isNew]);

  return (
    <fieldset ref={form} className="refund-close" data-has-letters>
      <legend>Close this refund in review</legend>
      <TextField
        value={answers.reason}
        placeholder="How was it settled?"
        locked={isBusy}
        onChange={reason => onAnswer({ ...answers, reason })}
      />
      {rows.length > 0 && (
        <p className="caption">
          For each payment below that Square didn't refund and nobody handed back, enter what was actually repaid
          another way (a check or transfer), 0 if nothing.
        </p>
      )}
      {rows.map(row => (
        <Payment key={row.answerKey} row={row} answers={answers} isBusy={isBusy} onAnswer={onAnswer} />
      ))}
      <div className="button-row">
        <Button
          kind="primary"
          locked={isBusy || problem !== null}
          onClick={() => send("closeRefundReview", refundID, answers)}
        >
          <Words text="Close it" busyText="Closing…" isBusy={isBusy} />
        </Button>
        <Button kind="plain" locked={isBusy} onClick={onClose}>
          Cancel
        </Button>
      </div>
      {problem && <p className="caption">{problem}</p>}
    </fieldset>
  );
}

interface PaymentProps {
  readonly row: CloseRow;
  readonly answers: CloseAnswers;
  readonly isBusy: boolean;
  readonly onAnswer: (answers: CloseAnswers) => void;
}

function Payment({ row, answers, isBusy, onAnswer }: PaymentProps) {
  const { title, isClaimed, answerKey } = row;
  const { handbacks, repaid } = answers;
  return (
    <div className="refund-close-row">
      <p>{title}</p>
      {isClaimed && (
        <Segmented
          label={`Was ${title} handed back?`}
          value={handbacks[answerKey] ?? ""}
          options={DISPOSITIONS}
          disabled={isBusy}
          onChange={value => value && onAnswer({ ...answers, handbacks: { ...handbacks, [answerKey]: value } })}
        />
      )}
      {isRepaidAsked(row, answers) && (
        <TextField
          isFigure
          value={repaid[answerKey] ?? ""}
          label={`${REPAID}: ${title}`}
          placeholder={REPAID}
          locked={isBusy}
          onChange={amount => onAnswer({ ...answers, repaid: { ...repaid, [answerKey]: amount } })}
        />
      )}
    </div>
  );
}
