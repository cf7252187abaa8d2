/** Number of pieces that have the same length in inches. Not a list, because a quote line may have 99,999 cabinets. */
export interface Pieces {
  readonly length: number;
  readonly count: number;
}

/** Converts inches to whole thousandths, so that lengths can be added without rounding errors. */
export function thousandths(inches: number): number {
  return Math.round(inches * 1000);
}

export function roundInches(inches: number): number {
  return thousandths(inches) / 1000;
}

export function totalLength(pieces: readonly Pieces[]): number {
  return roundInches(pieces.reduce((sum, { length, count }) => sum + length * count, 0));
}

export function formatInches(inches: number): string {
  return `${roundInches(inches)}″`;
}

/** Text such as "10′ 6.5″". */
export function formatFeet(inches: number): string {
  const length = roundInches(inches);
  return `${Math.floor(length / 12)}′ ${formatInches(length % 12)}`;
}
