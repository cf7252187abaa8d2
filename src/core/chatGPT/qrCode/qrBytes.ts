import { countBits, type QRCapacity } from "./qrVersion";

const BYTE_MODE = 0b0100;
const PADDING = [0xec, 0x11];
/** Polynomial x⁸ + x⁴ + x³ + x² + 1, on which the error correction of QR codes is based. */
const FIELD = 0x11d;

/** Bytes of a QR code in drawing order: the first byte of each block, then the second of each, and so on. */
export function qrBytes(text: Uint8Array, capacity: QRCapacity): Uint8Array {
  const { blocks, checkBytes } = capacity;
  const divisor = generator(checkBytes);
  const data = split(dataBytes(text, capacity), blocks);
  const checks = data.map(block => remainder(block, divisor));
  return Uint8Array.from([...interleaved(data), ...interleaved(checks)]);
}

function dataBytes(text: Uint8Array, capacity: QRCapacity): Uint8Array {
  const bits = [
    BYTE_MODE.toString(2).padStart(4, "0"),
    text.length.toString(2).padStart(countBits(capacity.version), "0"),
    ...Array.from(text, byte => byte.toString(2).padStart(8, "0")),
  ].join("");
  const ended = bits + "0000".slice(0, 8 * capacity.dataBytes - bits.length);
  const bytes = ended.match(/.{1,8}/g)?.map(byte => Number.parseInt(byte.padEnd(8, "0"), 2)) ?? [];
  return Uint8Array.from(
    { length: capacity.dataBytes },
    (_, place) => bytes[place] ?? PADDING[(place - bytes.length) % 2] ?? 0,
  );
}

/** If the bytes can't be divided evenly, the last blocks get one more byte each. */
function split(bytes: Uint8Array, blocks: number): readonly Uint8Array[] {
  const length = Math.floor(bytes.length / blocks);
  const short = blocks - (bytes.length % blocks);
  const start = (block: number) => block * length + Math.max(0, block - short);
  return Array.from({ length: blocks }, (_, block) => bytes.subarray(start(block), start(block + 1)));
}

function interleaved(blocks: readonly Uint8Array[]): readonly number[] {
  const longest = blocks.at(-1)?.length ?? 0;
  return Array.from({ length: longest }, (_, place) => blocks.flatMap(block => block[place] ?? [])).flat();
}

/** Divisor for the error correction: coefficients of (x - 2⁰)(x - 2¹)…, highest power first. The leading 1 is left out. */
function generator(degree: number): Uint8Array {
  let product = Uint8Array.of(1);
  for (let power = 0, root = 1; power < degree; power += 1, root = times(root, 2)) {
    const before = product;
    product = Uint8Array.from(
      { length: before.length + 1 },
      (_, place) => (before[place] ?? 0) ^ times(before[place - 1] ?? 0, root),
    );
  }
  return product.subarray(1);
}

/** Error-correction bytes of a block: the remainder of a polynomial division. */
function remainder(block: Uint8Array, divisor: Uint8Array): Uint8Array {
  let rest = new Uint8Array(divisor.length);
  for (const byte of block) {
    const factor = byte ^ (rest[0] ?? 0);
    rest = divisor.map((coefficient, place) => (rest[place + 1] ?? 0) ^ times(coefficient, factor));
  }
  return rest;
}

function times(left: number, right: number): number {
  let product = 0;
  for (let bit = 7; bit >= 0; bit -= 1) {
    product = (product << 1) ^ (product & 0x80 ? FIELD : 0) ^ ((left >> bit) & 1 ? right : 0);
  }
  return product;
}
