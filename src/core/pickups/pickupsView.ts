import type { ListFrame } from "../shop/listFrame";
import type { PickupSection, PickupState } from "./pickup";
import type { PickupAction } from "./pickupAction";

export interface PickupsState extends ListFrame {
  readonly isDemo: boolean;
  readonly intro: string | null;
  readonly truncated: string | null;
  readonly holds: number;
  /** Result of the user's last action, such as "SO-501, Ann Smith: Picked up". */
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
  /** Sales order ID. */
  readonly id: string;
  readonly revision: number;
  readonly number: string;
  /** Number and customer for screen readers, such as "SO-501, Ann Smith". */
  readonly name: string;
  readonly customer: string;
  readonly date: string;
  readonly state: PickupState;
  readonly label: string;
  readonly hold: string | null;
  readonly pickedUp: string | null;
  readonly error: string | null;
  /** Text such as "Holding…" while an action is pending. */
  readonly busy: string | null;
  readonly notice: string | null;
  readonly actions: readonly { readonly action: PickupAction; readonly label: string }[];
}

export interface PickupsIntents {
  showPickups(): void;
  closePickups(): void;
  refreshPickups(): void;
  /**
   * Takes an action on a pickup. `reason` is null unless the action is a hold. `revision` is the version of the pickup
   * that the user saw.
   */
  pickupAction(salesOrderID: string, action: PickupAction, reason: string | null, revision: number): void;
}
