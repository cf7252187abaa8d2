import { SquareHold } from "./squareHold";

/** What this computer holds of one organization. */
export interface SquareHolds {
  readonly byKey: ReadonlyMap<string, SquareHold>;
  /** The organization's service has shown that it keeps operations. */
  readonly operations: boolean;
  /** It has answered like one that doesn't. */
  readonly legacy: boolean;
}

const NONE: SquareHolds = { byKey: new Map(), operations: false, legacy: false };

export const SquareHolds = {
  none: NONE,

  isEmpty: ({ byKey, operations, legacy }: SquareHolds): boolean => byKey.size === 0 && !operations && !legacy,

  with: (holds: SquareHolds, hold: SquareHold): SquareHolds => ({
    ...holds,
    byKey: new Map(holds.byKey).set(hold.key, hold),
  }),

  without(holds: SquareHolds, key: string): SquareHolds {
    const byKey = new Map(holds.byKey);
    byKey.delete(key);
    return { ...holds, byKey };
  },

  /** Another claim of the same sale, or for the same document. Until it is known how that ends, this one has to wait. */
  rivalOf(holds: SquareHolds, hold: SquareHold): SquareHold | null {
    if (!SquareHold.pays(hold)) return null;
    const target = SquareHold.target(hold);
    const isRival = (other: SquareHold) =>
      SquareHold.sale(other) === SquareHold.sale(hold)
        ? SquareHold.isClaim(hold) && SquareHold.mayPay(other) // Whoever finishes a claim knows of it.
        : target !== null && SquareHold.mayPay(other, target);
    return [...holds.byKey.values()].find(other => other.key !== hold.key && isRival(other)) ?? null;
  },

  /** Whatever either holds is held. What both hold is as the first has it. */
  joined: (first: SquareHolds, second: SquareHolds): SquareHolds => ({
    byKey: new Map([...second.byKey, ...first.byKey]),
    operations: first.operations || second.operations,
    legacy: first.legacy || second.legacy,
  }),
};
