/*
 * Fills the shared `ListSheet` with checkout rows and sends its refresh, close and "older" presses
 * to the app. It keeps no rows itself, so older ones appear when a longer `list` is passed in.
 */
import type { CheckoutListState } from "../../core/checkout/checkoutView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { RowTexts } from "../shop/rowTexts";

/** Sheet with the checkouts of all users. */
export function CheckoutList({ list }: { readonly list: CheckoutListState }) {
  // The whole `list` is also spread into `ListSheet`, before the named props, which therefore win
  // over fields of the same name.
  const { notLive, more, rows } = list;
  return (
    <ListSheet
      {...list}
      title="Checkouts"
      moreButton={more ? { label: "Show older checkouts", onMore: () => send("moreCheckouts") } : null}
      onRefresh={() => send("refreshCheckouts")}
      onClose={() => send("closeCheckouts")}
    >
      {notLive && <p className="caption">{notLive}</p>}
      {rows.length > 0 && (
        <ul className="shop-rows">
          {rows.map(({ id, ...texts }) => (
            <li key={id} className="row shop-row selectable">
              <RowTexts {...texts} />
            </li>
          ))}
        </ul>
      )}
    </ListSheet>
  );
}
