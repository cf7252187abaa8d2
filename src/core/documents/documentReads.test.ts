import { expect, test } from "vitest";
import { zohoDocument } from "../../testing/service/zohoDocuments";
import { zohoWith } from "../../testing/zohoSource";
import { isAccessDenied } from "../zoho/accessDenied";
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
