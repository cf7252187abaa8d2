/*
 * Sets up a shop with several quotes for one customer and drives the sheet that combines them in
 * one payment link. `at` builds the service and the app, loads the quotes, opens the sheet, ticks
 * the other quotes and waits for the model to come to rest. After that a test sends intents,
 * awaits `settled`, and reads the state through the getters. PDFs that the app saves end up in an
 * array instead of a file.
 */
import type { PackageFiles } from "../../app/quotePackage/packagePdf";
import type { SquareSection } from "../../core/paymentLinks/paymentLinksView";
import type { PackageSheetState } from "../../core/quotePackage/packageView";
import { inflate } from "../../main/pdf/inflate";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { SquareLinks } from "../service/money/squareLinks";
import { connectionWith } from "../service/plandrel";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { AtPanel } from "./atPanel";
import { lookUp } from "./office";
import { signedInFiles, signedInModel } from "./signedIn";

/**
 * Test data: Ann Smith has quotes for the kitchen (501), the bath (502) and the laundry (503), a paid deposit and a
 * credit. Bob Lee has one quote.
 */
export function annsHome(): ZohoRecords {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith"), zohoContact("202", "Bob Lee")];
  const rooms = [
    { total: 1000, date: "2026-01-09", reference_number: "Kitchen" },
    { total: 400, date: "2026-01-08", reference_number: "Primary bath" },
    { total: 250, date: "2026-01-07", reference_number: "Laundry" },
  ];
  // IDs follow the position in `rooms`, so place 0 becomes 501 and place 2 becomes 503. Reordering
  // the rooms changes which ID belongs to which room, and tests refer to quotes by ID.
  const quotes = rooms.map((room, place) => zohoDocument("quotes", `${501 + place}`, { ...room, status: "sent" }));
  const bobs = { customer_id: "202", customer_name: "Bob Lee" };
  zoho.of(Documents).set("quotes", [...quotes, zohoDocument("quotes", "504", { ...bobs, status: "sent" })]);
  const paid = { status: "paid", balance: 0, date: "2026-01-02" };
  zoho.of(Documents).set("retainerInvoices", [zohoDocument("retainerInvoices", "601", { ...paid, total: 150 })]);
  // Of this credit of 90, only 60 is left, so a test can tell whether the total or the balance was
  // used.
  const credit = { status: "open", total: 90, balance: 60, date: "2025-12-01" };
  zoho.of(Documents).set("creditNotes", [zohoDocument("creditNotes", "701", credit)]);
  return zoho;
}

/** Simulated user who combines several quotes in one payment link. */
export class Packaging extends AtPanel {
  readonly saved: { readonly name: string; readonly pdf: Uint8Array }[] = [];
  private readonly files: PackageFiles = {
    inflate,
    // Reports success without writing anything, and keeps the PDF under its name for the test to
    // examine.
    save: async (pdf, name) => {
      this.saved.push({ name, pdf });
      return true;
    },
  };

  private constructor(
    readonly service: MemoryService,
    readonly copied: string[] = [],
  ) {
    super(signedInModel(signedInFiles(connectionWith()), { transport: service.transport, copied }));
    this.app.shown();
  }

  /** Opens the sheet for the kitchen's quote, with the quotes `others` ticked. */
  static async at(others: readonly string[] = [], service = new MemoryService(annsHome())): Promise<Packaging> {
    const at = new Packaging(service);
    // The quotes have to be loaded before the sheet is opened, because `beginPackage` is given no
    // quote and starts from what the panel has.
    await lookUp(at.app, "quotes");
    at.send.beginPackage();
    for (const id of others) at.send.toggleQuoteInPackage(id);
    await at.settled();
    return at;
  }

  /**
   * Throws while the sheet is closed, and so does `charges`, which reads it. Use `isOpen` to test
   * for a closed sheet.
   */
  get sheet(): PackageSheetState {
    const sheet = this.state.quotePackage;
    if (!sheet) throw new Error("The sheet is closed.");
    return sheet;
  }

  get isOpen(): boolean {
    return this.state.quotePackage !== null;
  }

  get section(): SquareSection | null {
    return this.state.documents?.detail?.square ?? null;
  }

  get square(): SquareLinks {
    return this.service.zoho.of(SquareLinks);
  }

  /** Charge for each quote, and then the total. */
  get charges(): readonly string[] {
    // Three rows give four texts, with the amount due now at the end. Without a summary the list
    // is empty.
    const { summary } = this.sheet;
    return summary ? [...summary.rows.map(({ charge }) => charge), summary.dueNow] : [];
  }

  /**
   * Returns before the PDF is ready, so await `settled` before reading `saved`.
   */
  savePdf(): void {
    this.app.quotePackage.savePdf(this.files);
  }

  /** Waits until nothing is loading or being saved. */
  async settled(): Promise<void> {
    const { quotePackage: model } = this.app;
    // The section's links count only once the sheet is closed. Both getters are read anew on each
    // pass, so a sheet that closes during the wait is noticed.
    const isLinkBusy = () => !this.isOpen && (this.section?.form?.busy || this.section?.links.some(({ busy }) => busy));
    // One turn passes before the first check, so that work just started can raise its flag.
    // Otherwise the loop could end before anything had begun.
    do await nextTurn();
    while (model.isReading || model.isFindingCard || model.isMakingLink || model.isSaving || isLinkBusy());
    // Leaves one more turn for whatever follows when the last flag falls.
    await nextTurn();
  }
}
