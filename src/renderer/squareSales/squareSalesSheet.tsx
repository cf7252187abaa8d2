import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";

/** The sales of Square Register, and those that somebody has to look at. */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return (
    <ListSheet {...square} title="Square sales" onClose={() => send("closeSquareSales")}>
      {null}
    </ListSheet>
  );
}
