/*
 * Pins down the text helpers with inputs where Unicode makes the plain approach fail: unusual
 * spaces, combining accents, ligatures, emoji and line breaks of two units. Invisible or ambiguous
 * characters are mostly written as escapes, so that an editor can't change them unnoticed.
 */
import { expect, test } from "vitest";
import {
  allNumbers,
  capitalized,
  characterCount,
  fold,
  isUUID,
  localizedStandardCompare,
  normalize,
  prefixCharacters,
  prefixFittingUTF16,
  sameFolded,
  sameIgnoringCase,
  splitWhitespace,
  trim,
  trimSpaces,
  uuid,
} from "./text";

test("trimming knows Unicode's white space, and leaves line breaks when asked", () => {
  expect(trim("\u00a0\u0085 B30 \n")).toBe("B30");
  expect(trim("\ufeffB30")).toBe("\ufeffB30");
  // The line break isn't in `SPACES`, so trimming stops there and the space before it stays too.
  expect(trimSpaces("\u3000B30 \n")).toBe("B30 \n");
  expect(trim(" \t\n")).toBe("");
  expect(splitWhitespace(" B30\u3000 W3012\n")).toEqual(["B30", "W3012"]);
  expect(splitWhitespace("\t\n")).toEqual([]);
});

test("allNumbers takes numbers of any script, but no signs", () => {
  expect(["123", "١٢٣", "½"].every(allNumbers)).toBe(true);
  expect(["", "12a", "-1", "1 2"].some(allNumbers)).toBe(false);
});

// "ΣΑΣ" lowercases to a final "ς", which `FOLDS` turns into "σ". Full-width letters stay wide,
// because `width` is false by default.
test.each([
  ["Éclair", "eclair"],
  ["Straße", "strasse"],
  ["ﬁne", "fine"],
  ["ΣΑΣ", "σασ"],
  ["İzmir", "izmir"],
  ["24″ – B30", "24″ – b30"],
  ["ＢＳ３０", "ｂｓ３０"],
])("%s folds to %s", (text, folded) => expect(fold(text)).toBe(folded));

// The half-width voicing mark becomes a combining mark, which is then removed like an accent.
test("folding the width gives full-width and half-width characters their usual one", () => {
  expect(fold("ＢＳ３０\u3000ｶﾞ", true)).toBe("bs30 カ");
});

test.each([
  ["B30_WS", "b30ws"],
  ["24″ Base – Café", "24basecafe"],
  ["½ Ρόδι", "½ροδι"],
  [" –″ ", ""],
])("%s is searched as %s", (text, normal) => expect(normalize(text)).toBe(normal));

test("sameIgnoringCase minds accents, sameFolded doesn't", () => {
  expect(sameIgnoringCase("STRASSE", "straße")).toBe(true);
  expect(sameIgnoringCase("Cafe", "CAFÉ")).toBe(false);
  expect(sameFolded("Cafe", "CAFÉ")).toBe(true);
});

test("names are sorted as people count, and never tie unless identical", () => {
  expect(["W12", "b30", "B12", "B30", "B9"].sort(localizedStandardCompare)).toEqual(["B9", "B12", "b30", "B30", "W12"]);
  // The collator finds both spellings equal, so their code units decide: U+00E9 sorts after "e".
  const [composed, decomposed] = ["é", "e\u0301"] as const;
  expect(localizedStandardCompare(composed, decomposed)).toBe(-localizedStandardCompare(decomposed, composed));
  expect(localizedStandardCompare(composed, decomposed)).not.toBe(0);
  expect(localizedStandardCompare("a", "a")).toBe(0);
});

// A letter after a digit starts a word, but one after an apostrophe or a combining accent doesn't.
test.each([
  ["partially paid", "Partially Paid"],
  ["ÉCOLE d'art", "École D'art"],
  ["o’neil", "O’neil"],
  ["b30ws", "B30Ws"],
  ["E\u0301COLE", "E\u0301cole"],
])("%s is titled %s", (text, title) => expect(capitalized(text)).toBe(title));

test("characters are counted and cut as people see them", () => {
  // Four characters in nine UTF-16 units: 2 + 4 + 2 + 1.
  const text = "e\u0301🇨🇦\r\nb";
  expect(characterCount(text)).toBe(4);
  expect(characterCount("a\r\nb")).toBe(3);
  expect([0, 1, 2, 4, 9].map(count => prefixCharacters(text, count))).toEqual(["", "e\u0301", "e\u0301🇨🇦", text, text]);
  // Each emoji takes two units, so a limit of 5 falls inside the third and cuts at 4.
  expect([0, 1, 5, 6].map(limit => prefixFittingUTF16("😀😀😀", limit))).toEqual(["", "", "😀😀", "😀😀😀"]);
});

test("uuid makes random version-4 identifiers in upper case", () => {
  const ids = Array.from({ length: 100 }, uuid);
  for (const id of ids) expect(id).toMatch(/^[\dA-F]{8}-[\dA-F]{4}-4[\dA-F]{3}-[89AB][\dA-F]{3}-[\dA-F]{12}$/);
  expect(new Set(ids).size).toBe(100);
  expect([...ids, "0c5e4d0a-0000-0000-0000-00000000000f"].every(isUUID)).toBe(true);
  // Without the `m` flag, `$` matches only at the very end, so a trailing line break is rejected.
  expect(["", `${ids[0]}0`, `${ids[0]}\n`].some(isUUID)).toBe(false);
});
