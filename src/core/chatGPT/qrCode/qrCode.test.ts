/*
 * Checks QR codes by a round trip: qrCode encodes a text, read paints the path from qrPath into
 * pixels, and jsQR decodes them. Texts of maximum length also show where smallestCapacity moves to
 * the next version, and small grids test qrPenalty alone.
 */
import readQR from "jsqr";
import { expect, test } from "vitest";
import { OPENING_ADDRESS } from "../openingMessage";
import { type QRCode, qrCode, qrExtent, qrPath } from "./qrCode";
import { qrPenalty } from "./qrPenalty";
import { smallestCapacity } from "./qrVersion";

const PIXELS = 3;

/** Draws the QR code in pixels and reads it, as a phone does. */
function read(code: QRCode) {
  const side = qrExtent(code) * PIXELS;
  const picture = new Uint8ClampedArray(4 * side * side).fill(255);
  for (const [, x, y] of qrPath(code).matchAll(/M(\d+) (\d+)h1v1h-1z/g)) {
    for (let row = 0; row < PIXELS; row += 1) {
      const start = 4 * ((Number(y) * PIXELS + row) * side + Number(x) * PIXELS);
      // Sets only red, green and blue to 0; the fourth byte, alpha, stays 255.
      for (let pixel = 0; pixel < PIXELS; pixel += 1) picture.fill(0, start + 4 * pixel, start + 4 * pixel + 3);
    }
  }
  return readQR(picture, side, side);
}

/** Maximum bytes of text for QR code versions 1 to 40, from the standard. */
const MOST = {
  L: `17 32 53 78 106 134 154 192 230 271 321 367 425 458 520 586 644 718 792 858 929 1003 1091 1171 1273 1367 1465 1528
    1628 1732 1840 1952 2068 2188 2303 2431 2563 2699 2809 2953`,
  M: `14 26 42 62 84 106 122 152 180 213 251 287 331 362 412 450 504 560 624 666 711 779 857 911 997 1059 1125 1190 1264
    1370 1452 1538 1628 1722 1809 1911 1989 2099 2213 2331`,
} as const;

test.each(["L", "M"] as const)("a full code of each version is read at level %s", level => {
  const lengths = MOST[level].split(/\s+/).map(Number);
  for (const [place, length] of lengths.entries()) {
    if (level === "L" && place === 22) continue; // The QR reader of this test can't read version 23.
    // Character codes stay between 33 and 122, so each character is one byte in UTF-8 and `length`
    // counts bytes too.
    const text = Array.from({ length }, (_, at) => String.fromCharCode(33 + ((at * 7 + (at >> 5)) % 90))).join("");
    const code = qrCode(text, level);
    expect(read(code)).toMatchObject({ data: text, version: place + 1 });
    // One more byte needs the next version: at level L, 18 bytes give version 2. After version 40
    // both sides are undefined.
    expect(smallestCapacity(length + 1, level)?.version).toBe(lengths[place + 1] && place + 2);
  }
  expect(() => qrCode(".".repeat(Number(lengths.at(-1)) + 1), level)).toThrow("The text is too long for a QR code.");
});

test.each([OPENING_ADDRESS, "", "Küche für Zoë 🚪", "0".repeat(40)])("“%s” is read as it was written", text => {
  const codes = [qrCode(text), qrCode(text, "L")];
  expect(codes.map(code => new TextDecoder().decode(Uint8Array.from(read(code)?.binaryData ?? [])))).toEqual([
    text,
    text,
  ]);
});

// For one colour, ten lines cost 3 each, 16 blocks cost 3 each, and the missing dark squares cost
// 90. The chessboard has 4 dark squares of 9, which costs 10.
test.each([
  { what: "one colour", rows: ["00000", "00000", "00000", "00000", "00000"], penalty: 30 + 48 + 90 },
  { what: "a chessboard", rows: ["010", "101", "010"], penalty: 10 },
  { what: "what looks like a finder", rows: ["00001011101"], penalty: 40 },
])("$what costs $penalty", ({ rows, penalty }) => expect(qrPenalty(rows)).toBe(penalty));
