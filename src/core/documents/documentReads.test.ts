import { expect, test } from "vitest";
import { zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { zohoWith } from "../../testing/service/zohoSource";
import { keepingLeftOut } from "../directory/leftOut";
import { dec } from "../values/decimal";
import { isAccessDenied } from "../zoho/accessDenied";
import { DocumentKind } from "./documentKind";
import { documentRecord } from "./documentReader";
import { readDocumentDetail, readDocuments } from "./documentReads";

const parcel = (id: string) => zohoDocument("packages", id);

test.each([
  { kind: "quotes", path: "estimates", key: "estimates", row: { estimate_id: "1" } },
  { kind: "packages", path: "packages", key: "package", row: { package_id: "1" } },
  { kind: "paymentsReceived", path: "customerpayments", key: "customer_payments", row: { payment_id: "1" } },
  { kind: "salesReturns", path: "salesreturns", key: "salesreturns", row: { salesreturn_id: "1" } },
] as const)("$kind are read from under $key", async ({ kind, path, key, row }) => {
  const source = zohoWith(asked => (asked === path ? { [key]: [row] } : undefined));
  expect(await readDocuments(source, kind)).toMatchObject([{ kind, id: "1", fetchedAt: 5_000, isDetail: false }]);
});

test.each([
  { answer: { invoices: [] }, said: "incomplete packages directory" },
  { answer: { packages: [parcel("1"), parcel("x")] }, said: "package without a valid ID" },
  { answer: { packages: [parcel("1")], page_context: { has_more_page: true } }, said: "packages pagination did not" },
])("a list is refused: $said", async ({ answer, said }) => {
  const source = zohoWith(() => answer);
  await expect(readDocuments(source, "packages")).rejects.toThrow(said);
});

test("a kind that Zoho denies says so", async () => {
  const source = zohoWith(() => ({ code: 57 }));
  const error = await readDocuments(source, "salesReturns").catch(error => error);
  expect(isAccessDenied(error)).toBe(true);
  expect(error.message).toContain("Zoho Inventory denied access to sales returns.");
});

test("a package that comes in a list is taken", async () => {
  const source = zohoWith(() => ({ package: [parcel("1"), parcel("2")] }));
  expect(await readDocumentDetail(source, "packages", "2")).toMatchObject({ number: "PKG-2", isDetail: true });
});

test.each([
  { id: "1/email", body: parcel("1"), said: "Invalid Zoho record or organization ID." },
  { id: "1", body: null, said: "did not return this package's details" },
  { id: "1", body: [parcel("1"), parcel("1")], said: "did not return this package's details" },
  { id: "1", body: parcel("2"), said: "a different record" },
])("a detail is refused: $said", async ({ id, body, said }) => {
  const source = zohoWith(() => ({ package: body }));
  await expect(readDocumentDetail(source, "packages", id)).rejects.toThrow(said);
});

test.each([
  {
    what: "a project without its name is still the one of the list, and a reference that was taken out is gone",
    kind: "retainerInvoices",
    listed: { project_or_estimate_name: "QT-7", reference_number: "Pantry", balance: 50 },
    read: { project_name: null, reference_number: "", balance: 0 },
    shown: { project: "QT-7", reference: "", balance: dec("0") },
  },
  {
    what: "a payment that has arrived is no other than in the list",
    kind: "paymentsReceived",
    listed: { payment_number: "7", invoice_number: "INV-3" },
    read: { status: "success", invoices: [] },
    shown: { number: "7", status: "", invoiceNumbers: [], applications: [] },
  },
  {
    what: "a shipment that was taken back leaves no tracking number",
    kind: "packages",
    listed: { status: "shipped", tracking_number: "T1", quantity: 4 },
    read: {},
    shown: { status: "shipped", trackingNumber: "", quantity: dec("4") },
  },
] as const)("$what", async ({ kind, listed, read, shown }) => {
  const id = { [DocumentKind.idKey(kind)]: "1" };
  const source = zohoWith(() => ({ [DocumentKind.bodyKey(kind)]: { ...id, ...read } }));
  const row = documentRecord({ ...id, ...listed }, kind, 1_000);
  expect(keepingLeftOut(await readDocumentDetail(source, kind, "1"), row)).toMatchObject(shown);
});

test.each([
  { what: "as much in the organization's currency", row: { bcy_amount: 100 }, before: "", currency: "USD" },
  { what: "another figure there", row: { bcy_amount: 73 }, before: "", currency: "" },
  { what: "another figure there, and was read by itself", row: { bcy_amount: 73 }, before: "CAD", currency: "CAD" },
  { what: "the same figure at par, and was read by itself", row: { bcy_amount: 100 }, before: "CAD", currency: "CAD" },
  { what: "no figure there", row: {}, before: "", currency: "" },
])("a listed payment with $what is in '$currency'", async ({ row, before, currency }) => {
  const source = zohoWith(() => ({ customerpayments: [{ payment_id: "1", amount: 100, ...row }] }));
  const record = () => ({ ...documentRecord({ payment_id: "1" }, "paymentsReceived", 0), currency: before });
  expect(await readDocuments(source, "paymentsReceived", { currency: "USD", record })).toMatchObject([{ currency }]);
});
