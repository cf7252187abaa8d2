import type { PickupsState } from "../../core/pickups/pickupsView";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";

export function PickupsSheet({ pickups }: { readonly pickups: PickupsState }) {
  return (
    <ListSheet {...pickups} title="Pickups" onClose={() => send("closePickups")}>
      {null}
    </ListSheet>
  );
}
