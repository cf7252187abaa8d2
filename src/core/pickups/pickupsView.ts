import type { ListFrame } from "../shop/listFrame";
import type { PickupSection, PickupState } from "./pickup";
import type { PickupAction } from "./pickupAction";

/** The sheet "Pickups". */
export interface PickupsState extends ListFrame {
  readonly isDemo: boolean;
  readonly intro: string | null;
  readonly truncated: string | null;
  /** How many pickups are on hold. */
  readonly holds: number;
  /** What was done last, and with which pickup. */
  readonly outcome: string | null;
  readonly sections: readonly PickupSectionState[];
}

export interface PickupSectionState {
  readonly section: PickupSection;
  readonly title: string;
  readonly empty: string | null;
  readonly rows: readonly PickupRow[];
}

export interface PickupRow {
  /** The sales order's. */
  readonly id: string;
  readonly revision: number;
  readonly number: string;
  /** What tells it from the others. */
  readonly name: string;
  readonly customer: string;
  readonly date: string;
  readonly state: PickupState;
  readonly label: string;
  readonly hold: string | null;
  readonly pickedUp: string | null;
  readonly error: string | null;
  /** What is under way. */
  readonly busy: string | null;
  readonly notice: string | null;
  readonly actions: readonly { readonly action: PickupAction; readonly label: string }[];
}

export interface PickupsIntents {
  showPickups(): void;
  closePickups(): void;
  refreshPickups(): void;
  /** The reason is for a hold, and null for all else. The revision is that of the row. */
  pickupAction(salesOrderID: string, action: PickupAction, reason: string | null, revision: number): void;
}
