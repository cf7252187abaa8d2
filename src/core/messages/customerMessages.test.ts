import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import type { DocumentRecord } from "../documents/document";
import type { DocumentKind } from "../documents/documentKind";
import { defaultCompany } from "../quotePicture/picture";
import { dec } from "../values/decimal";
import { documentEmail, documentText, paymentLinkEmail, paymentLinkText } from "./customerMessages";
import { repProblem } from "./sender";

const SAM = { name: "Sam Ortiz", phone: "(614) 555-0177", email: "sam@quorvel.example" };
const QUORVEL = { company: { ...defaultCompany, name: " Quorvel ", phone: "" }, rep: null };
const WITH_SAM = { ...QUORVEL, rep: SAM };
const NOBODY = { company: { ...defaultCompany, name: " " }, rep: { ...SAM, phone: "" } };

const about = (kind: DocumentKind, changes: Partial<DocumentRecord> = {}, firstName = "Ann") => ({
  document: documentOf(kind, { number: "N-1", total: dec("1600"), ...changes }),
  person: { firstName, email: "", phone: "" },
  today: "2026-02-04",
});
const LINK = {
  firstName: "Ann",
  quotes: ["QT-1"],
  amount: dec("800"),
  currency: "USD",
  url: "https://pay.example/1",
  retainerNumber: "RET-1",
};

test.each([
  {
    text: documentText(about("quotes"), QUORVEL, null),
    says: "Hi Ann, here is quote N-1 from Quorvel for $1,600.00. Reply here with any questions.",
  },
  {
    text: documentText(about("quotes", { expiryDate: "2026-02-04" }), WITH_SAM, "https://pdf.example/1"),
    says: "Hi Ann, here is quote N-1 from Quorvel for $1,600.00. It is valid until 2026-02-04. View the PDF: https://pdf.example/1 Reply here or call Sam at (614) 555-0177 with any questions. – Sam Ortiz, Quorvel",
  },
  {
    text: documentText(about("invoices", { balance: dec("250"), dueDate: "2026-02-04" }, " "), NOBODY, null),
    says: "Hi, here is invoice N-1 from us for $1,600.00. $250.00 is due by 2026-02-04. Reply here or call (614) 555-0134 with any questions. – Sam Ortiz",
  },
  {
    text: documentText(about("quotes", { expiryDate: "2026-02-03" }), QUORVEL, null),
    says: "Hi Ann, here is quote N-1 from Quorvel for $1,600.00. It was valid until 2026-02-03. Reply here with any questions.",
  },
  {
    text: documentText(about("invoices", { balance: dec("250"), dueDate: "2026-02-03" }), QUORVEL, null),
    says: "Hi Ann, here is invoice N-1 from Quorvel for $1,600.00. $250.00 was due by 2026-02-03. Reply here with any questions.",
  },
  {
    text: documentText(about("invoices", { balance: dec("250"), status: "void" }), QUORVEL, null),
    says: "Hi Ann, here is invoice N-1 from Quorvel for $1,600.00. Reply here with any questions.",
  },
  {
    text: documentText(about("retainerInvoices", { balance: dec("250"), total: null, number: "" }), QUORVEL, null),
    says: "Hi Ann, here is retainer invoice from Quorvel. $250.00 is due. Reply here with any questions.",
  },
  {
    text: documentText(about("creditNotes", { balance: dec("250") }), QUORVEL, null),
    says: "Hi Ann, here is credit note N-1 from Quorvel for $1,600.00. Reply here with any questions.",
  },
  {
    text: paymentLinkText(LINK, QUORVEL),
    says: "Hi Ann, here is the payment link for quote QT-1 from Quorvel: $800.00 due. Pay securely with Square: https://pay.example/1",
  },
  {
    text: paymentLinkText({ ...LINK, quotes: ["QT-1", "QT-2", "QT-3"] }, WITH_SAM),
    says: "Hi Ann, here is the payment link for quotes QT-1, QT-2 and QT-3 from Quorvel: $800.00 due. Pay securely with Square: https://pay.example/1 Reply here or call Sam at (614) 555-0177 with any questions. – Sam Ortiz, Quorvel",
  },
])("a text says: $says", ({ text, says }) => expect(text).toBe(says));

test.each([
  {
    email: documentEmail(about("quotes", { expiryDate: "2026-02-04" }), WITH_SAM),
    subject: "Quote N-1 from Quorvel",
    lines: [
      "Hi Ann,",
      "",
      "Thank you for the opportunity to quote your project. Quote N-1 for $1,600.00 is attached. It is valid until 2026-02-04.",
      "",
      "Reply here or call Sam at (614) 555-0177 with any questions.",
      "",
      "Sam Ortiz",
      "Sales rep, Quorvel",
      "(614) 555-0177 · sam@quorvel.example",
    ],
  },
  {
    email: documentEmail(about("invoices", { balance: dec("0") }), QUORVEL),
    subject: "Invoice N-1 from Quorvel",
    lines: [
      "Hi Ann,",
      "",
      "Invoice N-1 for $1,600.00 is attached.",
      "",
      "Reply here with any questions.",
      "",
      "Quorvel",
    ],
  },
  {
    email: paymentLinkEmail(LINK, NOBODY),
    subject: "Payment for quote QT-1 from us",
    lines: [
      "Hi Ann,",
      "",
      "You can pay $800.00 for quote QT-1 securely with Square, by card or bank transfer:",
      "",
      "https://pay.example/1",
      "",
      "Invoice RET-1 is attached for your records. Reply here or call (614) 555-0134 with any questions.",
      "",
      "Sam Ortiz",
      "Sales rep",
      "sam@quorvel.example",
    ],
  },
])("the e-mail “$subject”", ({ email, subject, lines }) => expect(email).toEqual({ subject, body: lines.join("\n") }));

test.each([
  { now: { rep: { ...SAM } }, said: null },
  { now: { rep: { ...SAM, phone: "(614) 555-0178" } }, said: "Your contact changed in your Quorvel account" },
  { now: { rep: null }, said: "Your contact was removed from your Quorvel account" },
  { now: { rep: null, isRepUnknown: true }, said: "Your Quorvel account couldn't be read" },
])("a message filled in with a salesperson who is now $now", ({ now, said }) => {
  const problem = repProblem(WITH_SAM, { ...QUORVEL, ...now });
  if (said) expect(problem).toContain(said);
  else expect(problem).toBeNull();
});
