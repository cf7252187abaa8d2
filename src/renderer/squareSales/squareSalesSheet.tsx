import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { ClaimSheet } from "./claimSheet";
import { SquareLists } from "./squareLists";

/**
 * Shows the lists of all Square sales. While the user is choosing a sale as the payment of an invoice or quote, shows
 * only the sales to choose from.
 */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return square.claim ? <ClaimSheet square={square} claim={square.claim} /> : <SquareLists square={square} />;
}
