import type { SquareSection as SquareState } from "../../core/paymentLinks/paymentLinksView";

export function SquareSection({ square: _square }: { readonly square: SquareState }) {
  return null;
}
