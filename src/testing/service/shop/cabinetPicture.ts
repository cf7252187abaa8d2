import { crc32, deflateSync } from "node:zlib";

const SIZE = 264;
const INCH = 6;
/** Shades of grey, from 0 to 255. */
const PAINT = { ground: 255, frame: 240, panel: 228, side: 205, top: 222, kick: 176, edge: 140, handle: 60 };

export function cabinetPicture(sku: string): Buffer {
  const [, kind = "", inches = "6"] = /^([A-Z-]*)(\d\d)?/.exec(sku) ?? [];
  const isWall = kind.startsWith("W");
  const width = Math.min(Math.max(Number(inches), 6), 36) * INCH;
  const height = (isWall ? 30 : 34) * INCH;
  const depth = isWall ? 14 : 28;
  const left = (SIZE - width - depth) / 2;
  const top = (SIZE - height + depth) / 2;
  const front = isWall ? height : height - 20;

  const sheet = new Sheet();
  for (let back = depth; back > 0; back -= 1) {
    const [x, y] = [left + back, top - back];
    sheet.fill(x, y, width, height, back === depth ? PAINT.edge : PAINT.side);
    if (back < depth) sheet.fill(x + 1, y, width - 2, 2, PAINT.top);
  }
  sheet.box(left, top, width, height, PAINT.kick);

  const drawers = isWall ? [] : kind === "DB" ? [40, 72, 72] : [40];
  let y = top;
  for (const drawer of drawers) {
    sheet.door(left, y, width, drawer);
    sheet.fill(left + width / 2 - 10, y + drawer / 2 - 2, 20, 4, PAINT.handle);
    y += drawer;
  }
  const rest = top + front - y;
  const leaves = rest === 0 ? 0 : width >= 24 * INCH ? 2 : 1;
  for (let leaf = 0; leaf < leaves; leaf += 1) {
    const x = left + (leaf * width) / leaves;
    sheet.door(x, y, width / leaves, rest);
    sheet.fill(leaf === 0 ? x + width / leaves - 8 : x + 4, isWall ? y + rest - 36 : y + 12, 4, 24, PAINT.handle);
  }
  return sheet.png();
}

class Sheet {
  /** Each row begins with a byte for its filter. 0 means no filter. */
  private readonly rows = Buffer.alloc((SIZE + 1) * SIZE);

  constructor() {
    this.fill(0, 0, SIZE, SIZE, PAINT.ground);
  }

  fill(x: number, y: number, width: number, height: number, shade: number): void {
    for (let row = y; row < y + height; row += 1) {
      const start = row * (SIZE + 1) + 1 + x;
      this.rows.fill(shade, start, start + width);
    }
  }

  box(x: number, y: number, width: number, height: number, shade: number): void {
    this.fill(x, y, width, height, PAINT.edge);
    this.fill(x + 2, y + 2, width - 4, height - 4, shade);
  }

  door(x: number, y: number, width: number, height: number): void {
    this.box(x, y, width, height, PAINT.frame);
    this.fill(x + 11, y + 11, width - 22, height - 22, PAINT.kick);
    this.fill(x + 13, y + 13, width - 25, height - 25, PAINT.panel);
  }

  png(): Buffer {
    const eightBitsOfGrey = Buffer.of(8, 0, 0, 0, 0);
    return Buffer.concat([
      Buffer.from("\x89PNG\r\n\x1a\n", "latin1"),
      chunk("IHDR", Buffer.concat([word(SIZE), word(SIZE), eightBitsOfGrey])),
      chunk("IDAT", deflateSync(this.rows)),
      chunk("IEND", Buffer.of()),
    ]);
  }
}

function chunk(name: string, data: Buffer): Buffer {
  const named = Buffer.concat([Buffer.from(name), data]);
  return Buffer.concat([word(data.length), named, word(crc32(named))]);
}

function word(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}
