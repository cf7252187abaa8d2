import { expect, test } from "vitest";
import { DocumentNumber } from "./documentNumber";

const PREFIXES = {
  quotes: [],
  retainerInvoices: ["inv"],
  salesOrders: ["ord", "soweb"],
  invoices: ["inv"],
  packages: [],
  creditNotes: [],
  paymentsReceived: [],
  salesReturns: [],
};

test.each([
  { text: "INV-00123", current: "items", modes: ["retainerInvoices", "invoices"] },
  { text: "#inv 12", current: "invoices", modes: ["retainerInvoices"] },
  { text: "SO-WEB-7", current: "items", modes: ["salesOrders"] },
  { text: "est7", current: "customers", modes: ["quotes"] },
  { text: "Invoice # INV-12", current: "items", modes: ["retainerInvoices", "invoices"] },
  { text: "SO-7", current: "items", modes: [] },
  { text: "INV", current: "items", modes: [] },
  { text: "-00123", current: "items", modes: [] },
])("$text typed in $current could be found in $modes", ({ text, current, modes }) =>
  expect(DocumentNumber.modes(text, PREFIXES, current)).toEqual(modes),
);
