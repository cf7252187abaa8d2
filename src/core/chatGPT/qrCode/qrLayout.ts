import { alignmentCentres, type QRLevel, sizeOf } from "./qrVersion";

const LEVEL_BITS = { L: 0b01, M: 0b00 };
const FORMAT_DIVISOR = 0x537;
const FORMAT_MASK = 0x5412;
const VERSION_DIVISOR = 0x1f25;

/** Patterns that invert part of the squares, so that no large area has a single colour. */
const MASKS: readonly ((x: number, y: number) => boolean)[] = [
  (x, y) => (x + y) % 2 === 0,
  (_, y) => y % 2 === 0,
  x => x % 3 === 0,
  (x, y) => (x + y) % 3 === 0,
  (x, y) => (Math.floor(x / 3) + Math.floor(y / 2)) % 2 === 0,
  (x, y) => ((x * y) % 2) + ((x * y) % 3) === 0,
  (x, y) => (((x * y) % 2) + ((x * y) % 3)) % 2 === 0,
  (x, y) => (((x + y) % 2) + ((x * y) % 3)) % 2 === 0,
];

/** QR code with each of the eight masks, as rows of "1" for dark and "0" for light. */
export function layouts(version: number, level: QRLevel, bytes: Uint8Array): readonly (readonly string[])[] {
  return MASKS.map((_, mask) => new Layout(version).with(level, mask, bytes));
}

class Layout {
  private readonly size: number;
  private readonly modules: (boolean | undefined)[][];

  constructor(private readonly version: number) {
    this.size = sizeOf(version);
    this.modules = Array.from({ length: this.size }, () => new Array(this.size));
  }

  with(level: QRLevel, mask: number, bytes: Uint8Array): readonly string[] {
    this.drawTiming();
    this.drawFinders();
    this.drawAlignment();
    this.drawFormat(withRemainder((LEVEL_BITS[level] << 3) | mask, 10, FORMAT_DIVISOR) ^ FORMAT_MASK);
    if (this.version >= 7) this.drawVersion(withRemainder(this.version, 12, VERSION_DIVISOR));
    this.drawData(bytes, MASKS[mask] ?? (() => false));
    return this.modules.map(row => row.map(Number).join(""));
  }

  private set(x: number, y: number, isDark: boolean): void {
    const row = this.modules[y];
    if (row && x >= 0 && x < this.size) row[x] = isDark;
  }

  /** Draws square rings around a centre. `light` lists the distances from the centre at which a ring is light. */
  private drawRings(centreX: number, centreY: number, radius: number, light: readonly number[]): void {
    for (let y = -radius; y <= radius; y += 1) {
      for (let x = -radius; x <= radius; x += 1) {
        this.set(centreX + x, centreY + y, !light.includes(Math.max(Math.abs(x), Math.abs(y))));
      }
    }
  }

  private drawTiming(): void {
    for (let place = 0; place < this.size; place += 1) {
      this.set(6, place, place % 2 === 0);
      this.set(place, 6, place % 2 === 0);
    }
  }

  private drawFinders(): void {
    const far = this.size - 4;
    for (const [x, y] of [[3, 3] as const, [far, 3] as const, [3, far] as const]) this.drawRings(x, y, 4, [2, 4]);
  }

  private drawAlignment(): void {
    const centres = alignmentCentres(this.version);
    const far = this.size - 7;
    for (const x of centres) {
      for (const y of centres) {
        const isFinder = (x === 6 && y === 6) || (x === 6 && y === far) || (x === far && y === 6);
        if (!isFinder) this.drawRings(x, y, 2, [1]);
      }
    }
  }

  /** Draws the format bits twice: around the top left finder pattern, and beside the other two. */
  private drawFormat(bits: number): void {
    const { size } = this;
    const around = [0, 1, 2, 3, 4, 5, 7, 8];
    for (let bit = 0; bit < 15; bit += 1) {
      const isDark = isSet(bits, bit);
      if (bit < 8) this.set(8, around[bit] ?? 0, isDark);
      else this.set(around[14 - bit] ?? 0, 8, isDark);
      if (bit < 8) this.set(size - 1 - bit, 8, isDark);
      else this.set(8, size - 15 + bit, isDark);
    }
    this.set(8, size - 8, true);
  }

  private drawVersion(bits: number): void {
    for (let bit = 0; bit < 18; bit += 1) {
      const [near, far] = [Math.floor(bit / 3), this.size - 11 + (bit % 3)];
      this.set(far, near, isSet(bits, bit));
      this.set(near, far, isSet(bits, bit));
    }
  }

  /** Draws the data into the squares that are still free. Inverts the squares for which `isTurned` returns true. */
  private drawData(bytes: Uint8Array, isTurned: (x: number, y: number) => boolean): void {
    const { size } = this;
    let bit = 0;
    for (let right = size - 1; right > 0; right -= right === 8 ? 3 : 2) {
      const isUpward = ((right + 1) & 2) === 0;
      for (let step = 0; step < size; step += 1) {
        const y = isUpward ? size - 1 - step : step;
        for (const x of [right, right - 1]) {
          if (this.modules[y]?.[x] !== undefined) continue;
          this.set(x, y, isSet(bytes[bit >> 3] ?? 0, 7 - (bit & 7)) !== isTurned(x, y));
          bit += 1;
        }
      }
    }
  }
}

/** Appends error-correction bits: the remainder of a polynomial division. */
function withRemainder(bits: number, length: number, divisor: number): number {
  let rest = bits << length;
  for (let bit = 31 - Math.clz32(rest); bit >= length; bit -= 1) {
    if (isSet(rest, bit)) rest ^= divisor << (bit - length);
  }
  return (bits << length) | rest;
}

function isSet(bits: number, bit: number): boolean {
  return ((bits >> bit) & 1) === 1;
}
