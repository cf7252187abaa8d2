import { qrBytes } from "./qrBytes";
import { layouts } from "./qrLayout";
import { qrPenalty } from "./qrPenalty";
import { type QRLevel, smallestCapacity } from "./qrVersion";

/** Width of the light border that scanners need, in modules (the small squares of a QR code). */
const MARGIN = 4;

export interface QRCode {
  /** Rows from top to bottom, with "1" for a dark square and "0" for a light one. */
  readonly rows: readonly string[];
}

/** Smallest QR code for a text. Throws if the text is too long. */
export function qrCode(text: string, level: QRLevel = "M"): QRCode {
  const bytes = new TextEncoder().encode(text);
  const capacity = smallestCapacity(bytes.length, level);
  if (!capacity) throw new Error("The text is too long for a QR code.");
  const masked = layouts(capacity.version, level, qrBytes(bytes, capacity));
  const [best] = masked.map(rows => ({ rows, penalty: qrPenalty(rows) })).sort((a, b) => a.penalty - b.penalty);
  return { rows: best?.rows ?? [] };
}

/** Width and height of the picture in modules, including the light border. */
export function qrExtent({ rows }: QRCode): number {
  return rows.length + 2 * MARGIN;
}

/** SVG path of the dark squares, for a light background of `qrExtent` × `qrExtent`. */
export function qrPath({ rows }: QRCode): string {
  const module = (isDark: boolean, x: number, y: number) => (isDark ? `M${x + MARGIN} ${y + MARGIN}h1v1h-1z` : "");
  return rows.map((row, y) => Array.from(row, (bit, x) => module(bit === "1", x, y)).join("")).join("");
}
