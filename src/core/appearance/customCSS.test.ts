/*
 * Checks what the CSS cleaning returns, how it keeps to the length limit, and that its time stays
 * bounded on texts full of openings. The first two tests go through `sanitizeCSS`, with its cut
 * and its repeated passes. The timing calls `sanitizeOnce` directly, because `sanitizeCSS` would
 * cut the long texts first.
 */
import { expect, test } from "vitest";
import { processorTime } from "../../testing/computer/processorTime";
import { MAX_CUSTOM_CSS, sanitizeCSS, sanitizeOnce } from "./customCSS";

const ORDINARY = '.row:hover > a::after { content: "→"; color: rgb(0 0 0 / 50%) } @media print { p { margin: -1px } }';

test.each([
  ["leaves ordinary rules as they are", ORDINARY, ORDINARY],
  ["takes text only", ["a{}"], ""],
  ["refuses web addresses", "a{b:url( HTTPS://a.example/b.png ) c}", "a{b:none c}"],
  ["keeps pictures, in quotes", "a{b:URL( 'data:image/svg+xml,<svg/>' )}", 'a{b:url("data:image/svg+xml,<svg/>")}'],
  ["lets no picture end its quotes", 'a{b:url(data:image/png;,"c)}', 'a{b:url("data:image/png;,c")}'],
  ["keeps embedded pictures only", "a{b:url(data:text/css,c)}", "a{b:none}"],
  ["refuses other ways to load", "a{b:url (c);d:-webkit-image-set('e');f:src(g}", "a{b:none(c);d:none('e');f:none(g}"],
  ["leaves words that only end like them", "a{b:my-image(c)}", "a{b:my-image(c)}"],
  ["takes out imports", "@import 'a';@IMPORT url(b) c;d{}@charset", "  d{} "],
  ["takes out typefaces", "a{}@font-face{src:local(b)}c{}", "a{} c{}"],
  ["blocks what older browsers run", "a{width:Expression(b);behavior :c}", "a{width:none(b);--blocked:c}"],
  ["undoes escapes", "a{b:\\75\\72l(c);d:\\url(e)}", "a{b:7572l(c);d:none}"],
  ["takes out comments, and lets no words fuse", "a/**//**/b/**/{c:d}/*e", "a b{c:d}/*e"],
  ["cleans what cleaning brings together", "@im\ue000port a;@im/*/**/port b;<</style/style", " @im port b;< /style"],
  ["balances braces", "a{b:c}}}d{e{f:g", "a{b:c}  d{e{f:g}}"],
  ["drops halves of characters", "a{b:'\ud83d\ude00\ud83d'}", "a{b:'\ud83d\ude00'}"],
])("sanitizeCSS %s", (_, css, cleaned) => expect(sanitizeCSS(css)).toBe(cleaned));

test("what is too long is cut, with its braces closed", () => {
  // Each of these characters takes two UTF-16 units but counts once, as the limit is in code
  // points.
  expect(sanitizeCSS("😀".repeat(20_000))).toBe("😀".repeat(MAX_CUSTOM_CSS));
  // Every opening brace also reserves a place for its closing one, so only 8,192 of the 16,384
  // places go to "{".
  expect(sanitizeCSS("{".repeat(20_000))).toBe("{".repeat(MAX_CUSTOM_CSS / 2) + "}".repeat(MAX_CUSTOM_CSS / 2));
  // Cleaning puts two quotes into each picture, so a text already cut to the limit grows past it
  // and must be cut again, with room for the closing brace.
  const longer = sanitizeCSS(`a{${"b:url(data:image/png;,);".repeat(700)}`);
  expect(longer).toHaveLength(MAX_CUSTOM_CSS);
  expect(longer.endsWith("}")).toBe(true);
});

test("cleaning takes no longer for texts that begin much and end nothing", () => {
  const pieces = [
    "url(",
    "/*",
    "/*/",
    "-a",
    "url ",
    "@import",
    "@font-face{",
    "{",
    "url()",
    '"',
    "image-set",
    "</style",
  ];
  const begun = processorTime();
  for (const piece of pieces) {
    sanitizeOnce(piece.repeat(200_000 / piece.length));
    sanitizeOnce(piece + " ".repeat(200_000));
  }
  // One limit covers all 24 calls. A search that ran to the end from each opening would take
  // billions of steps.
  expect(processorTime() - begun).toBeLessThan(2_000);
});
