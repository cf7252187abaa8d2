import { type ChangeEvent, type RefObject, useRef } from "react";
import type { MessageField, MessageSheetState } from "../../core/messages/messageView";
import { classes } from "../controls/controls";
import { useEditable, useTypedOver } from "../controls/useEditable";
import { send } from "../panel/send";

interface FieldsProps {
  readonly message: MessageSheetState;
  /** True while the message is loading, being sent or being closed. */
  readonly locked: boolean;
  readonly recipientRef: RefObject<HTMLInputElement | null>;
}

export function MessageFields({ message, locked, recipientRef }: FieldsProps) {
  const { to, toLabel, toPlaceholder, subject, body, count, tooLong } = message;
  const subjectRef = useRef<HTMLInputElement>(null);
  const [toField, toArrival] = useField("to", to, locked && !message.loading); // Editable while the message loads.
  const [subjectField, subjectArrival] = useField("subject", subject ?? "", locked);
  const [bodyField] = useField("body", body, locked);
  useTypedOver(recipientRef, toArrival);
  useTypedOver(subjectRef, subjectArrival);
  return (
    <fieldset className="message-fields" aria-disabled={locked}>
      <label>
        <span>{toLabel}</span>
        <input {...toField} aria-label={toLabel} ref={recipientRef} placeholder={toPlaceholder} spellCheck={false} />
      </label>
      {subject !== null && (
        <label>
          <span>Subject</span>
          <input {...subjectField} ref={subjectRef} aria-label="Subject" />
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
  const [text, edit, arrival] = useEditable(value, typed => send("updateMessage", name, typed));
  const field = {
    className: "field",
    value: text,
    readOnly,
    autoComplete: "off",
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => edit(event.currentTarget.value),
  };
  return [field, arrival] as const;
}
