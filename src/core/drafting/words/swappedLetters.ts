import { consonantsOf, lettersOf } from "../../values/misspelled";
import { wordSet } from "./phrases";

/** What a request turns on, and what nothing else is spelled with the same letters as. */
const WORDS = wordSet(
  `take, remove, delete, change, replace, switch, cancel, leave, keep, stay, stays, just, right, without, picture, customer,
  project, number, phone, discount, delivery, shipping, assembled, unassembled, quote`,
);
const OTHER_WORDS = wordSet("teak, shopping, council");
const BY_LETTERS: ReadonlyMap<string, string> = new Map([...WORDS].map(word => [lettersOf(word), word]));
/** What people text without vowels, or with the wrong ones. */
const BY_CONSONANTS: ReadonlyMap<string, string> = new Map(
  [...WORDS, "assemble", "exempt", "share", "send", "discount", "needs", "wants", "except", "changed"].map(word => [
    consonantsOf(word),
    word,
  ]),
);

/** "Remvoe the b30" and "rmv the b30" are "remove the b30". */
export function withLettersInPlace(text: string): string {
  const lettered = text.replace(/\bdouble[- ](?:you|u)\b/gi, "w").replace(/\bdee bee?\b/gi, "d b");
  return lettered.replace(/\b[a-z]{3,}\b/gi, word => {
    const typed = word.toLowerCase();
    const consonants = consonantsOf(typed);
    // "Love" is no "leave".
    const meant = BY_CONSONANTS.get(consonants.length > 3 ? consonants : typed) ?? BY_LETTERS.get(lettersOf(typed));
    return meant && meant !== typed && !OTHER_WORDS.has(typed) ? meant : word;
  });
}
