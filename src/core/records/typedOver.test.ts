/*
 * Checks the three-way merge of form edits in typedOver and the news text about colleagues'
 * changes from newsOfRecord. Each case starts from the same loaded form and changes the user's
 * version, the current version, both or neither. The expected merge is then reused as input for
 * the news.
 */
import { expect, test } from "vitest";
import { newsOfRecord } from "./newsOfRecord";
import { typedOver } from "./typedOver";

const APPLIED = { 501: "200.00", 502: "50.00" };

/**
 * Builds new objects on every call, so equal forms are never the same reference and the merge has
 * to compare contents. Defaults replace only undefined: an empty reference or null charges stay as
 * given.
 */
function form(changes: { reference?: string; city?: string; applied?: object; charges?: object | null } = {}) {
  const { reference = "Kitchen", city = "Columbus", applied = APPLIED, charges = { shipping: "0.00" } } = changes;
  return {
    read: {},
    reference,
    charges,
    billing: { attention: "Ann", city },
    applied: new Map(Object.entries(applied)),
  };
}

type Form = ReturnType<typeof form>;

// In the last case, invoice 501 is dropped although the user typed 140, because the current form
// no longer has it. Invoice 504 stays because neither the loaded nor the current form has it. Null
// charges win over the typed 75.
test.each<{ what: string; typed?: Form; now?: Form; over: Form; news: string }>([
  { what: "nothing", over: form(), news: "" },
  { what: "theirs alone", now: form({ city: "Dublin" }), over: form({ city: "Dublin" }), news: "the billing address" },
  {
    what: "each another part",
    typed: form({ reference: "Laundry", applied: { ...APPLIED, 501: "140" } }),
    now: form({ applied: { ...APPLIED, 502: "20.00", 503: "30.00" } }),
    over: form({ reference: "Laundry", applied: { 501: "140", 502: "20.00", 503: "30.00" } }),
    news: "the invoices",
  },
  {
    what: "both the same part",
    typed: form({ reference: "Laundry" }),
    now: form({ reference: "" }),
    over: form({ reference: "Laundry" }),
    news: "the reference (now empty)",
  },
  {
    what: "both the same address",
    typed: form({ city: "Bend" }),
    now: form({ city: `Dublin\n${"x".repeat(60)}` }),
    over: form({ city: "Bend" }),
    news: `the billing address (now “Dublin ${"x".repeat(53)}…”)`,
  },
  {
    what: "both in the same way",
    typed: form({ city: "Bend" }),
    now: form({ city: "Bend" }),
    over: form({ city: "Bend" }),
    news: "",
  },
  {
    what: "one what the other took away",
    typed: form({ applied: { ...APPLIED, 501: "140", 504: "9" }, charges: { shipping: "75" } }),
    now: form({ applied: { 502: "50.00" }, charges: null }),
    over: form({ applied: { 502: "50.00", 504: "9" }, charges: null }),
    news: "the charges, the invoices",
  },
])("two people changed $what", ({ typed = form(), now = form(), over, news }) => {
  const forms = { typed, before: form(), now };
  expect(typedOver(forms)).toEqual(over);
  expect(newsOfRecord(forms, over)).toBe(news);
});
