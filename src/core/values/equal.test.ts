import { expect, test } from "vitest";
import { dec } from "./decimal";
import { copy, deepEqual } from "./equal";
import { JSONNumber, parseJSON } from "./json";

test.each<[left: unknown, right: unknown, equal: boolean]>([
  [{ a: 1 }, { a: 1, b: null }, true],
  [{ a: 1 }, { a: 1, constructor: null }, true],
  [{ a: [{ b: dec("1.5") }] }, { a: [{ b: dec("1.50") }] }, true],
  [new Set([1, 2]), new Set([2, 1]), true],
  [null, undefined, true],
  [{ a: 1 }, { b: 1 }, false],
  [[1, 2], [2, 1], false],
  [[], {}, false],
  [[], null, false],
  [dec("1"), 1, false],
  [dec("1"), {}, false],
  [new Set([1]), new Set([1, 2]), false],
  [new Set(), {}, false],
  ["1", 1, false],
  [Number.NaN, Number.NaN, false],
])("deepEqual case %#", (left, right, equal) => {
  expect(deepEqual(left, right)).toBe(equal);
  expect(deepEqual(right, left)).toBe(equal);
});

test("a copy shares nothing that can change", () => {
  const original = { lines: [{ rate: dec("2.5"), tags: new Set(["a"]) }], raw: new JSONNumber("1.50"), note: null };
  const copied = copy(original);
  expect(copied).toEqual(original);
  copied.lines[0]?.tags.add("b");
  copied.lines.pop();
  expect(original.lines[0]?.tags).toEqual(new Set(["a"]));
  expect(copied.raw).toBe(original.raw);
});

test("a copied member named __proto__ sets no prototype", () => {
  const copied = copy(parseJSON('{"__proto__":{"admin":true}}')) as { admin?: boolean };
  expect(copied.admin).toBeUndefined();
  expect(Object.keys(copied)).toEqual(["__proto__"]);
});
