import { expect, test } from "vitest";
import { isPdf } from "../../core/documents/documentPdf";
import type { SearchMode } from "../../core/panel/searchMode";
import { PDF_CHANGED, type PdfAnswer } from "../../core/pdf/pdfView";
import { NO_FOCUS } from "../../main/bridge/dispatch";
import { panelIntents } from "../../main/panel/panelIntents";
import { panelKey } from "../../main/panel/panelKeys";
import { testWindows } from "../../testing/people/models";
import { lookUp, officeModelAt } from "../../testing/people/office";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../appModel";
import { pdfSheet } from "./pdfState";

const PRESS = { code: "KeyP", key: "P", ctrl: true, alt: false, shift: true, meta: false, repeat: false };

/** Selects the first of two documents and opens its PDF with Ctrl+Shift+P. */
async function reader(mode: SearchMode = "invoices") {
  const zoho = new ZohoRecords();
  for (const kind of ["quotes", "invoices", "packages"] as const) {
    zoho.of(Documents).set(kind, [zohoDocument(kind, "502", { date: "2026-01-09" }), zohoDocument(kind, "501")]);
  }
  const service = new MemoryService(zoho);
  const app = await lookUp(officeModelAt(service), mode);
  const press = () => panelKey(PRESS, { app, windows: testWindows(), focus: NO_FOCUS, isBlocked: false });
  press();
  return {
    ...{ app, service, press },
    send: panelIntents(app, testWindows()),
    get sheet() {
      return pdfSheet(app);
    },
  };
}

const hasPdf = (answer: PdfAnswer) => "data" in answer && isPdf(answer.data);

test("an invoice's PDF is read from Books, under its name", async () => {
  const at = await reader();
  expect(at.sheet).toEqual({
    key: "invoices:502",
    edition: 0,
    target: {
      title: "Invoice INV-502",
      caption: "As saved in Zoho Books",
      noun: "invoice",
      fileName: "Invoice INV-502.pdf",
    },
    service: "Zoho Books",
    isSaving: false,
    sendUnavailable: null,
  });
  expect(hasPdf(await at.app.pdf.read())).toBe(true);
});

test("a package has none, and an item neither", async () => {
  for (const mode of ["packages", "items"] as const) expect((await reader(mode)).sheet).toBeNull();
});

test("the keys open none while the composer hides the documents", async () => {
  const at = await reader("quotes");
  at.send.closePdf();
  at.app.quoteActions.showQuoteComposer();
  at.press();
  expect(at.sheet).toBeNull();
});

test("it stays open while another document is selected, and can only be sent from its own", async () => {
  const at = await reader();
  at.app.documents.invoices.moveSelection(1);
  at.press();
  expect(at.sheet).toMatchObject({ key: "invoices:502", sendUnavailable: "Select this document to send it." });
  at.send.sendPdf("email");
  expect([at.sheet?.key, at.app.messages.form]).toEqual(["invoices:502", null]);
  at.app.documents.invoices.moveSelection(-1);
  at.send.sendPdf("email");
  expect([at.sheet, at.app.messages.form?.target]).toEqual([null, expect.objectContaining({ id: "502" })]);
});

test.each<[string, (app: AppModel) => void]>([
  ["another mode is searched", app => app.search.switchMode("quotes")],
  ["the demo takes the organization's place", app => app.connection.useDemo()],
  ["the person signs out", app => app.connection.disconnect()],
])("it closes when %s", async (_, change) => {
  const at = await reader();
  change(at.app);
  expect(at.sheet).toBeNull();
});

test("a failure is a sentence, and another read starts anew", async () => {
  const { app, service } = await reader();
  service.next(`${ZOHO}?accept=pdf`, { answer: zohoSays(404, { code: 5, message: "Gone." }) });
  expect(await app.pdf.read()).toEqual({ error: "Could not open the PDF. Zoho: Gone. (HTTP 404, code 5)." });
  expect(hasPdf(await app.pdf.read())).toBe(true);
});

test("a read ends with its sheet, and changes nothing in the next one", async () => {
  const { app, service, press, send } = await reader();
  service.next(`${ZOHO}?accept=pdf`, { answer: "never" });
  const read = app.pdf.read();
  await expect.poll(() => service.asked.some(({ query }) => query.accept === "pdf")).toBe(true);
  send.closePdf();
  press();
  expect([await read, hasPdf(await app.pdf.read())]).toEqual([{ error: expect.any(String) }, true]);
});

test("what a colleague has changed since isn't printed before its PDF is read anew, nor what was closed", async () => {
  const { app, service } = await reader();
  const change = (total: number) => service.zoho.of(Documents).change("invoices", "502", { total });
  await expect.poll(() => app.activeDocument?.selected?.isDetail).toBe(true);
  const edition = () => pdfSheet(app)?.edition;
  service.zoho.of(Documents).change("invoices", "502", { status: "viewed" });
  expect([await app.pdf.whyNotPrint(), edition()]).toEqual([null, 0]);
  change(950);
  expect([await app.pdf.whyNotPrint(), edition()]).toEqual([PDF_CHANGED, 1]);
  expect([await app.pdf.whyNotPrint(), edition()]).toEqual([null, 1]);
  change(700);
  service.next(`${ZOHO}?path=invoices/502`, { answer: "dropped" });
  expect(await app.pdf.whyNotPrint()).toBeNull(); // Printing isn't blocked if Zoho doesn't respond, because the customer is waiting.
  app.documents.invoices.refreshSelected();
  await expect.poll(edition).toBe(2);
  const closed = app.pdf.whyNotPrint();
  app.pdf.close();
  expect(await closed).not.toBeNull();
});

test("the demo has a PDF of its own, which nobody can send", async () => {
  const at = await reader();
  at.app.connection.useDemo();
  at.app.search.switchMode("invoices");
  at.press();
  expect(at.sheet).toMatchObject({
    target: { title: "Invoice INV-003", caption: "A made-up PDF of a fictional record" },
    sendUnavailable: "Emails and texts can't be sent with demo data.",
  });
  expect(hasPdf(await at.app.pdf.read())).toBe(true);
});
