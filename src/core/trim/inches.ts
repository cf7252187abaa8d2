/** Pieces of one length, in inches. They are counted, never listed: one line of a quote may hold 99,999 cabinets. */
export interface Pieces {
  readonly length: number;
  readonly count: number;
}

/** Lengths count to a thousandth of an inch. */
export function thousandths(inches: number): number {
  return Math.round(inches * 1000);
}

export function roundInches(inches: number): number {
  return thousandths(inches) / 1000;
}

export function totalLength(pieces: readonly Pieces[]): number {
  return roundInches(pieces.reduce((sum, { length, count }) => sum + length * count, 0));
}

/** "126.5″" */
export function formatInches(inches: number): string {
  return `${roundInches(inches)}″`;
}

/** "10′ 6.5″" */
export function formatFeet(inches: number): string {
  const length = roundInches(inches);
  return `${Math.floor(length / 12)}′ ${formatInches(length % 12)}`;
}
