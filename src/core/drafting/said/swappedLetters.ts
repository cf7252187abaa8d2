import { consonantsOf, lettersOf } from "../../values/misspelled";
import { wordSet } from "./phrases";

/** What a request turns on, and what nothing else is spelled with the same letters as. */
const WORDS = wordSet(
  `remove, delete, change, replace, switch, cancel, leave, keep, stay, stays, just, right, without, picture, customer,
  project, number, phone, discount, delivery, shipping, assembled, unassembled, quote`,
);
const BY_LETTERS: ReadonlyMap<string, string> = new Map([...WORDS].map(word => [lettersOf(word), word]));
/** What people text without vowels. */
const BY_CONSONANTS: ReadonlyMap<string, string> = new Map(
  [...WORDS, "exempt", "share", "send", "discount", "needs", "wants", "except", "changed"].map(word => [
    consonantsOf(word),
    word,
  ]),
);

/** "Remvoe the b30" and "rmv the b30" are "remove the b30". */
export function withLettersInPlace(text: string): string {
  return text.replace(/\b[a-z]{3,}\b/gi, word => {
    const typed = word.toLowerCase();
    const meant = BY_CONSONANTS.get(typed.replace(/(.)\1+/g, "$1")) ?? BY_LETTERS.get(lettersOf(typed));
    return meant && meant !== word.toLowerCase() ? meant : word;
  });
}
