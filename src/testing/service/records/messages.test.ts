/*
 * Runs the whole path of a document link: a started service, a client that creates the link, and a
 * plain fetch that opens it without the client's credentials.
 */
import { PDFDocument } from "pdf-lib";
import { expect, onTestFinished, test } from "vitest";
import { documentLink } from "../../../core/messages/documentLink";
import { fetchTransport } from "../../computer/nodeNetwork";
import { drivenClient } from "../plandrelClient";
import { startService } from "../service";
import { Documents } from "../zoho/zohoDocuments";
import { zohoThrough } from "../zohoSource";

test("a customer finds the PDF as it was when the link was made, and without a sign-in", async () => {
  const service = await startService({ hasCompany: true });
  onTestFinished(() => service.stop());
  const { client } = drivenClient(await service.connection(), { transport: fetchTransport });
  const documents = service.zoho.of(Documents);
  const id = String(documents.all("quotes")[0]?.estimate_id);
  const { url } = await documentLink(zohoThrough(client), "quotes", id);
  // The quote loses its lines after the link is made, so that the page count below can tell the
  // old state from the new.
  documents.change("quotes", id, { line_items: [] });
  const page = await fetch(url);
  expect(page.headers.get("Content-Type")).toBe("application/pdf");
  expect((await PDFDocument.load(await page.arrayBuffer())).getPageCount()).toBeGreaterThan(1);
  // One more character makes an address that no link has.
  expect((await fetch(`${url}x`)).status).toBe(404);
});
