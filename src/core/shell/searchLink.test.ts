/*
 * Checks which links `parse` turns into a search, with which message it refuses others, and which
 * links `isSearchLink` claims. `parse` stops at its first objection, so links with several
 * problems also pin the order of its checks.
 */
import { expect, test } from "vitest";
import { TessanError } from "../values/errors";
import { TessanSearchLink } from "./searchLink";

/**
 * Spelled out here instead of read from `TessanSearchLink.scheme`, so that a changed scheme fails
 * these tests.
 */
const APP = "com.quorvel.tessan://";
const ITEMS = `${APP}open?mode=items&q=`;

// The longest text makes a link of 39 + 200 × 9 + 3 = 1842 characters. `%2541` becomes `%41`,
// because values are decoded only once.
test.each([
  { what: "escapes", link: `${ITEMS}B30%20WS`, query: "B30 WS" },
  { what: "capitals, and the other order", link: "COM.QUORVEL.TESSAN://OPEN?q=B30&mode=it%65ms", query: "B30" },
  { what: "the slash that Windows adds", link: `${APP}open/?mode=items&q=B30`, query: "B30" },
  { what: "signs that stay", link: `${ITEMS}a+b=c?%26%2541`, query: "a+b=c?&%41" },
  { what: "white space", link: `${ITEMS}%20%20B30%0A%09WS\n`, query: "B30 WS" },
  { what: "the longest text, all escaped", link: `${ITEMS}${"%E2%80%B3".repeat(200)}%20`, query: "″".repeat(200) },
  { what: "2048 bytes", link: `${ITEMS}a`.padEnd(2048), query: "a" },
])("a link with $what is read", ({ link, query }) => {
  expect(TessanSearchLink.parse(link)).toEqual({ mode: "items", query });
});

// The second long link has 2047 UTF-16 units but 2049 bytes, because "″" takes three.
// `mode=none&q=100%` fails at decoding, before the mode is looked up. 199 letters and U+200B stay
// within 200 units, so only the hidden character is refused.
test.each([
  { reason: "it is too long", links: [`${ITEMS}a`.padEnd(2049), `${ITEMS}″`.padEnd(2047)] },
  {
    reason: "it isn't a Tessan search link",
    links: [
      "https://open?mode=items&q=a",
      `${APP}open//?mode=items&q=a`,
      `${APP}open/items?mode=items&q=a`,
      `${APP}open#x`,
      `${ITEMS}a#x`,
      `${APP}anna@open?mode=items&q=a`,
      `${APP}open:80?mode=items&q=a`,
    ],
  },
  {
    reason: "it needs mode and q, once each",
    links: ["", "?", "?MODE=items&q=a", "?mode=items&q=a&q=b", "?mode=items&q=a&", "?mode=items&q", "?q=a&q=%"].map(
      query => `${APP}open${query}`,
    ),
  },
  { reason: "it isn't readable", links: [`${ITEMS}%E0%A4`, `${APP}open?mode=none&q=100%`] },
  {
    reason: "its search mode isn't one of Tessan's",
    links: ["Items", "", "toString"].map(mode => `${APP}open?mode=${mode}&q=`),
  },
  { reason: "its search text is empty", links: [ITEMS, `${ITEMS}%20%0A`] },
  { reason: "its search text is longer than 200 characters", links: [ITEMS + "a".repeat(201)] },
  { reason: "its search text has control characters", links: [`${ITEMS}${"a".repeat(199)}%E2%80%8B`, `${ITEMS}a%00`] },
])("a link is refused when $reason", ({ reason, links }) => {
  for (const link of links) {
    expect(() => TessanSearchLink.parse(link), link).toThrow(
      TessanError.message(`This search link can't be opened: ${reason}.`),
    );
  }
});

// Only the host decides: the text after the last "@" of the authority, without the port. `parse`
// would refuse the second link.
test.each([
  { link: "COM.QUORVEL.TESSAN://Open", isMeant: true },
  { link: `${APP}anna:secret@open:80/path`, isMeant: true },
  { link: `${APP}open@plandrel/callback`, isMeant: false },
  { link: `${APP}plandrel/callback?to=@open`, isMeant: false },
  { link: `${APP}opening?mode=items&q=a`, isMeant: false },
  { link: "https://open?mode=items&q=a", isMeant: false },
])("$link is meant as a search link: $isMeant", ({ link, isMeant }) => {
  expect(TessanSearchLink.isSearchLink(link)).toBe(isMeant);
});
