import { type Pieces, thousandths, totalLength } from "./inches";

/** Length of the sticks in which trim is sold, in inches. */
export const TRIM_PIECE_LENGTH = 96;
export const TRIM_WASTE_PERCENT = 10;

// Calculates in whole thousandths of an inch, so that sums are exact.
const STICK = thousandths(TRIM_PIECE_LENGTH);
/** Width of a saw cut, in thousandths of an inch. */
const KERF = thousandths(0.125);
/** Difference too small to matter, in thousandths of an inch. */
const TOLERANCE = 1;
/**
 * Length of a stick of trim plus one saw cut, in thousandths of an inch. Every piece is counted with a saw cut, but the
 * last one needs none.
 */
const ROOM_ON_A_STICK = STICK + KERF + TOLERANCE;

export interface TrimStockPlan {
  readonly installedLength: number;
  /** Pieces of trim to cut, longest first. None is longer than `TRIM_PIECE_LENGTH`, the length in which trim is sold. */
  readonly cuts: readonly Pieces[];
  /** Number of full-length sticks of trim from which the pieces in `cuts` can be cut. */
  readonly boards: number;
  /** Number of full-length sticks of trim to buy, including an allowance for waste. */
  readonly quantity: number;
}

/**
 * Group of equal sticks of trim. `count` is the number of sticks, and `room` the unused length of each, in thousandths
 * of an inch.
 */
interface Boards {
  readonly room: number;
  readonly count: number;
}

/**
 * Plans how to cut trim from whole sticks. Equal lengths are handled together, because a quote may have thousands of
 * them.
 */
export function planTrimStock(lengths: readonly Pieces[]): TrimStockPlan {
  const installedLength = totalLength(lengths);
  const cuts = longestFirst(lengths.flatMap(cutToSticks));
  const boards = cuts.reduce(packed, []).reduce((sum, { count }) => sum + count, 0);
  const allowance = Math.ceil((thousandths(installedLength) * (100 + TRIM_WASTE_PERCENT)) / (100 * STICK));
  return { installedLength, cuts, boards, quantity: Math.max(boards, allowance) };
}

/** Splits a length into whole sticks and a shorter piece. */
function cutToSticks({ length, count }: Pieces): readonly Pieces[] {
  const sticks = Math.max(0, Math.ceil((thousandths(length) - STICK - TOLERANCE) / STICK));
  const rest = thousandths(length) - sticks * STICK;
  return [
    { length: TRIM_PIECE_LENGTH, count: sticks * count },
    { length: rest / 1000, count: rest > TOLERANCE ? count : 0 },
  ].filter(cuts => cuts.count > 0);
}

function longestFirst(cuts: readonly Pieces[]): readonly Pieces[] {
  const counts = new Map<number, number>();
  for (const { length, count } of cuts) counts.set(length, (counts.get(length) ?? 0) + count);
  return Array.from(counts, ([length, count]) => ({ length, count })).sort((left, right) => right.length - left.length);
}

/** Puts each cut on the first stick with enough room, or on a new stick. */
function packed(begun: readonly Boards[], cuts: Pieces): readonly Boards[] {
  const size = thousandths(cuts.length) + KERF;
  let left = cuts.count;
  const after = [...begun, { room: ROOM_ON_A_STICK, count: left }].flatMap(boards => {
    const taken = Math.min(left, Math.floor(boards.room / size) * boards.count);
    left -= taken;
    return taken === 0 ? [boards] : filled(boards, size, taken);
  });
  return after.filter(({ room, count }) => count > 0 && room < ROOM_ON_A_STICK);
}

/**
 * Plans to cut `cuts` equal pieces from a group of trim boards. Returns the full, partly used and unused boards as
 * groups.
 */
function filled({ room, count }: Boards, size: number, cuts: number): readonly Boards[] {
  const onEach = Math.floor(room / size);
  const [full, begun] = [Math.floor(cuts / onEach), Math.ceil(cuts / onEach)];
  return [
    { room: room - onEach * size, count: full },
    { room: room - (cuts % onEach) * size, count: begun - full },
    { room, count: count - begun },
  ];
}
