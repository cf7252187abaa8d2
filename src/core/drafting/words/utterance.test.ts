import { expect, test } from "vitest";
import { cleanUtterance, isYes, spokenQuoteNumbers } from "./utterance";

test.each([
  ["um, hey tessan, could you please add two uppers thanks", "add 2 uppers"],
  ["Okay so, would you mind adding a half-dozen B30s for me, please?!", "adding a 6 B30s"],
  ["do me a favor and take “ten percent” off", 'take "ten percent" off'],
  ["I’d like you to add a pair of sink bases.", "add 2 sink bases"],
  ["i'd like to add a sink base", "add a sink base"],
  ["i'd like a sink base", "i'd like a sink base"],
  ["we need to settle this", "we need to settle this"],
  ["ten percent off, $ 150 delivery and 6.25 per cent tax", "10% off, $150 delivery and 6.25% tax"],
  ["load cutie dash twelve thirty four", "load QT-1234"],
  ["drum and her umbrella", "drum and her umbrella"],
  ["um", ""],
])("'%s' comes down to '%s'", (text, request) => expect(cleanUtterance(text)).toBe(request));

test.each([
  ["qt 123", "QT-123"],
  ["Q.T. 4567 and q t5", "QT-4567 and QT-5"],
  ["cutie dash 12 34", "QT-1234"],
  ["cue t # 5", "QT-5"],
  ["qt 4 5 6 7 8", "QT-45678"],
  ["QT 1234567", "QT 1234567"],
  ["queue tee number 123456 7890", "QT-123456"],
])("the quote number in '%s' is '%s'", (text, written) => expect(spokenQuoteNumbers(text)).toBe(written));

test.each([
  "yes please",
  "ok sure",
  "yeah, go ahead.",
  "That’s right",
  "ok thanks",
  "please do",
  "yes,do it!",
  "um. Yes",
])("'%s' is a yes", text => expect(isYes(text)).toBe(true));

test.each(["yes but drop the sink", "no", "sure thing", "thanks", "yesterday", ""])("'%s' is no yes", text =>
  expect(isYes(text)).toBe(false),
);
