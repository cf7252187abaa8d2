/** A lower-case word's first letter and its other consonants: people leave vowels out, or mistake them. Double ones count once. */
export function consonantsOf(word: string): string {
  return word.replace(/(?<!^)[aeiou]/g, "").replace(/(.)\1+/g, "$1");
}

/** A lower-case word's first letter, and the others in the order of the alphabet: quick hands swap them. */
export function lettersOf(word: string): string {
  return word.charAt(0) + [...word.slice(1)].sort().join("");
}
