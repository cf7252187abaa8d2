/*
 * Collects a reason, and where the action asks for them a Books record and a confirmation, then
 * sends the action. The typed values belong to the parent: inputs report through `onType` and get
 * their text back in `typed`, so it can outlast the form. Submitting checks the trimmed values
 * with `formProblem`. A problem keeps the form open with a warning; otherwise the request is sent
 * and the form closes at once, without waiting for a result.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import { formProblem, LONGEST_REASON } from "../../core/squareSales/hold/newHold";
import type { ReviewOffer } from "../../core/squareSales/squareSalesView";
import { trim } from "../../core/values/text";
import { Button, Checkbox } from "../controls/controls";
import { Warning } from "../controls/warning";
import { useWhose } from "../controls/whose";
import { send } from "../panel/send";

const LONGEST_RECORD = 200;

export interface Typed {
  readonly record: string;
  readonly reason: string;
  readonly isConfirmed: boolean;
}

interface ActionFormProps {
  readonly itemID: string;
  readonly offer: ReviewOffer;
  readonly isBusy: boolean;
  /** True if the user has just opened the form, which then takes the focus. */
  readonly isNew: boolean;
  readonly typed: Typed;
  readonly onType: (changes: Partial<Typed>) => void;
  readonly onClose: () => void;
}

/** Form for an action on a Square transaction that staff must check by hand. */
export function ActionForm({ itemID, offer, isBusy, isNew, typed, onType, onClose }: ActionFormProps) {
  const { action, label, detail, record: asksRecord, confirmation } = offer;
  const form = useRef<HTMLDivElement>(null);
  const reason = trim(typed.reason);
  // The draft may hold a record typed for another action. If this action has no record field, a
  // leftover "CN-00042" becomes an empty string here instead of being sent unseen.
  const record = asksRecord === "none" ? "" : trim(typed.record);
  const problem = formProblem(action, { reason, booksRecord: record }, asksRecord === "required");
  // Stays true after the first refused submit. From then on the warning follows the typing,
  // because `problem` is worked out anew on each render; before that, no warning is shown.
  const [isRefused, refuse] = useState(false);

  useLayoutEffect(() => {
    if (!isNew) return;
    // The first input is the record field if the action asks for a record, otherwise the reason.
    form.current?.querySelector("input")?.focus();
    form.current?.scrollIntoView({ block: "nearest" });
  }, [isNew]);

  function submit() {
    // Enter in a field gets here without passing the locked button, so the busy state has to be
    // checked here too.
    if (isBusy) return;
    if (problem !== null) {
      refuse(true);
      return;
    }
    // A tick counts only if this action has a confirmation. One left in the draft by another
    // action is sent as false.
    send("actOnSquareReview", itemID, action, reason, record, confirmation !== null && typed.isConfirmed);
    onClose();
  }

  function takeKey(event: KeyboardEvent) {
    const { key, repeat, target } = event;
    if (repeat) return; // The key may still be down from opening the form.
    // Limited to inputs, because Enter on the focused submit button already causes a click and
    // would submit twice.
    if (key === "Enter" && target instanceof HTMLInputElement) submit();
    if (key !== "Escape") return;
    event.stopPropagation();
    // Gives the focus back to the expanded button in the same list item. Without this the focused
    // field would vanish with the form and the focus would be lost.
    form.current?.closest("li")?.querySelector<HTMLElement>("[aria-expanded=true]")?.focus();
    onClose();
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would want a legend beside the button that names it
    <div ref={form} role="group" className="stack square-form" aria-label={label} onKeyDown={takeKey}>
      <p className="caption">{detail}</p>
      {asksRecord !== "none" && (
        <FormField
          label="Zoho Books record"
          placeholder={
            asksRecord === "optional"
              ? "Books record (optional: the matched payments are used)"
              : "Books record, e.g. CN-00042 or PMT-1204"
          }
          maxLength={LONGEST_RECORD}
          value={typed.record}
          onType={text => onType({ record: text })}
        />
      )}
      <FormField
        label="Reason"
        placeholder="Why (saved with your name)"
        maxLength={LONGEST_REASON}
        value={typed.reason}
        onType={text => onType({ reason: text })}
      />
      {confirmation && (
        <Checkbox checked={typed.isConfirmed} label={confirmation} onChange={isConfirmed => onType({ isConfirmed })} />
      )}
      <div className="button-row">
        <Warning text={isRefused ? problem : null} />
        <Button kind="primary" class="at-end" label={`Confirm: ${label}`} locked={isBusy} onClick={submit}>
          {label}
        </Button>
      </div>
    </div>
  );
}

interface FormFieldProps {
  readonly label: string;
  readonly placeholder: string;
  readonly maxLength: number;
  readonly value: string;
  readonly onType: (text: string) => void;
}

function FormField({ label, onType, ...input }: FormFieldProps) {
  return (
    <input
      {...useWhose()}
      {...input}
      className="field"
      aria-label={label}
      autoComplete="off"
      spellCheck={false}
      onChange={event => onType(event.currentTarget.value)}
    />
  );
}
