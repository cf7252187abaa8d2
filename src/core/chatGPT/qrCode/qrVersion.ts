/** Error-correction level. About 7 % (L) or 15 % (M) of the code may be damaged. */
export type QRLevel = "L" | "M";

const VERSIONS = 40;

/** Number of blocks for each size of QR code. Damage is corrected block by block. */
const BLOCKS: { readonly [Level in QRLevel]: readonly number[] } = {
  L: listed(`1 1 1 1 1 2 2 2 2 4  4 4 4 4 6 6 6 6 7 8  8 9 9 10 12 12 12 13 14 15
    16 17 18 19 19 20 21 22 24 25`),
  M: listed(`1 1 1 2 2 4 4 4 5 5  5 8 9 9 10 10 11 13 14 16  17 17 18 20 21 23 25 26 28 29
    31 33 35 37 38 40 43 45 47 49`),
};
const CHECK_BYTES: { readonly [Level in QRLevel]: readonly number[] } = {
  L: listed(`7 10 15 20 26 18 20 24 30 18  20 24 26 30 22 24 28 30 28 28  28 28 30 30 26 28 30 30 30 30
    30 30 30 30 30 30 30 30 30 30`),
  M: listed(`10 16 26 18 24 16 18 22 22 26  30 22 22 24 24 28 28 26 26 26  26 28 28 28 28 28 28 28 28 28
    28 28 28 28 28 28 28 28 28 28`),
};

/** Capacity of a QR code of one size and error-correction level. */
export interface QRCapacity {
  /** Size of the QR code, from 1 to 40. */
  readonly version: number;
  readonly blocks: number;
  /** Error-correction bytes of each block. */
  readonly checkBytes: number;
  /** Total of all blocks, without the error-correction bytes. */
  readonly dataBytes: number;
}

/** Smallest size that can hold `length` bytes of text. Null if the text is too long. */
export function smallestCapacity(length: number, level: QRLevel): QRCapacity | null {
  for (let version = 1; version <= VERSIONS; version += 1) {
    const capacity = capacityOf(version, level);
    if (4 + countBits(version) + 8 * length <= 8 * capacity.dataBytes) return capacity;
  }
  return null;
}

/** Number of bits that store the length of the text. */
export function countBits(version: number): number {
  return version < 10 ? 8 : 16;
}

export function sizeOf(version: number): number {
  return 4 * version + 17;
}

/** Rows and columns of the small alignment patterns, by which scanners correct a distorted picture. */
export function alignmentCentres(version: number): readonly number[] {
  if (version === 1) return [];
  const last = sizeOf(version) - 7;
  const gaps = Math.floor(version / 7) + 1;
  const step = version === 32 ? 26 : 2 * Math.ceil((last - 6) / (2 * gaps));
  return [6, ...Array.from({ length: gaps }, (_, place) => last - step * (gaps - 1 - place))];
}

function capacityOf(version: number, level: QRLevel): QRCapacity {
  const blocks = BLOCKS[level][version - 1] ?? 0;
  const checkBytes = CHECK_BYTES[level][version - 1] ?? 0;
  return { version, blocks, checkBytes, dataBytes: Math.floor(freeModules(version) / 8) - blocks * checkBytes };
}

/** Number of squares that are free for data, outside all fixed patterns. */
function freeModules(version: number): number {
  const centres = alignmentCentres(version).length;
  const alignment = centres === 0 ? 0 : (25 * centres - 10) * centres - 55;
  return (16 * version + 128) * version + 64 - alignment - (version < 7 ? 0 : 36);
}

function listed(numbers: string): readonly number[] {
  return numbers.split(/\s+/).map(Number);
}
