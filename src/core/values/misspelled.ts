/** "cabinet" and "cabnit" both become "cbnt", which finds words with missing or wrong vowels. Expects lower case. */
export function consonantsOf(word: string): string {
  return word.replace(/(?<!^)[aeiou]/g, "").replace(/(.)\1+/g, "$1");
}

/** "white" and "wihte" both become "wehit", which finds words with swapped letters. Expects lower case. */
export function lettersOf(word: string): string {
  return word.charAt(0) + [...word.slice(1)].sort().join("");
}
