/*
 * Tests the payment form from typed text to validated input, without any request. Cases start from
 * a loaded payment of 300 with 200 on invoice 1 and 50 on another, which leaves 50 unused. Form
 * functions return new forms, and `checkedPayment` turns a form into problems, input and a flag
 * for changes.
 */
import { describe, expect, test } from "vitest";
import { paymentOf } from "../../../testing/records/payments";
import { dec } from "../../values/decimal";
import { checkedPayment, PaymentEditForm } from "./paymentForm";

/**
 * Taking the functions off the object works because they call each other through
 * `PaymentEditForm`, not `this`.
 */
const { of, type, typeApplied, addInvoice, removeInvoice, unused } = PaymentEditForm;
/**
 * The empty number makes messages fall back to "Invoice ID 3".
 */
const THIRD = { invoiceID: "3", invoiceNumber: "", date: "2026-01-09", currency: "USD", owed: dec("80") };
const opened = () => of(paymentOf());

describe("what is typed for an invoice", () => {
  // The limit follows from the other invoice's 50: 250 + 50 is exactly the payment's 300, and
  // 250.01 exceeds it. Zero is valid here because it takes the payment off an invoice that already
  // had it. Unreadable text counts as a change too, since there is no input to compare.
  test.each([
    { text: "$1,234.50", problem: "The amounts applied add up to more than the payment." },
    { text: "250", problem: undefined },
    { text: "250.01", problem: "The amounts applied add up to more than the payment." },
    { text: "0", problem: undefined },
    { text: "-1", problem: "An amount applied can't be negative." },
    { text: "10.005", problem: "An amount applied can have at most two decimal places." },
    { text: "1,23", problem: "INV-1: enter the amount applied (0 takes the payment off it)." },
    { text: "", problem: "INV-1: enter the amount applied (0 takes the payment off it)." },
  ])("may be $text or not", ({ text, problem }) => {
    expect(checkedPayment(typeApplied(opened(), "1", text))).toMatchObject({
      hasChanges: true,
      problems: problem ? [problem] : [],
    });
  });

  test.each([
    { text: "", problem: "Invoice ID 3: enter the amount to apply." },
    { text: "0", problem: "Invoice ID 3: apply more than 0, or take the invoice off again." },
    { text: "80.5", problem: "Invoice ID 3 owes 80.00, less than the 80.50 applied to it." },
  ])("is more than 0 and no more than it owes when it was added, which $text isn't", ({ text, problem }) => {
    const form = typeApplied(addInvoice(opened(), THIRD), "3", text);
    expect(checkedPayment(form)).toMatchObject({ input: null, problems: [problem] });
    // Without a known balance there is nothing to compare 50 with. It also fits the payment, as
    // 250 + 50 = 300.
    const unknown = typeApplied(addInvoice(opened(), { ...THIRD, owed: null }), "3", "50");
    expect(checkedPayment(unknown).problems).toEqual([]);
  });
});

// Changes are found by comparing parsed input with that of a freshly opened form, so different
// spellings of the same value don't count.
test.each([
  ["as it is", opened()],
  ["with 200 typed over 200.00", typeApplied(opened(), "1", "$200")],
  ["with spaces typed after a text", type(opened(), "reference", "1042 ")],
  ["with an invoice added and taken off again", removeInvoice(addInvoice(opened(), THIRD), "3")],
  ["after something was typed for an invoice that it hasn't", typeApplied(opened(), "9", "5")],
])("a payment %s is unchanged", (_, form) => expect(checkedPayment(form).hasChanges).toBe(false));

// A known mode is saved as a code if the loaded mode was a code, but as a title if that was a
// title. Unknown modes are kept as typed.
test.each([
  { read: "banktransfer", shown: "Bank Transfer", typed: " Bank Transfer ", saved: "banktransfer" },
  { read: "check", shown: "Check", typed: "credit card", saved: "creditcard" },
  { read: "Check", shown: "Check", typed: "Credit Card", saved: "Credit Card" },
  { read: "check", shown: "Check", typed: "Store gift card", saved: "Store gift card" },
])("the mode $read is shown as $shown, and $typed is saved as $saved", ({ read, shown, typed, saved }) => {
  const form = of(paymentOf({ mode: read }));
  expect(form.mode).toBe(shown);
  expect(checkedPayment(form).hasChanges).toBe(false);
  expect(checkedPayment(type(form, "mode", typed)).input?.mode).toBe(saved);
});

// Tabs are allowed in the reference, and line breaks only in the notes. U+2028 isn't a control
// character, so the pattern has to name it separately.
test.each([
  { date: "2026-02-30", problems: ["Enter the payment date as YYYY-MM-DD."] },
  { mode: " ", problems: ["Enter the payment mode."] },
  { mode: "m".repeat(101), problems: ["Payment mode can be at most 100 characters."] },
  { reference: "a\tb", notes: "a\nb", problems: [] },
  {
    ...{ reference: "a\u2028b", notes: "n".repeat(1001) },
    problems: ["Reference can't have line breaks or control characters.", "Notes can be at most 1000 characters."],
  },
])("a payment with other texts has the problems $problems", ({ problems, ...texts }) =>
  expect(checkedPayment({ ...opened(), ...texts }).problems).toEqual(problems),
);

test("one on more than 200 invoices can't be saved", () => {
  // The amounts are unchanged and add up to 201, below 300, so only the number of invoices can
  // cause a problem.
  const applications = Array.from({ length: 201 }, (_, place) => ({ invoiceId: `${place}`, applied: 1 }));
  expect(checkedPayment(of(paymentOf({ applications }))).problems).toEqual([
    "A payment applied to more than 200 invoices can't be edited here.",
  ]);
});

test("an added invoice gets what is left, but no more than it owes", () => {
  const amount = (form: PaymentEditForm, owed: string | null) =>
    addInvoice(form, { ...THIRD, owed: owed === null ? null : dec(owed) }).applied.get("3");
  expect(amount(opened(), "80")).toBe("50.00");
  expect(amount(opened(), null)).toBe("50.00");
  // 300 - 20.50 - 50 leaves 229.50, so the 80 owed is the lower limit.
  expect(amount(typeApplied(opened(), "1", "20.5"), "80")).toBe("80.00");
  // Nothing is left after 250 + 50, and the suggestion is then empty instead of "0.00".
  expect(amount(typeApplied(opened(), "1", "250"), "80")).toBe("");
  // An unreadable amount makes the unused amount unknown, so nothing is suggested.
  expect(amount(typeApplied(opened(), "1", "?"), "80")).toBe("");
  // The suggested 80 counts as applied: 229.50 - 80 = 149.50.
  expect(unused(addInvoice(typeApplied(opened(), "1", "20.5"), THIRD))).toEqual(dec("149.5"));
});
