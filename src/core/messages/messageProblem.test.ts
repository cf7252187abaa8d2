/*
 * Checks which message is reported for a text or e-mail that can't be sent, and that one exactly
 * at a length limit passes.
 */
import { expect, test } from "vitest";
import { messageProblem } from "./messageProblem";

const TEXT = { to: "(614) 555-0123", subject: "", body: "Hi" };
const EMAIL = { to: "ann@mail.example", subject: "Your quote", body: "Hi" };

// An emoji takes two UTF-16 units, so 500 of them fill the limit of 1000 and one more sign makes
// 1001. The third case has two faults, and the number is reported before the empty body.
test.each([
  { message: { ...TEXT, body: "😀".repeat(500) }, said: null },
  {
    message: { ...TEXT, body: `${"😀".repeat(500)}!` },
    said: "The text is 1001 characters; Zoho Voice sends up to 1000.",
  },
  { message: { ...TEXT, to: "555-0123", body: "" }, said: "Enter the customer's mobile number with its area code." },
  { message: { ...TEXT, body: " \n" }, said: "Write the text message." },
])("a text of $message.body.length units: $said", ({ message, said }) =>
  expect(messageProblem("text", message) ?? "fine").toContain(said ?? "fine"),
);

// Each row changes a valid e-mail. With both a bad address and no subject, the address is reported
// first.
test.each([
  { changes: { subject: "S".repeat(250), body: "B".repeat(20_000) }, said: null },
  { changes: { to: "ann", subject: "" }, said: "Enter the customer's email address. Separate several with commas." },
  { changes: { subject: " " }, said: "Enter a subject." },
  { changes: { subject: "S".repeat(251) }, said: "Shorten the subject." },
  { changes: { body: " " }, said: "Write the email message." },
  { changes: { body: "B".repeat(20_001) }, said: "Shorten the email message." },
])("an e-mail: $said", ({ changes, said }) => expect(messageProblem("email", { ...EMAIL, ...changes })).toBe(said));
