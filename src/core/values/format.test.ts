import { expect, test } from "vitest";
import { dec } from "./decimal";
import { Format } from "./format";

test.each([
  [Format.price(dec("1600"), "USD"), "$1,600.00"],
  [Format.price(dec("-0.125"), "USD", 3), "-$0.125"],
  [Format.price(dec("-0.001"), "USD"), "$0.00"],
  [Format.price(dec("2.665"), "EUR"), "€2.67"],
  [Format.price(dec("9007199254740993.01"), ""), "9,007,199,254,740,993.01"],
  [Format.price(dec("5"), "US$"), "5.00 US$"],
  [Format.price(dec("5"), "USD", Number.NaN), "$5.00"],
  [Format.price(null, "USD"), "—"],
  [Format.rate(dec("1.125"), "USD"), "$1.125"],
  [Format.rate(dec("12.5"), "USD"), "$12.50"],
  [Format.rate(dec("0.12345678"), "USD"), "$0.123457"],
  [Format.rate(dec("1.5"), "USD", 3), "$1.500"],
  [Format.rate(dec("189"), "USD", 0), "$189"],
  [Format.rate(dec("189.5"), "USD", 0), "$189.50"],
  [Format.rate(null, "USD"), "—"],
  [Format.amountText(dec("1234567.5")), "1234567.50"],
  [Format.amountText(dec("-0.125")), "-0.125"],
  [Format.amountText(dec("18")), "18.00"],
  [Format.quantity(dec("12500.50")), "12500.5"],
  [Format.roundedAmount(dec("-1.005")).toString(), "-1.01"],
])("a number is written %s", (text, expected) => expect(text).toBe(expected));

test("times are written for the reader's own zone, and in UTC for programs", () => {
  const time = new Date(2026, 0, 5, 15, 4).getTime();
  expect(Format.dateTime(time)).toBe("January 5, 2026 at 3:04 PM");
  expect(Format.dateTimeShort(time)).toBe("Jan 5, 2026, 3:04 PM");
  expect(Format.dateShort(time)).toBe("Jan 5, 2026");
  expect(Format.iso8601(Date.UTC(2026, 0, 5, 15, 4, 9, 123))).toBe("2026-01-05T15:04:09Z");
});

test("a time that is none is a dash", () => {
  for (const write of [Format.dateTime, Format.dateTimeShort, Format.dateShort, Format.iso8601]) {
    expect([Number.NaN, 1e99].map(write)).toEqual(["—", "—"]);
  }
});
