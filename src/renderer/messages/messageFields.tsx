import type { ChangeEvent, Ref } from "react";
import type { MessageField, MessageSheetState } from "../../core/messages/messageView";
import { classes } from "../controls/controls";
import { useEditable } from "../controls/useEditable";
import { send } from "../panel/send";

interface FieldsProps {
  readonly message: MessageSheetState;
  /** What is shown is being sent, or isn't there yet. */
  readonly locked: boolean;
  readonly recipientRef: Ref<HTMLInputElement>;
}

export function MessageFields({ message, locked, recipientRef }: FieldsProps) {
  const { to, toLabel, toPlaceholder, subject, body, count, tooLong } = message;
  const toField = useField("to", to, locked);
  const subjectField = useField("subject", subject ?? "", locked);
  const bodyField = useField("body", body, locked);
  return (
    <fieldset className="message-fields" aria-disabled={locked}>
      <label>
        <span>{toLabel}</span>
        <input {...toField} aria-label={toLabel} ref={recipientRef} placeholder={toPlaceholder} spellCheck={false} />
      </label>
      {subject !== null && (
        <label>
          <span>Subject</span>
          <input {...subjectField} aria-label="Subject" />
        </label>
      )}
      <label className="message-body">
        <span>Message</span>
        <textarea
          {...bodyField}
          aria-label="Message"
          aria-invalid={tooLong || undefined}
          aria-description={(tooLong && count) || undefined}
        />
        {count && <span className={classes("caption", tooLong && "warning")}>{count}</span>}
      </label>
    </fieldset>
  );
}

function useField(name: MessageField, value: string, readOnly: boolean) {
  const [text, edit] = useEditable(value, typed => send("updateMessage", name, typed));
  return {
    className: "field",
    value: text,
    readOnly,
    autoComplete: "off",
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => edit(event.currentTarget.value),
  };
}
