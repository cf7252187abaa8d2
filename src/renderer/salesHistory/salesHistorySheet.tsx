import type { SalesHistoryState } from "../../core/salesHistory/salesHistoryView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";

export function SalesHistorySheet({ history }: { readonly history: SalesHistoryState }) {
  return (
    <ListSheet {...history} title="Sales history" onClose={() => send("closeSalesHistory")}>
      {null}
    </ListSheet>
  );
}
