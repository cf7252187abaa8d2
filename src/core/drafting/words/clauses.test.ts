/*
 * Pins how a spoken request is cut into clauses, and which of them count as refused or called off.
 * The tables compare exact text, so a changed separator or word list shows up here as a moved
 * boundary or a lost "no:".
 */
import { expect, test } from "vitest";
import { clausesOf, NEGATION, namesOnly, saidNo, withNosApart } from "./clauses";

/** Clauses of a text, with "no:" before each negative one. */
function said(reading: string): readonly string[] {
  // With NEGATION, "remove the discount" stays unmarked; saidNo uses a wider list that counts it.
  return clausesOf(reading, NEGATION).map(({ text, no }) => `${no ? "no:" : ""}${text.trim()}`);
}

// A "no" carries over "and" or a comma only onto bare topics and amounts, so "1,200" gives two
// refused clauses, while "2 bases" and whatever follows "then" start afresh.
test.each([
  ["No discount, add tax", ["no:no discount", "add tax"]],
  ["remove the discount and the delivery fee", ["remove the discount", "the delivery fee"]],
  ["skip the tax but delivery", ["no:skip the tax", "delivery"]],
  ["no tax, , and delivery of 1,200; freight", ["no:no tax", "no:delivery of 1", "no:200", "freight"]],
  ["no tax then, delivery", ["no:no tax", "delivery"]],
  ["no tax and 2 bases", ["no:no tax", "2 bases"]],
  ["1.5 inch filler, no tax", ["1", "5 inch filler", "no:no tax"]],
  ["no tax\ndelivery", ["no:no tax", "delivery"]],
  ["don’t add tax", ["no:don’t add tax"]],
  ["For Noël\u0308 and Andréa Nolan", ["for noël\u0308", "andréa nolan"]],
  ["no tax, 李伟", ["no:no tax", "李伟"]],
  [" ,. ", []],
])("%s: what is asked, and what is refused", (reading, clauses) => expect(said(reading)).toEqual(clauses));

test.each([
  ["take the name off and the phone, then add two bases", ["take the name off", "the phone"]],
  ["remove the discount and the delivery fee", ["remove the discount", "the delivery fee"]],
  ["take the old number off, leave that out. Take two bases", ["take the old number off", "leave that out"]],
  ["that's her old number, take it off", ["that's her old number  take it off"]],
  ["don't remove the name, take off the phone", ["take off the phone"]],
  [
    "the project's wrong and I don't need one. Take it off",
    ["the project's wrong   i don't need one", "the project's wrong   take it off"],
  ],
  ["disregard what I said about removing the name", []],
])("%s: what is called off", (reading, texts) => expect(saidNo(reading).map(text => text.trim())).toEqual(texts));

// "Date" belongs to the refused thing, and "had" before "no" only reports, so neither text is
// split.
test.each([
  ["Assembled no delivery fee two bases", "assembled ; no delivery fee ; two bases"],
  ["two bases no toe kick", "two bases ; no toe kick"],
  ["no delivery date yet", "no delivery date yet"],
  ["I had no tax on this", "i had no tax on this"],
])("%s: a 'no' is set apart", (reading, apart) => expect(withNosApart(reading)).toBe(apart));

// Empty text passes because no word fails; "12.5.1" stays one word but has one decimal part too
// many.
test.each([
  ["the delivery fee of 12.50 dollars", true],
  ["", true],
  ["the sink", false],
  ["12.5.1", false],
])("namesOnly of '%s' is %s", (text, isNamesOnly) => expect(namesOnly(text)).toBe(isNamesOnly));
