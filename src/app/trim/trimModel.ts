import { TrimForm } from "../../core/trim/trimForm";
import { trimSheetState } from "../../core/trim/trimSheetState";
import type { TrimSheetState } from "../../core/trim/trimView";
import type { AppModel } from "../appModel";
import { TrimSheetModel } from "./trimSheetModel";

const QUOTE_CHANGED =
  "The quote changed, so Toe kick & molding closed without setting anything. Open it again to count the new lines.";
const CATALOG_CHANGED =
  "The catalog updated, so Toe kick & molding closed without setting anything. Open it again to use the current items.";

type TrimSurroundings = Pick<
  AppModel,
  | "assistantQuotes"
  | "catalog"
  | "connection"
  | "covers"
  | "notify"
  | "payments"
  | "quickLook"
  | "quote"
  | "quoteActions"
>;

/** Opens Toe kick & molding over the composer, and sets its pieces only on the quote and the catalog that it counted. */
export class TrimModel {
  sheet: TrimSheetModel | null = null;
  /** When the sheet opened. */
  private catalogRevision = 0;
  private quoteIdentity = 0;

  constructor(private readonly app: TrimSurroundings) {}

  get isOpen(): boolean {
    return this.sheet !== null;
  }

  get canOpen(): boolean {
    return this.hasRoom && this.app.quote.takesChanges;
  }

  get state(): TrimSheetState | null {
    return this.sheet && trimSheetState(this.sheet.form, this.sheet.version);
  }

  /**
   * Its key works only in the composer. The palette shows that first. A quantity that was just typed is counted, so it may
   * open later, unless something else has by then. Of some of that only the caller knows.
   */
  open(fromShortcut: boolean, isPanelFree = () => true): void {
    const { quote } = this.app;
    if (!this.hasRoom || (fromShortcut && !quote.isPresented)) return;
    const isLate = quote.isBusy;
    quote.change(isThere => {
      if (!isLate || (isThere() && isPanelFree())) this.openNow();
      else quote.mention("You had gone on, so Toe kick & molding wasn't opened.");
    });
  }

  private openNow(): void {
    const { quote, quoteActions, covers, quickLook, catalog, payments } = this.app;
    if (!this.hasRoom) return;
    if (!quote.isPresented) quoteActions.showQuoteComposer();
    if (covers.hasOpenSheet) return; // It had waited under the hidden composer.
    quickLook.close(); // It would lie above the sheet.
    const form = TrimForm.open({
      lines: quote.draft.lines,
      catalog: catalog.current.items.map(item => catalog.preferredDetail(item)),
      designLink: quote.design.designLink,
      designUnavailable: payments.trim.trimMessage,
    });
    this.sheet = new TrimSheetModel(form, payments.trim, () => this.app.notify());
    this.catalogRevision = catalog.revision;
    this.quoteIdentity = quote.edits.quoteIdentity;
    this.app.notify();
  }

  /** Neither the design's counts nor Books' rates land after this. */
  close(): void {
    if (!this.sheet) return;
    this.sheet.close();
    this.sheet = null;
    this.app.notify();
  }

  reset(): void {
    this.close();
  }

  /** After every change of any model. It goes with its quote: another may have the same lines, and another design. */
  follow(): void {
    if (this.sheet && this.quoteIdentity !== this.app.quote.edits.quoteIdentity) this.close();
  }

  setOnQuote(version: number): void {
    const { sheet } = this;
    const { quote } = this.app;
    if (sheet?.version !== version || sheet.form.pricing || TrimForm.setBlocker(sheet.form)) return;
    if (!TrimForm.hasCounted(sheet.form, quote.draft.lines)) this.giveUp(QUOTE_CHANGED);
    else if (this.hasOtherCatalog) this.giveUp(CATALOG_CHANGED);
    else this.price(sheet);
  }

  private get hasRoom(): boolean {
    const { covers, connection, assistantQuotes } = this.app;
    if (assistantQuotes.review) return false; // It would come up with the composer, and lie under this sheet.
    return !covers.blocksPanelShortcuts && connection.canSearch;
  }

  private get hasOtherCatalog(): boolean {
    return this.app.catalog.revision !== this.catalogRevision;
  }

  private price(sheet: TrimSheetModel): void {
    const { quote } = this.app;
    const hasCounted = () => TrimForm.hasCounted(sheet.form, quote.draft.lines);
    sheet.startPricing();
    quote.lines.setTrim(TrimForm.settings(sheet.form), {
      stillValid: () => sheet === this.sheet && !this.hasOtherCatalog && hasCounted(),
      done: landed => {
        if (sheet !== this.sheet) return;
        if (landed) this.close();
        else if (this.hasOtherCatalog) this.giveUp(CATALOG_CHANGED);
        else if (!hasCounted()) this.giveUp(QUOTE_CHANGED);
        else sheet.pricingFailed(quote.notice?.text ?? null); // The sheet covers that notice.
      },
    });
  }

  /** The sentence is too long for a toast alone, so it stays under the quote. */
  private giveUp(sentence: string): void {
    this.close();
    this.app.quote.publish(sentence, true);
  }
}
