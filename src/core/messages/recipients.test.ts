/*
 * Checks how typed phone numbers and e-mail addresses are normalized or refused, and that the
 * resulting keys recognize the same recipient in another spelling.
 */
import { expect, test } from "vitest";
import { displayPhone, emailAddresses, phoneNumber, recipientKey } from "./recipients";

// Ten digits are read as a North American number, but a foreign one without its "+" is refused,
// not guessed at. "+1 614 555 012" is a digit short and must not pass as a foreign number, since
// those can't start with 1.
test.each([
  ["(614) 555-0123", "+16145550123"],
  [" 1 614.555.0123 ", "+16145550123"],
  ["+1 (614) 555-0123", "+16145550123"],
  ["+44 20 7946 0958", "+442079460958"],
  ["+44 (0)20 7946 0958", "+442079460958"],
  ["\u202a(614)\u00a0555\u20110123\u202c", "+16145550123"], // Contains invisible characters copied from a contact or letter.
  ["614–555–0123", "+16145550123"],
  ["44 20 7946 0958", null],
  ["555-0123", null],
  ["(014) 555-0123", null],
  ["+1 614 555 012", null],
  ["+0 614 555 0123", null],
  ["614-555-0123 x7", null],
  ["+", null],
])("the phone number %s is %s", (typed, number) => expect(phoneNumber(typed)).toBe(number));

test("a number is shown as people write it", () =>
  expect(["+16145550123", "+442079460958"].map(displayPhone)).toEqual(["(614) 555-0123", "+442079460958"]));

const ELEVEN = Array.from({ length: 11 }, (_, place) => `ann${place}@mail.example`);

test.each([
  { typed: "Ann@Mail.example, bob@mail.example;ANN@mail.EXAMPLE\n", found: ["ann@mail.example", "bob@mail.example"] },
  { typed: "o'neil+kitchen@mail-1.co.example", found: ["o'neil+kitchen@mail-1.co.example"] },
  { typed: "\u200bann@mail.example", found: ["ann@mail.example"] },
  { typed: ELEVEN.slice(1).join(" "), found: ELEVEN.slice(1) },
  { typed: ELEVEN.join(" "), found: null },
  { typed: " , ", found: null },
  { typed: "ann@mail.example, bob", found: null },
  { typed: "ann@localhost", found: null },
  { typed: "ann@-mail.example", found: null },
  { typed: "Ann <ann@mail.example>", found: null },
  { typed: `${"a".repeat(242)}@mail.example`, found: null },
])("the addresses in $typed", ({ typed, found }) => expect(emailAddresses(typed)).toEqual(found));

test("the same people have the same key, however they are typed", () => {
  expect(recipientKey("text", "614-555-0123")).toBe(recipientKey("text", "+16145550123"));
  // The addresses differ in order, case and separator, none of which may affect the key.
  expect(recipientKey("email", "b@x.example a@x.example")).toBe(recipientKey("email", "A@x.example, b@x.example"));
  expect(recipientKey("email", "614-555-0123")).toBeNull();
});
