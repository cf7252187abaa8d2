const CHECK = "Check the quantity, then pick the item.";

export const ZERO_NOTE = `The quantity is 0. ${CHECK}`;
export const EMPTY_NOTE = `The quantity column is empty here. ${CHECK}`;
export const TOO_MANY_NOTE = `That is more than a line of a quote takes. ${CHECK}`;
export const UNCLOSED_NOTE = `This row's quoted text never closes, so its columns couldn't be read. ${CHECK}`;

export function countNote(cell: string): string {
  return `“${cell}” in the quantity column isn't a count. ${CHECK}`;
}

export function priceNote(number: string): string {
  return `“${number}” could be the quantity or a price. ${CHECK}`;
}

export function signedNote(count: string): string {
  return `“${count}” is a negative count. ${CHECK}`;
}

export function fractionNote(count: string): string {
  return `“${count}” isn't a whole count. ${CHECK}`;
}

export function looseNote(number: string): string {
  return `“${number}” may be the quantity. ${CHECK}`;
}

export function aboveNote(words: string): string {
  return `“${words}” may change a line above. Check both lines.`;
}

export function belowNote(words: string): string {
  return `“${words}” below may change this line. Check both lines.`;
}

export function openNote(words: string): string {
  return `“${words}” leaves it open. Check the line, then pick the item.`;
}

export function leftNote(word: string): string {
  return `“${word}” isn't accounted for. Check the line, then pick the item.`;
}
