import { useEffect, useState } from "react";
import type { DraftingState } from "../../core/drafting/describeView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";

/** The elapsed time is shown only after this many seconds. */
const SHOW_SECONDS_FROM = 3;

/** Progress of the AI's draft. Counts the seconds itself, because the main process doesn't send them. */
export function Drafting({ drafting: { started, stages } }: { readonly drafting: DraftingState }) {
  const seconds = useSecondsSince(started);
  return (
    <div className="describe-doing">
      <Spinner mini title="Drafting" />
      <p>
        <span data-news>{stages.findLast(({ from }) => from <= seconds)?.text}</span>
        {seconds >= SHOW_SECONDS_FROM && <span className="describe-seconds"> {seconds}&nbsp;s</span>}
      </p>
      <Button small title="Stop waiting for this draft · Esc" onClick={() => send("cancelDrafting")}>
        Cancel
      </Button>
    </div>
  );
}

function useSecondsSince(started: number): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const ticker = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(ticker);
  }, []);
  return Math.max(0, Math.round((now - started) / 1000));
}
