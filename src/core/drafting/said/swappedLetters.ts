import { wordSet } from "./phrases";

/** What a request turns on, and what nothing else is spelled with the same letters as. */
const WORDS = wordSet(
  `remove, delete, change, replace, switch, cancel, leave, keep, stay, stays, just, right, without, picture, customer,
  project, number, phone, discount, delivery, shipping, assembled, unassembled, quote`,
);
const BY_LETTERS: ReadonlyMap<string, string> = new Map([...WORDS].map(word => [lettersOf(word), word]));

/** "Remvoe the b30" is "remove the b30". */
export function withLettersInPlace(text: string): string {
  return text.replace(/\b[a-z]{4,}\b/gi, word => {
    const meant = BY_LETTERS.get(lettersOf(word.toLowerCase()));
    return meant && meant !== word.toLowerCase() ? meant : word;
  });
}

/** The first letter, and the others in the order of the alphabet. */
function lettersOf(word: string): string {
  return word.charAt(0) + [...word.slice(1)].sort().join("");
}
