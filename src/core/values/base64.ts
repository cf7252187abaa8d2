const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
/** The six bits of each character. The usual alphabet has two of its own. */
const DIGITS = new Map([...ALPHABET, "+", "/"].map((character, place) => [character, place < 64 ? place : place - 2]));

/** Base64 for addresses, without "=" at its end. */
export function base64url(bytes: Uint8Array): string {
  let text = "";
  for (let bit = 0; bit < bytes.length * 8; bit += 6) {
    const place = Math.floor(bit / 8);
    const pair = ((bytes[place] ?? 0) << 8) | (bytes[place + 1] ?? 0);
    text += ALPHABET.charAt((pair >> (10 - (bit % 8))) & 0x3f);
  }
  return text;
}

/** Null when the text is damaged. */
export function fromBase64url(text: string): Uint8Array | null {
  if (text.length % 4 === 1 || !/^[\w-]*$/.test(text)) return null;
  return new Uint8Array(byteCount(text)).map((_, position) => byteAt(text, position));
}

/** How many bytes a Base64 text of either alphabet has, without "=" at its end. */
export function byteCount(text: string): number {
  return Math.floor((text.length * 3) / 4);
}

/** One byte of a Base64 text of either alphabet, decoded where it stands. Beyond the end it is 0. */
export function byteAt(text: string, position: number): number {
  const bit = position * 8;
  const place = Math.floor(bit / 6);
  return (((digit(text, place) << 6) | digit(text, place + 1)) >> (4 - (bit % 6))) & 0xff;
}

function digit(text: string, place: number): number {
  return DIGITS.get(text.charAt(place)) ?? 0;
}
