/*
 * Checks that documentLink returns a link only when the service's answer can be used, and that its
 * errors tell the cases apart. The tests run against an in-memory service holding one quote and
 * one invoice, both with ID 501. Answers that it wouldn't give by itself are queued with next
 * before the call.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { LINK_DOCUMENT, Messages } from "../../testing/service/records/messages";
import { Refusal } from "../../testing/service/routes";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { zohoAt } from "../../testing/service/zohoSource";
import { MAKER } from "../maker";
import { documentLink } from "./documentLink";

function service() {
  const zoho = new ZohoRecords();
  for (const kind of ["quotes", "invoices"] as const) zoho.of(Documents).add(kind, zohoDocument(kind, "501"));
  return new MemoryService(zoho);
}

test.each(["quotes", "invoices"] as const)("a link to one of the %s shows it as it was", async kind => {
  const memory = service();
  const link = await documentLink(zohoAt(memory), kind, "501");
  // The document changes after the link is made. The recorded link must still hold the old total
  // of 189, so it shows a copy and not the live record.
  memory.zoho.of(Documents).change(kind, "501", { total: 7 });
  expect(link.customerID).toBe("201");
  expect(memory.zoho.of(Messages).links).toMatchObject([{ url: link.url, kind, document: { total: 189 } }]);
});

test.each([
  "http://plandrel.quorvel.example/watch/document/a",
  "https://other.example/watch/document/a",
  `${MAKER.service}.other.example/watch/document/a`,
  `${MAKER.service}/watch/document/`,
  `${MAKER.service}/watch/design/a`,
  `${MAKER.service}/watch/document/a?b`,
  `${MAKER.service}/watch/document/a b`,
  `${MAKER.service}/watch/document/${"a".repeat(300)}`,
])("no customer is sent to %s", async url => {
  const memory = service();
  // The answer has status 200 and a customer ID, so the URL alone must cause the refusal. The
  // third address begins with the service's own host name, which a prefix check without the slash
  // after the host would let through.
  memory.next(LINK_DOCUMENT, { answer: new Refusal(200, { url, customerId: "201" }) });
  await expect(documentLink(zohoAt(memory), "invoices", "501")).rejects.toThrow(
    "a link to the PDF that Tessan could not",
  );
});

test("a service without links says so in words for a text, and other refusals pass", async () => {
  const memory = service();
  // A 404 is the one refusal that gets its own wording here. The unknown ID 502 below must keep
  // the service's message, and the package is turned down by documentLink's own check.
  memory.next(LINK_DOCUMENT, { answer: new Refusal(404) });
  await expect(documentLink(zohoAt(memory), "invoices", "501")).rejects.toMatchObject({
    kind: "unsupported",
    message: expect.stringContaining("so this text has no link to the PDF."),
  });
  await expect(documentLink(zohoAt(memory), "invoices", "502")).rejects.toThrow("no such document");
  await expect(documentLink(zohoAt(memory), "packages", "501")).rejects.toThrow("Invalid Zoho record");
});
