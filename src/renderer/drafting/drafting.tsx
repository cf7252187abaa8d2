import { useEffect, useState } from "react";
import type { DraftingState } from "../../core/drafting/describeView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";

/** Quick answers need no clock. */
const COUNTED_FROM = 3;

/** The turn under way. Its seconds pass here, without a push. */
export function Drafting({ drafting: { started, stages } }: { readonly drafting: DraftingState }) {
  const seconds = useSecondsSince(started);
  return (
    <div className="describe-doing">
      <Spinner mini title="Drafting" />
      <p>
        <span data-news>{stages.findLast(({ from }) => from <= seconds)?.text}</span>
        {seconds >= COUNTED_FROM && <span className="describe-seconds"> {seconds}&nbsp;s</span>}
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
