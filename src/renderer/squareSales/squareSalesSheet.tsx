import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { ClaimSheet } from "./claimSheet";
import { SquareLists } from "./squareLists";

/** Shows the claim sheet if the user is choosing a sale for a document, otherwise the lists of all Square sales. */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return square.claim ? <ClaimSheet square={square} claim={square.claim} /> : <SquareLists square={square} />;
}
