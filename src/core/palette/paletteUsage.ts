import { objectValue } from "../values/json";

export const PALETTE_USAGE_KEEP = 60;

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/** Weight of a command by the age of its last use: [maximum age in ms, weight]. */
const WEIGHTS = [
  [HOUR, 4],
  [DAY, 3],
  [7 * DAY, 2],
  [30 * DAY, 1],
] as const;
const OLD_WEIGHT = 0.25;

export interface PaletteUse {
  readonly count: number;
  /** Time of the last use, in ms since 1970. */
  readonly last: number;
}

/** How often and when each command was used, by command ID. Saved in a file in this form. */
export type PaletteUsage = { readonly [id: string]: PaletteUse };

/** Score of a command. Higher if the command was used more often or more recently. */
export function frecency(use: PaletteUse | undefined, now: number): number {
  if (!use || use.count <= 0) return 0;
  const [, weight = OLD_WEIGHT] = WEIGHTS.find(([age]) => now - use.last < age) ?? [];
  return Math.log2(1 + use.count) * weight;
}

export const PaletteUsage = {
  /** Counts one more use of a command. If the list is full, the command with the lowest `frecency` is dropped. */
  record(usage: PaletteUsage, id: string, now: number): PaletteUsage {
    const { [id]: before, ...others } = usage;
    const kept = Object.entries(others)
      .sort(([, one], [, other]) => frecency(other, now) - frecency(one, now) || other.last - one.last)
      .slice(0, PALETTE_USAGE_KEEP - 1);
    return Object.fromEntries([[id, { count: Math.max(0, before?.count ?? 0) + 1, last: now }], ...kept]);
  },

  /** Reads the saved file, and skips damaged entries. */
  decode(saved: unknown): PaletteUsage {
    const uses = Object.entries(objectValue(saved) ?? {}).flatMap(([id, value]) => {
      const use = validUse(value);
      return use ? [[id, use] as const] : [];
    });
    return Object.fromEntries(uses);
  },
};

function validUse(value: unknown): PaletteUse | null {
  const { count, last } = objectValue(value) ?? {};
  if (typeof count !== "number" || typeof last !== "number") return null;
  return Number.isInteger(count) && Number.isFinite(last) ? { count, last } : null;
}
