import canonicalize from "canonicalize";
import { expect, test } from "vitest";
import { Chance } from "../../testing/badDay/chance";
import { canonicalJSON } from "./canonicalJSON";

const TEXTS = [
  "",
  "a",
  "B",
  "b",
  "10",
  "9",
  "é",
  '"\\/',
  "\u0000\b\t\n\f\r\u001f\u007f",
  "\u2028",
  "😀",
  "\uffee",
  "__proto__",
];

test("thousands of values are written as an independent writer does", () => {
  const chance = new Chance(1);
  const random = (count: number) => chance.below(count);
  const text = () => Array.from({ length: random(4) }, () => TEXTS[random(TEXTS.length)]).join("");
  const double = () => new Float64Array(Uint32Array.of(random(2 ** 31), random(0x7ff00000)).buffer)[0];
  const value = (depth: number): unknown => {
    const kinds = [text, double, () => random(2000) / 20 - 50, () => [true, false, null, -0][random(4)]];
    const list = () => Array.from({ length: random(5) }, () => value(depth + 1));
    const record = () => Object.fromEntries(list().map(member => [text(), member]));
    const all = depth < 4 ? [...kinds, list, record, record] : kinds;
    return all[random(all.length)]?.();
  };
  for (let count = 0; count < 5000; count += 1) {
    const some = value(0);
    expect(canonicalJSON(some)).toBe(canonicalize(some));
  }
});

test("half a character is written as its number", () => {
  expect(canonicalJSON({ "\ud83d": "\udc00 😀" })).toBe('{"\\ud83d":"\\udc00 😀"}');
});
