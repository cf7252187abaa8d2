import { expect, test } from "vitest";
import { Decimal, dec } from "./decimal";
import {
  formatDouble,
  isObject,
  JSONNumber,
  JSONValue,
  jsonNumberValue,
  objectArray,
  parseJSON,
  parseJSONObject,
  stringifyJSON,
} from "./json";

test("what is parsed is written again as it was, to the last digit", () => {
  const text =
    '{"total":1.50,"id":12345678901234567890.25,"zero":-0,"big":1e999,"list":[true,false,null,[],{}],"a \\"b\\"\\n":"é\\u0001 – long enough to be copied"}';
  expect(stringifyJSON(parseJSON(text))).toBe(text);
  expect(stringifyJSON(parseJSON(text.replaceAll(",", " ,\r\n\t")))).toBe(text);
});

test.each([
  ["nothing", ["", " "]],
  ["half a value", ["{", "[1", '{"a"', '{"a":', '"a', '"a\\', "tru", "-", "1.", "1e"]],
  ["more than one value", ["1 2", "{}}", '"a"b']],
  ["loose commas and names", ["[1,]", "[,1]", '{"a":1,}', "{a:1}", "{1:2}", "{'a':1}"]],
  ["numbers that aren't JSON", ["01", "-01", "+1", ".5", "NaN", "Infinity", "0x1"]],
  ["control characters and false escapes", ['"a\nb"', '"\\\n"', '"\\x41"', '"\\u12"']],
  ["nesting without end", ["[".repeat(1e6), '{"a":'.repeat(1e6), `${"[".repeat(5000)}${"]".repeat(5000)}`]],
])("parseJSON refuses %s", (_, texts) => {
  for (const text of texts) expect(() => parseJSON(text), text.slice(0, 20)).toThrow(SyntaxError);
});

test("a member named __proto__ is a member like any other", () => {
  const parsed = parseJSONObject('{"__proto__":{"admin":true}}');
  expect(parsed.admin).toBeUndefined();
  expect(Object.keys(parsed)).toEqual(["__proto__"]);
  expect(stringifyJSON(parsed)).toBe('{"__proto__":{"admin":true}}');
});

test.each(["", "<html>", "[1]", "null"])("parseJSONObject makes an empty object of %j", text => {
  expect(parseJSONObject(text)).toEqual({});
});

test("stringifyJSON writes exact numbers, and only what has a JSON form", () => {
  expect(stringifyJSON({ a: undefined, b: null, c: dec("2.50"), d: [undefined, 0.1, -0] })).toBe(
    '{"b":null,"c":2.5,"d":[null,0.1,0]}',
  );
  expect(() => stringifyJSON([Number.NaN])).toThrow(new TypeError("Invalid JSON number"));
  for (const value of [1n, () => 1, new Set([1])]) {
    expect(() => stringifyJSON({ value })).toThrow(new TypeError("Invalid JSON value"));
  }
});

test.each([
  [-0, "0"],
  [0.1 + 0.2, "0.3"],
  [9.95, "9.95"],
  [1 / 3, "0.3333333333333333"],
  [-123.456, "-123.456"],
  [0.0001, "0.0001"],
  [0.00001, "1e-05"],
  [-1.25e-7, "-1.25e-07"],
  [1e15, "1000000000000000"],
  [1e16, "1e+16"],
  [123456789012345680, "1.234567890123457e+17"],
  [1e100, "1e+100"],
])("formatDouble of %d is %s", (value, text) => expect(formatDouble(value)).toBe(text));

test.each([
  ["-0", "0"],
  ["123456789012345678901234567890", "123456789012345678901234567890"],
  ["1.10", "1.1"],
  ["1e2", "100"],
  ["8.05", "8.05"],
  ["0.00001", "1e-05"],
  ["0.1234567890123456", "0.1234567890123456"],
  ["0.12345678901234567", "0.12345678901234567"],
  ["12345678901234.565", "12345678901234.565"],
  ["1e999999999", "1e999999999"],
])("the JSON number %s reads as the text %s", (source, text) => {
  expect(JSONValue.string(parseJSON(source))).toBe(text);
});

test("every price in cents reads as itself", () => {
  const prices = Array.from({ length: 20_000 }, (_, cents) => (cents / 100).toFixed(2));
  expect(prices.filter(price => JSONValue.string(new JSONNumber(price)) !== dec(price).toString())).toEqual([]);
});

test.each<[value: unknown, number: string | undefined]>([
  [" 2.50 ", "2.5"],
  ["1.5e3", "1500"],
  [new JSONNumber("12345678901234.565"), "12345678901234.565"],
  [dec("7"), "7"],
  [0.1, "0.1"],
  [1e21, `1${"0".repeat(21)}`],
  ["+2", undefined],
  ["1,200", undefined],
  ["12 kg", undefined],
  ["", undefined],
  [true, undefined],
  [Number.POSITIVE_INFINITY, undefined],
  [new JSONNumber("1e999"), undefined],
  [new JSONNumber("1e999999999"), undefined],
])("JSONValue.number of %j is %s", (value, number) => {
  expect(JSONValue.number(value)?.toString()).toBe(number);
});

test("JSONValue.bool takes the words too, but no numbers", () => {
  expect(["TRUE", "false", true, "yes", 1, null].map(JSONValue.bool)).toEqual([true, false, true, null, null, null]);
});

test("jsonNumberValue gives finite numbers of an answer only", () => {
  expect(["3600", "1e999"].map(text => jsonNumberValue(parseJSON(text)))).toEqual([3600, null]);
  expect(jsonNumberValue(3600)).toBeNull();
});

test("an object is a member map and nothing else", () => {
  expect([{}, parseJSON("{}"), Object.create(null)].every(isObject)).toBe(true);
  expect([null, [], new JSONNumber("1"), Decimal.one, new Map(), "a"].some(isObject)).toBe(false);
  expect([objectArray([]), objectArray([{}, 3]), objectArray({})]).toEqual([[], null, null]);
});
