import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { ClaimSheet } from "./claimSheet";
import { SquareLists } from "./squareLists";

/**
 * While the user is choosing a sale for a document, shows the sales that can pay it. Otherwise shows the lists of all
 * Square sales.
 */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return square.claim ? <ClaimSheet square={square} claim={square.claim} /> : <SquareLists square={square} />;
}
