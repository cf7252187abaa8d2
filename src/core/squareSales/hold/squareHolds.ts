import { SquareHold } from "./squareHold";

/** Unfinished requests for Square sales of one organization, stored on this computer. */
export interface SquareHolds {
  readonly byKey: ReadonlyMap<string, SquareHold>;
  /** True once the service has shown that it can report the status of requests. */
  readonly operations: boolean;
  /** True once the service has responded like an old version that can't report the status of requests. */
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

  /** Finds another unfinished request for the same sale or document. While its outcome is unknown, `hold` can't be sent. */
  rivalOf(holds: SquareHolds, hold: SquareHold): SquareHold | null {
    if (!SquareHold.pays(hold)) return null;
    const target = SquareHold.target(hold);
    const isRival = (other: SquareHold) =>
      SquareHold.sale(other) === SquareHold.sale(hold)
        ? SquareHold.isClaim(hold) && SquareHold.mayPay(other) // Finishing a stopped claim isn't blocked by that claim.
        : target !== null && SquareHold.mayPay(other, target);
    return [...holds.byKey.values()].find(other => other.key !== hold.key && isRival(other)) ?? null;
  },

  /** Merges two sets of requests. If a request is in both, the version in `first` is used. */
  joined: (first: SquareHolds, second: SquareHolds): SquareHolds => ({
    byKey: new Map([...second.byKey, ...first.byKey]),
    operations: first.operations || second.operations,
    legacy: first.legacy || second.legacy,
  }),
};
