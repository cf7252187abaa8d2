import { wordSet } from "../words/phrases";
import { isCueWord } from "./amountCues";

/** Maximum words per clause. Limits the work on long text without punctuation. */
export const LONGEST_CLAUSE = 100;

/** Words that don't tell what an amount is for: "yes, make it 150 please". */
const LIGHT_WORDS = wordSet(
  `a, an, the, and, or, make, making, it, its, it's, that, that's, this, them, they, those, these, to, for, with, of, on, in,
  be, is, isn't, are, was, should, will, would, can, could, let, let's, lets, do, go, give, put, set, say, said, just, only, maybe,
  about, around, like, please, thanks, thank, you, yes, yeah, yep, yup, ok, okay, sure, no, not, actually, sorry, wait, um,
  uh, oh, well, so, then, i, i'd, i'll, we, we'll, him, her, think, guess, suppose, what, how, right, now, back, charge, call, use,
  total, too, much, high, low, generous, bring, up, down, told, promised, quoted, less, more, sounds, good, fine, perfect,
  percent, kindly, reduce`,
);

const EACH = wordSet("each, apiece, both, all, every, total, together, altogether");

export function isLightWord(word: string): boolean {
  return LIGHT_WORDS.has(word);
}

/** Remembers which items the user named before an amount. */
export class NamedItems {
  private words: readonly string[] = [];
  private isPriced = false;

  /**
   * Returns the words that tell which items an amount is for. "200 each" names no item, so the words said before it are
   * included.
   */
  with(words: readonly string[], hasAmount: boolean): readonly string[] {
    const namesNothing = words.every(word => isLightWord(word) || isCueWord(word));
    // In "two b30s and three b36s at 200 each", the price is for both items.
    const isForAll = !hasAmount || words.some(word => EACH.has(word));
    const goesOn = namesNothing || (isForAll && !this.isPriced);
    this.words = goesOn ? [...this.words, ...words].slice(-LONGEST_CLAUSE) : words;
    this.isPriced = hasAmount;
    return this.words;
  }
}
