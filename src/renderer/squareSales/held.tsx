/*
 * Draws the text of a pending request and a notice, either, both or neither. `canClear` decides
 * the form of the busy line: without it there is a spinner, with it a Clear button, joined by "Try
 * again" if `canResend` is true too.
 */
import type { HeldState } from "../../core/squareSales/squareSalesView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";

/**
 * Any row with an `id` beside the held state fits, so sales, review items and unlisted rows can
 * share this component.
 */
interface HeldProps {
  readonly row: HeldState & { readonly id: string };
}

/** Shows the status of the last request about a Square sale, with buttons to retry or delete the request. */
export function Held({ row: { id, busy, notice, canResend, canClear } }: HeldProps) {
  return (
    <>
      {busy && (
        <div className="caption button-row square-held">
          {!canClear && <Spinner mini title="Waiting for the Plandrel" />}
          <p data-news>{busy}</p>
          {canClear && canResend && (
            <Button kind="primary" small onClick={() => send("retrySquareOperation", id)}>
              Try again
            </Button>
          )}
          {canClear && (
            <Button small onClick={() => send("forgetSquareOperation", id)}>
              Clear
            </Button>
          )}
        </div>
      )}
      {notice && (
        <p className="caption warning square-notice" data-news="problem">
          {notice}
        </p>
      )}
    </>
  );
}
