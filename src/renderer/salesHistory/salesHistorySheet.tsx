import { useLayoutEffect, useRef } from "react";
import type { SalesHistoryState } from "../../core/salesHistory/salesHistoryView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { OpenRows, useSaleFocus } from "../shop/openRows";
import { HistoryFilters } from "./historyFilters";

/** Sheet with past checkouts, refunds and exchanges made by anyone in the organization. */
export function SalesHistorySheet({ history }: { readonly history: SalesHistoryState }) {
  const { isDemo, message, problem, notSetUp, rows, more } = history;
  const field = useRef<HTMLInputElement>(null);

  useLayoutEffect(() => field.current?.focus(), []);
  useSaleFocus(rows.length > 0);

  return (
    <ListSheet
      {...history}
      title="Sales history"
      filters={message === null && <HistoryFilters {...history} firstField={field} />}
      moreButton={more ? { label: "Show older", onMore: () => send("moreSalesHistory") } : null}
      onClose={() => send("closeSalesHistory")}
    >
      {isDemo && <p className="caption">Demo history: your demo checkouts and refunds, and made-up past sales.</p>}
      {problem && (
        <p className="caption warning" data-news="problem">
          {problem}
        </p>
      )}
      {notSetUp.map(text => (
        <p key={text} className="caption">
          {text}
        </p>
      ))}
      {rows.length > 0 && <OpenRows rows={rows} onOpen={id => send("openSalesHistoryEntry", id)} />}
    </ListSheet>
  );
}
