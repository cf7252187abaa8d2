import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { NamedRow } from "../shop/namedRow";
import { RowTexts } from "../shop/rowTexts";
import { Held } from "./held";

/** Shows unfinished requests and errors about Square transactions that aren't in the visible list. */
export function UnlistedRows({ square: { unlisted } }: { readonly square: SquareSalesState }) {
  if (unlisted.length === 0) return null;
  return (
    <ul className="shop-rows square-unlisted line-above">
      {unlisted.map(row => (
        <NamedRow key={row.id} id={row.id} name={row.title}>
          <RowTexts title={row.title} tone="warning" />
          <Held row={row} />
        </NamedRow>
      ))}
    </ul>
  );
}
