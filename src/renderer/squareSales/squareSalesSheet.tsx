import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { ClaimSheet } from "./claimSheet";
import { SquareLists } from "./squareLists";

/** The lists of Square's sales, or what can be claimed for one document. */
export function SquareSalesSheet({ square }: { readonly square: SquareSalesState }) {
  return square.claim ? <ClaimSheet square={square} claim={square.claim} /> : <SquareLists square={square} />;
}
