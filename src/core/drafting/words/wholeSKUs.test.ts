import { expect, test } from "vitest";
import { cabinets } from "../../../testing/records/cabinets";
import { draftWords } from "../lines/skuWords";
import { withWholeSKUs } from "./wholeSKUs";

const WORDS = draftWords(cabinets("B30_WS", "B12_WS", "DB24_WS", "W3624_WS", "W362424_WS", "VSD3621L_WS", "A36_WS"));

test.each([
  ["Two B 30s,\nw 36 24 at 45", "Two B30s,\nw3624 at 45"],
  ["b thirty one fifty, b thirty two hundred", "b30 one fifty, b30 two hundred"],
  ["w 36 24 24 at 99 and w 36 24 24 percent off", "w362424 at 99 and w3624 24 percent off"],
  ["30 b 12 3 double u thirty six twenty four", "30 b12 3 w3624"],
  ["the d b twenty-fours, the b 30 ones and the vsd 36 21", "the db24s, the b30 ones and the vsd3621"],
  ["a 36 inch base, 30 off for 12", "a 36 inch base, 30 off for 12"],
  ["b 30 12.5% off, b 30 $45", "b30 12.5% off, b30 $45"],
  // The catalog lacks these, but the quote may have them.
  ["the b twenty seven and the w 42 30", "the b27 and the w42 30"],
  ["lot 12, apt 24, call 617 555 0134", "lot 12, apt 24, call 617 555 0134"],
])("'%s' is written '%s'", (said, written) => expect(withWholeSKUs(said, WORDS.result)).toBe(written));

test("an initial stays apart from the number after it", () => {
  const said = "James B 30 off, two b 30 and the b 12";
  expect(withWholeSKUs(said, WORDS.result, true)).toBe("James B 30 off, two b30 and the b12");
});
