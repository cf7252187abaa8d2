import type { KeyboardEvent } from "react";
import type { CheckLevel } from "../../core/salesOrders/salesOrderCheck";
import type { SalesOrderRow, SalesOrdersState } from "../../core/salesOrders/salesOrdersView";
import { trim } from "../../core/values/text";
import { Button, classes } from "../controls/controls";
import { TextField } from "../controls/fields";
import { inFull, moveUpAndDown } from "../controls/lists";
import { Warning } from "../controls/warning";
import { send } from "../panel/send";
import { levelClass } from "./levels";

export function Tiles({ tiles }: Pick<SalesOrdersState, "tiles">) {
  return (
    <section className="pipeline-tiles" aria-label="Pipeline">
      {tiles.map(({ label, count, tone }) => (
        <p key={label}>
          <strong className={classes("toned", levelClass(tone))}>{count ?? "–"}</strong>{" "}
          <span className="caption">{label}</span>
        </p>
      ))}
    </section>
  );
}

interface FindQuoteProps extends Pick<SalesOrdersState, "find"> {
  readonly number: string;
  readonly onType: (number: string) => void;
}

/** For a quote that isn't listed. */
export function FindQuote({ number, find: { busy, notice }, onType }: FindQuoteProps) {
  const typed = trim(number);

  function findQuote() {
    if (typed && !busy) send("findSalesOrder", typed);
  }

  return (
    <>
      <search className="pipeline-find" onKeyDown={moveBetweenRows}>
        <TextField
          label="Quote number"
          placeholder="Open a quote by number, e.g. QT-000123"
          value={number}
          onChange={onType}
          onCommit={findQuote}
          onLeave={() => {}}
        />
        <Button disabled={!typed} locked={busy !== null} onClick={findQuote}>
          {busy ?? "Check quote"}
        </Button>
      </search>
      <div className="pipeline-notice">
        <Warning text={notice} />
      </div>
    </>
  );
}

const STATE_LEVEL: { readonly [State in SalesOrderRow["state"]]: CheckLevel | "info" } = {
  blocked: "error",
  ready: "warning",
  checking: "warning",
  uncertain: "warning",
  submitting: "warning",
  submitted: "pass",
  unchecked: "info",
  unknown: "info",
};

export function PipelineRows({ entries }: Pick<SalesOrdersState, "entries">) {
  return (
    <ol className="shop-rows" onKeyDown={moveBetweenRows}>
      {entries.map(({ id, number, customer, state, label, when }) => (
        <li key={id}>
          <button
            type="button"
            data-row={id}
            className={classes("row shop-row pipeline-row", levelClass(STATE_LEVEL[state]))}
            {...inFull(`${number} · ${customer}`)}
            onClick={() => send("openSalesOrder", id)}
          >
            <span>
              <strong className="document-number">{number}</strong> <span className="caption">{customer}</span>
            </span>
            <span className="caption">{when}</span>
            <span className="caption pipeline-label">{label}</span>
          </button>
        </li>
      ))}
    </ol>
  );
}

/** Above the first row is the field for a number. */
function moveBetweenRows(event: KeyboardEvent<HTMLElement>): void {
  const sheet = event.currentTarget.closest("article");
  if (sheet) moveUpAndDown(event, sheet.querySelectorAll<HTMLElement>(".pipeline-find > input, [data-row]"));
}
