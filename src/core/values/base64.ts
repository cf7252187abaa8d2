const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
const USUAL_ALPHABET = new TextEncoder().encode(`${ALPHABET.slice(0, 62)}+/`);
/** Six-bit value of each character, for both Base64 alphabets. */
const DIGITS = new Map([...ALPHABET, "+", "/"].map((character, place) => [character, place < 64 ? place : place - 2]));

/** Base64 for URLs, without "=" at the end. */
export function base64url(bytes: Uint8Array): string {
  let text = "";
  for (let bit = 0; bit < bytes.length * 8; bit += 6) {
    const place = Math.floor(bit / 8);
    const pair = ((bytes[place] ?? 0) << 8) | (bytes[place + 1] ?? 0);
    text += ALPHABET.charAt((pair >> (10 - (bit % 8))) & 0x3f);
  }
  return text;
}

/** Standard Base64. Collects bytes instead of text, because joining text would be too slow for pictures. */
export function base64(bytes: Uint8Array): string {
  const text = new Uint8Array(Math.ceil(bytes.length / 3) * 4);
  for (let from = 0, to = 0; from < bytes.length; from += 3, to += 4) {
    const bits = ((bytes[from] ?? 0) << 16) | ((bytes[from + 1] ?? 0) << 8) | (bytes[from + 2] ?? 0);
    text[to] = USUAL_ALPHABET[bits >> 18] ?? 0;
    text[to + 1] = USUAL_ALPHABET[(bits >> 12) & 0x3f] ?? 0;
    text[to + 2] = USUAL_ALPHABET[(bits >> 6) & 0x3f] ?? 0;
    text[to + 3] = USUAL_ALPHABET[bits & 0x3f] ?? 0;
  }
  return new TextDecoder().decode(text.fill("=".charCodeAt(0), Math.ceil((bytes.length * 4) / 3)));
}

/** Decodes text in Base64url. Null if the text isn't valid. */
export function fromBase64url(text: string): Uint8Array | null {
  if (text.length % 4 === 1 || !/^[\w-]*$/.test(text)) return null;
  return new Uint8Array(byteCount(text)).map((_, position) => byteAt(text, position));
}

/** Number of bytes in a Base64 text that has no "=" at the end. */
export function byteCount(text: string): number {
  return Math.floor((text.length * 3) / 4);
}

/** Decodes a single byte of a Base64 text. Returns 0 beyond the end. */
export function byteAt(text: string, position: number): number {
  const bit = position * 8;
  const place = Math.floor(bit / 6);
  return (((digit(text, place) << 6) | digit(text, place + 1)) >> (4 - (bit % 6))) & 0xff;
}

function digit(text: string, place: number): number {
  return DIGITS.get(text.charAt(place)) ?? 0;
}
