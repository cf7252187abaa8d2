import type { AppliedDraftState, DescribePaneState } from "../../core/drafting/describeView";
import { joinPresent } from "../../core/values/text";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";

interface OutcomeProps {
  readonly describe: DescribePaneState;
  readonly isBusy: boolean;
}

/** Shows the reply to the last request. Placed outside the scrolling part, so that it stays visible. */
export function Outcome({ describe: { reply, failed, applied }, isBusy }: OutcomeProps) {
  const isLater = applied?.undo && reply !== null && reply !== applied.summary;
  const before = isLater ? `Undo takes back the draft before: ${applied.summary}` : "";
  const news = joinPresent([reply ?? applied?.summary ?? "", before, applied?.left ?? ""], " ");
  const isDone = applied !== null && (reply ?? applied.summary) === applied.summary && news !== "";
  return (
    <div className="describe-outcome">
      <p data-news={failed ? "problem" : true} className={classes("selectable", failed && "sheet-error")}>
        {isDone && !failed && <Icon name="checkmark.circle.fill" />}
        {news}
      </p>
      {applied && <NextSteps applied={applied} isBusy={isBusy} />}
    </div>
  );
}

function NextSteps({ applied, isBusy }: { readonly applied: AppliedDraftState; readonly isBusy: boolean }) {
  const { undo, followUps, customer } = applied;
  return (
    <>
      <div className="button-row" onClickCapture={ignoreSecondClick}>
        {undo && (
          <Button
            small
            title="Put the quote back as it was before the draft"
            locked={isBusy}
            onClick={() => send("undoDraft")}
          >
            <Icon name="arrow.uturn.backward.circle" /> Undo
          </Button>
        )}
        {customer && (
          <Button small locked={isBusy} onClick={() => send("useDraftCustomer")}>
            <Icon name="person.crop.circle" /> {customer}
          </Button>
        )}
        {followUps.map(({ action, title }) => (
          <Button key={action} small locked={isBusy} onClick={() => send("runDraftFollowUp", action)}>
            {title}
          </Button>
        ))}
      </div>
      {customer && (
        <p className="caption">
          Using a Zoho customer changes the quote's customer and tax, and Undo then no longer covers the draft.
        </p>
      )}
    </>
  );
}
