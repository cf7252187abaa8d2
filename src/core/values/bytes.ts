/** Converts each character to one byte, keeping only its lowest 8 bits. */
export function ascii(text: string): Uint8Array {
  return new Uint8Array(text.length).map((_, place) => text.charCodeAt(place));
}

export function concat(parts: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let end = 0;
  for (const part of parts) {
    bytes.set(part, end);
    end += part.length;
  }
  return bytes;
}

export function beginsWith(bytes: Uint8Array, start: Uint8Array): boolean {
  return start.every((byte, place) => bytes[place] === byte);
}

/**
 * Creates a view of exactly these bytes. `bytes.buffer` may contain other data too, because Node's arrays often share a
 * buffer.
 */
export function viewOf(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
}
