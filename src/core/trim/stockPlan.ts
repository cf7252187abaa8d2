import { type Pieces, thousandths, totalLength } from "./inches";

/** Trim is sold in sticks of 8 feet. */
export const TRIM_PIECE_LENGTH = 96;
export const TRIM_WASTE_PERCENT = 10;

// Sticks are cut and filled in whole thousandths of an inch, in which every sum is exact.
const STICK = thousandths(TRIM_PIECE_LENGTH);
/** What the saw takes between two cuts. */
const KERF = thousandths(0.125);
/** What nobody can measure. */
const TOLERANCE = 1;
/** Each cut is counted with a kerf, and the first on a stick has none. */
const ROOM_ON_A_STICK = STICK + KERF + TOLERANCE;

export interface TrimStockPlan {
  readonly installedLength: number;
  /** Longest first. None is longer than a stick. */
  readonly cuts: readonly Pieces[];
  /** How many sticks the cuts take. */
  readonly boards: number;
  /** How many to buy: those, or more where the allowance for waste asks for it. */
  readonly quantity: number;
}

/** Sticks that follow each other and have the same room left. */
interface Boards {
  readonly room: number;
  readonly count: number;
}

/** Its cost grows with the number of different lengths, not with how many there are of each. */
export function planTrimStock(lengths: readonly Pieces[]): TrimStockPlan {
  const installedLength = totalLength(lengths);
  const cuts = longestFirst(lengths.flatMap(cutToSticks));
  const boards = cuts.reduce(packed, []).reduce((sum, { count }) => sum + count, 0);
  const allowance = Math.ceil((thousandths(installedLength) * (100 + TRIM_WASTE_PERCENT)) / (100 * STICK));
  return { installedLength, cuts, boards, quantity: Math.max(boards, allowance) };
}

/** Whole sticks, and the rest. */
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

/** Each cut goes on the first stick that has room for it. At worst each takes a new one. */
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

/** The sticks that get all that fits, the one that gets the last few, and those that get none. */
function filled({ room, count }: Boards, size: number, cuts: number): readonly Boards[] {
  const onEach = Math.floor(room / size);
  const [full, begun] = [Math.floor(cuts / onEach), Math.ceil(cuts / onEach)];
  return [
    { room: room - onEach * size, count: full },
    { room: room - (cuts % onEach) * size, count: begun - full },
    { room, count: count - begun },
  ];
}
