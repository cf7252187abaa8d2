import type { CheckoutListRow, CheckoutListState } from "../../core/checkout/checkoutView";
import { Amount } from "../controls/controls";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { StateBadge } from "../shop/stateBadge";

/** Every checkout, on every device. */
export function CheckoutList({ list }: { readonly list: CheckoutListState }) {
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
        <ul className="figure-rows lines-between selectable">
          {rows.map(row => (
            <Checkout key={row.id} row={row} />
          ))}
        </ul>
      )}
    </ListSheet>
  );
}

function Checkout({ row: { title, stateTitle, tone, detail, problem, charge } }: { readonly row: CheckoutListRow }) {
  return (
    <li>
      <p>
        <strong className="document-number">{title}</strong> <StateBadge tone={tone} title={stateTitle} />
      </p>
      <strong className="figure">
        <Amount text={charge} />
      </strong>
      <div className="caption section-details">
        <p>{detail}</p>
        {problem && <p className="warning">{problem}</p>}
      </div>
    </li>
  );
}
