import type { SquareSalesState } from "../../core/squareSales/squareSalesView";
import { NamedRow } from "../shop/namedRow";
import { Held } from "./held";

/** What the person still has to know of sales and items that have left the list. */
export function UnlistedRows({ square: { unlisted } }: { readonly square: SquareSalesState }) {
  if (unlisted.length === 0) return null;
  return (
    <ul className="square-rows square-unlisted lines-between line-above">
      {unlisted.map(row => (
        <NamedRow key={row.id} id={row.id} name={row.title} class="selectable">
          <strong>{row.title}</strong>
          <Held row={row} />
        </NamedRow>
      ))}
    </ul>
  );
}
