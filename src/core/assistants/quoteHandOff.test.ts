/*
 * Sends requests through body and parse and expects them back unchanged at the largest sizes
 * allowed, then expects a QuoteHandOffError with an exact sentence just past each limit and for
 * text that body wouldn't write.
 */
import { expect, test } from "vitest";
import { handOff } from "../../testing/records/handOff";
import { QuoteHandOffError, QuoteHandOffRequest } from "./quoteHandOff";

/**
 * Both work detached from the object because they call each other through QuoteHandOffRequest, not
 * through this.
 */
const { body, parse } = QuoteHandOffRequest;
const lines = (count: number) => Array<string>(count).fill("1 B30_WS");

test.each([
  ["an exact quantity and a text of any signs", handOff(["0.125 TOUCHUP KIT_WS"], 'Quote "é"\u2028\ud800\n')],
  ["the longest text", handOff([], "é".repeat(50_000))],
  ["the most lines", handOff(lines(200))],
  ["the longest SKU and the largest quantity", handOff([`100000 ${"x".repeat(100)}`])],
])("%s arrives as it was sent", (_, request) => expect(parse(body(request))).toEqual(request));

const FORMAT = "The quote isn't in Tessan's format.";

// An added key still leaves a readable request, but body writes it back without that key, so the
// texts differ and parse refuses it. The deeply nested text ends as null in requestIn, not as a
// stack error.
test.each([
  ["too long a text", body(handOff([], "é".repeat(50_001))), "The quote's text has more than 50,000 characters."],
  ["too many lines", body(handOff(lines(201))), "The quote has more than 200 lines."],
  ["too long a SKU", body(handOff([`1 ${"x".repeat(101)}`])), "A SKU of the quote has more than 100 characters."],
  ["a blank SKU", body(handOff(["1  "])), "A line of the quote has no SKU."],
  ["too many", body(handOff(["100000.01 B30"])), "The quantity of B30 isn't above 0 and at most 100,000."],
  ["none", body(handOff(["0 B30"])), "The quantity of B30 isn't above 0 and at most 100,000."],
  ["another key", body(handOff()).replace("{", '{"more":1,'), FORMAT],
  ["another key in a line", body(handOff()).replace('{"sku"', '{"more":1,"sku"'), FORMAT],
  ["a number, which may be inexact", body(handOff()).replace(/{"\$decimal":"2"}/, "2"), FORMAT],
  ["a missing key", '{"quoteText":"Quote"}', FORMAT],
  ["a text that would exhaust the stack", "[".repeat(50_000) + "]".repeat(50_000), FORMAT],
])("%s is refused", (_, text, sentence) => expect(() => parse(text)).toThrow(new QuoteHandOffError(sentence)));
