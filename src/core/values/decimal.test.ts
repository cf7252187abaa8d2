import { describe, expect, test } from "vitest";
import { processorTime } from "../../testing/computer/processorTime";
import { Decimal, dec, divideRounded, MAX_COEFFICIENT, type Rounding, reviveDecimals } from "./decimal";

test.each([
  ["1.50", "1.5"],
  ["-0.00", "0"],
  ["+12", "12"],
  ["1e3", "1000"],
  ["25e-4", "0.0025"],
  [".5", "0.5"],
  ["5.", "5"],
  ["0e999999999", "0"],
  ["9007199254740993.01", "9007199254740993.01"],
  [`${MAX_COEFFICIENT}`, `${MAX_COEFFICIENT}`],
  [`${MAX_COEFFICIENT}e127`, `${MAX_COEFFICIENT}${"0".repeat(127)}`],
  ["1e-128", `0.${"0".repeat(127)}1`],
])("parse reads %s as %s", (text, canonical) => {
  const value = Decimal.parse(text);
  expect(value?.toString()).toBe(canonical);
  expect(Decimal.parse(canonical)).toEqual(value);
});

test.each([
  { what: "no number", texts: ["", ".", "-", "abc", "1,200", " 1", "1e", "0x10", "Infinity"] },
  { what: "more digits than can be kept", texts: ["7".repeat(60), `0.${"7".repeat(60)}`, `${MAX_COEFFICIENT + 1n}`] },
  { what: "out of range", texts: ["1e999", "1e999999999", "1e-129", `${MAX_COEFFICIENT}e128`] },
  { what: "endless", texts: ["9".repeat(1e7), `1e${"9".repeat(1e7)}`, `${"0".repeat(1e7)}x`] },
])("parse refuses what is $what", ({ texts }) => {
  const start = processorTime();
  for (const text of texts) expect(Decimal.parse(text)).toBeNull();
  expect(processorTime() - start).toBeLessThan(500);
});

test("dec refuses a constant that is no number", () => {
  expect(() => dec("abc")).toThrow(new RangeError("Invalid decimal abc"));
});

test.each<[numerator: bigint, denominator: bigint, even: bigint, plain: bigint, down: bigint]>([
  [5n, 2n, 2n, 3n, 2n],
  [-5n, 2n, -2n, -3n, -2n],
  [-7n, 2n, -4n, -4n, -3n],
  [7n, -2n, -4n, -4n, -3n],
  [-1n, 2n, 0n, -1n, 0n],
  [5n, 3n, 2n, 2n, 1n],
])("divideRounded of %d / %d", (numerator, denominator, even, plain, down) => {
  const results = [undefined, "plain", "down"].map(mode => divideRounded(numerator, denominator, mode as Rounding));
  expect(results).toEqual([even, plain, down]);
});

describe("arithmetic", () => {
  test.each([
    ["sums exactly", dec("0.1").plus(dec("0.2")), "0.3"],
    ["sums nothing to zero", Decimal.sum([]), "0"],
    ["subtracts to a canonical zero", dec("1.50").minus(dec("1.5")), "0"],
    ["multiplies exactly", dec("9007199254740993.01").times(dec("-3")), "-27021597764222979.03"],
    ["takes a double at its word", Decimal.fromNumber(2.3).plus(Decimal.fromNumber(1e8)), "100000002.3"],
    ["takes whole numbers of both kinds", Decimal.of(10n ** 20n).plus(Decimal.of(1e5)), "100000000000000100000"],
    ["divides exactly", Decimal.one.dividedBy(dec("8")), "0.125"],
    ["divides to a whole number", dec("1e40").dividedBy(dec("0.5")), `2${"0".repeat(40)}`],
    ["undoes an endless quotient", dec("100").dividedBy(dec("7")).times(dec("7")).rounded(20), "100"],
    ["rounds what is too long to keep", dec("1.23e-126").times(dec("0.1")), `0.${"0".repeat(126)}12`],
    ["rounds a tie to the even digit", dec("2.675").rounded(2), "2.68"],
    ["rounds a tie away from zero", dec("2.665").rounded(2, "plain"), "2.67"],
    ["cuts", dec("-2.679").rounded(2, "down"), "-2.67"],
  ])("%s", (_, value, text) => expect(value.toString()).toBe(text));

  test("a long product can still be read back", () => {
    const value = dec("1")
      .dividedBy(dec("3"))
      .times(dec("1").dividedBy(dec("7")));
    expect(Decimal.parse(value.toString())).toEqual(value);
  });

  test("dividing by zero is a mistake in the code", () => {
    expect(() => Decimal.one.dividedBy(Decimal.zero)).toThrow(RangeError);
  });
});

test("values compare by size, whatever their digits", () => {
  const sorted = ["-10", "-9.5", "0", "0.05", "0.5", "2", "10", "10.01"].map(dec);
  expect([...sorted].reverse().sort((left, right) => left.compare(right))).toEqual(sorted);
  expect(dec("1.5").eq(dec("1.50"))).toBe(true);
});

test("a file gives back the decimals written to it, and leaves what isn't one", () => {
  const record = { rate: dec("1.20"), lines: [dec("-3")], odd: { $decimal: "x" }, more: { $decimal: "1", other: 2 } };
  expect(JSON.parse(JSON.stringify(record), reviveDecimals)).toEqual(record);
});
