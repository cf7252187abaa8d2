import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { Draft } from "../../core/quote/quoteDraft";
import { ReplaceForm, replacementSearch } from "../../core/replace/replaceForm";
import type { Replacement } from "../../core/replace/replacement";
import { replaceSheetState } from "../../core/replace/replaceSheetState";
import type { ReplaceSheetState } from "../../core/replace/replaceView";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";

const WAITS_FOR_SYNC = "The catalog is syncing, so nothing was replaced. Replace once it finishes.";
const CATALOG_UPDATED =
  "The catalog updated, so Replace closed without changing anything. Open it again to use the current items.";
const QUOTE_IS_BUSY = "The quote can't be changed just now, so nothing was replaced. Try again in a moment.";

/** One opening of the sheet. What waits for Books' rates holds on to its own, and so never touches a later one. */
interface Opening {
  readonly catalogRevision: number;
  readonly quoteIdentity: number;
  form: ReplaceForm;
}

type ReplaceSurroundings = Pick<AppModel, "catalog" | "catalogSync" | "covers" | "notify" | "quote" | "toast">;

/** Replace lines. It is open for one quote and one catalog, and closes when either gives way to another. */
export class ReplaceModel {
  private opening: Opening | null = null;

  constructor(private readonly app: ReplaceSurroundings) {}

  get isOpen(): boolean {
    return this.opening !== null;
  }

  get state(): ReplaceSheetState | null {
    if (!this.opening) return null;
    const { quote } = this.app;
    const surroundings = { lines: quote.draft.lines, results: this.results };
    return replaceSheetState(this.opening.form, { ...surroundings, price: amount => quote.price(amount) });
  }

  open(lineID: string): void {
    const { catalog, covers, quote } = this.app;
    if (covers.hasOpenSheet || !quote.takesChanges || !Draft.line(quote.draft, lineID)) return;
    const form = ReplaceForm.open(lineID);
    this.opening = { catalogRevision: catalog.revision, quoteIdentity: quote.edits.quoteIdentity, form };
    this.app.notify();
  }

  /** Also while it waits for Books' rates: nothing is replaced then. */
  close(): void {
    if (!this.opening) return;
    this.opening = null;
    this.app.notify();
  }

  reset(): void {
    this.close();
  }

  /** After every change of any model. */
  follow(): void {
    const { opening } = this;
    if (!opening || this.isCurrent(opening)) return;
    const { quote } = this.app;
    this.close();
    if (opening.quoteIdentity === quote.edits.quoteIdentity) quote.publish(CATALOG_UPDATED, true);
  }

  setTicked(lineID: string, isTicked: boolean): void {
    if (Draft.line(this.app.quote.draft, lineID)) this.change(form => ReplaceForm.setTicked(form, lineID, isTicked));
  }

  setQuery(text: string): void {
    this.change(form => ReplaceForm.setQuery(form, text));
  }

  /** One of the results, or the first of them. */
  pick(itemID?: string): void {
    const item = itemID === undefined ? this.results[0] : withID(this.results, itemID);
    if (item) this.change(form => ReplaceForm.pick(form, item));
  }

  unpick(itemID: string): void {
    this.change(form => ReplaceForm.unpick(form, itemID));
  }

  setQuantity(itemID: string, text: string): void {
    this.change(form => ReplaceForm.setQuantity(form, itemID, text));
  }

  apply(): void {
    const { opening } = this;
    const { catalogSync, quote, toast } = this.app;
    if (!opening || opening.form.replacing) return;
    const replacement = ReplaceForm.replacement(opening.form, quote.draft.lines);
    if (catalogSync.isSyncing) {
      toast.show(WAITS_FOR_SYNC, true);
      this.change(form => ReplaceForm.failed(form, WAITS_FOR_SYNC)); // The sheet may hide the footer.
    } else if (replacement) this.replace(opening, replacement);
  }

  private get results(): readonly InventoryItem[] {
    const { catalog } = this.app;
    const query = this.opening?.form.query ?? "";
    return replacementSearch(catalog.current.index, query, item => catalog.preferredDetail(item));
  }

  private replace(opening: Opening, replacement: Replacement): void {
    const { quote } = this.app;
    const noticeBefore = quote.notice;
    const failure = () => (quote.notice && quote.notice !== noticeBefore ? quote.notice.text : QUOTE_IS_BUSY);
    this.change(ReplaceForm.applying);
    quote.lines.replaceLines(replacement, {
      stillValid: () => this.isCurrent(opening),
      done: landed => {
        if (opening !== this.opening) return;
        if (landed) this.close();
        else this.change(form => ReplaceForm.failed(form, failure()));
      },
    });
  }

  private isCurrent(opening: Opening): boolean {
    const { catalog, quote } = this.app;
    const hasSameQuote = opening.quoteIdentity === quote.edits.quoteIdentity;
    return opening === this.opening && hasSameQuote && opening.catalogRevision === catalog.revision;
  }

  private change(step: (form: ReplaceForm) => ReplaceForm): void {
    if (!this.opening) return;
    this.opening.form = step(this.opening.form);
    this.app.notify();
  }
}
