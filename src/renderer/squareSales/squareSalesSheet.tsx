import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { ClaimSheet } from "./claimSheet";
import { SquareLists } from "./squareLists";

/** Shows all Square sales, or lets the user choose one as the payment of an invoice or quote. */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return square.claim ? <ClaimSheet square={square} claim={square.claim} /> : <SquareLists square={square} />;
}
