import { consonantsOf, lettersOf } from "../../values/misspelled";
import { wordSet } from "./phrases";

/**
 * Words in which swapped letters are corrected: "remvoe" becomes "remove". Real words that would be changed by mistake
 * belong in `OTHER_WORDS`.
 */
const WORDS = wordSet(
  `take, remove, delete, change, replace, switch, cancel, leave, keep, stay, stays, just, right, without, picture, customer,
  project, number, phone, discount, delivery, shipping, assembled, unassembled, quote`,
);
const OTHER_WORDS = wordSet("teak, shopping, council, chang, cheng, ching, chong, chung");
const BY_LETTERS: ReadonlyMap<string, string> = new Map([...WORDS].map(word => [lettersOf(word), word]));
/** Words that are recognized with missing or wrong vowels: "rmv" means "remove". */
const BY_CONSONANTS: ReadonlyMap<string, string> = new Map(
  [...WORDS, "assemble", "exempt", "share", "send", "discount", "needs", "wants", "except", "changed"].map(word => [
    consonantsOf(word),
    word,
  ]),
);

/** Corrects misspelled words that matter in requests: "remvoe" and "rmv" become "remove". */
export function withLettersInPlace(text: string): string {
  return text.replace(/\b[a-z]{3,}\b/gi, word => {
    const typed = word.toLowerCase();
    const consonants = consonantsOf(typed);
    // With three consonants or fewer, wrong vowels aren't corrected: "love" doesn't mean "leave".
    const meant = BY_CONSONANTS.get(consonants.length > 3 ? consonants : typed) ?? BY_LETTERS.get(lettersOf(typed));
    return meant && meant !== typed && !OTHER_WORDS.has(typed) ? meant : word;
  });
}
