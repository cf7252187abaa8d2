import { qrBytes } from "./qrBytes";
import { layouts } from "./qrLayout";
import { qrPenalty } from "./qrPenalty";
import { type QRLevel, smallestCapacity } from "./qrVersion";

/** The light modules that a reader needs on every side. */
const MARGIN = 4;

/** A square of dark and light modules. */
export interface QRCode {
  /** From the top, each with a "1" for a dark module and a "0" for a light one. */
  readonly rows: readonly string[];
}

/** The smallest code for a text. Throws when the text is too long for any. */
export function qrCode(text: string, level: QRLevel = "M"): QRCode {
  const bytes = new TextEncoder().encode(text);
  const capacity = smallestCapacity(bytes.length, level);
  if (!capacity) throw new Error("The text is too long for a QR code.");
  const masked = layouts(capacity.version, level, qrBytes(bytes, capacity));
  const [best] = masked.map(rows => ({ rows, penalty: qrPenalty(rows) })).sort((a, b) => a.penalty - b.penalty);
  return { rows: best?.rows ?? [] };
}

/** The side of its picture in modules, with the margin. */
export function qrExtent({ rows }: QRCode): number {
  return rows.length + 2 * MARGIN;
}

/** The dark modules as the path of an SVG picture that is `qrExtent` wide and high and has a light ground. */
export function qrPath({ rows }: QRCode): string {
  const module = (isDark: boolean, x: number, y: number) => (isDark ? `M${x + MARGIN} ${y + MARGIN}h1v1h-1z` : "");
  return rows.map((row, y) => Array.from(row, (bit, x) => module(bit === "1", x, y)).join("")).join("");
}
