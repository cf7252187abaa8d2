import { consonantsOf, lettersOf } from "../../values/misspelled";
import { wordSet } from "./phrases";

/** What a request turns on, and what nothing else is spelled with the same letters as. */
const WORDS = wordSet(
  `take, remove, delete, change, replace, switch, cancel, leave, keep, stay, stays, just, right, without, picture, customer,
  project, number, phone, discount, delivery, shipping, assembled, unassembled, quote`,
);
/** "Asembled". */
const BY_SINGLE_LETTERS: ReadonlyMap<string, string> = new Map(
  [...WORDS, "assemble"].map(word => [withoutDoubles(word), word]),
);
const OTHER_WORDS = wordSet("teak");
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
    const single = withoutDoubles(typed);
    const meant = BY_CONSONANTS.get(single) ?? BY_SINGLE_LETTERS.get(single) ?? BY_LETTERS.get(lettersOf(typed));
    return meant && meant !== typed && !OTHER_WORDS.has(typed) ? meant : word;
  });
}

function withoutDoubles(word: string): string {
  return word.replace(/(.)\1+/g, "$1");
}
