import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { searchForLine } from "../../../core/catalog/lineSearch";
import { Document, type DocumentRecord } from "../../../core/documents/document";
import { addressesOver } from "../../../core/records/addressesOver";
import { type AmountChanges, mayChangeTotal, recordAmountChanges } from "../../../core/records/documents/amountChanges";
import { documentWithRecord, recordFromDocument } from "../../../core/records/documents/demoRecords";
import { savedInDemo } from "../../../core/records/documents/demoSave";
import type { RecordInput } from "../../../core/records/documents/recordInput";
import { type AskedRecord, recordForEditing, saveRecord } from "../../../core/records/documents/recordRequests";
import type { RecordView } from "../../../core/records/documents/recordView";
import type { EditResult } from "../../../core/records/editorView";
import { changedLines } from "../../../core/records/form/changedLines";
import { checkedForm } from "../../../core/records/form/checkedForm";
import { linesNews } from "../../../core/records/form/linesNews";
import { linesOver } from "../../../core/records/form/linesOver";
import { itemRefusal, RECORD_TEXTS, RecordForm, whyRatesDiffer } from "../../../core/records/form/recordForm";
import type { RecordFormLine } from "../../../core/records/form/recordFormLine";
import { chargesOver } from "../../../core/records/form/typedCharges";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { RecordEditError } from "../../../core/records/recordWrite";
import type { MergeInput } from "../../../core/records/typedOver";
import { deepEqual, isOneOf } from "../../../core/values/equal";
import { TessanError } from "../../../core/values/errors";
import { Format } from "../../../core/values/format";
import { withID } from "../../../core/values/lists";
import { joinPresent } from "../../../core/values/text";
import { AddressPicks } from "../../addresses/addressPicks";
import { stopwatch } from "../../http/runtime";
import { QuoteDealModel } from "../deals/quoteDealModel";
import { type EditAccess, type EditGrant, grantOf } from "../editAccess";
import { type CheckedForm, EditorModel, type EditorSurroundings, type TypedForm } from "../editorModel";
import type { PendingSalespeople } from "./pendingSalespeople";
import { RecordSalespeople } from "./recordSalespeople";

const MOST_PICKS = 20;
/** Saving again overrides a payment warning if it happens between `READ_AFTER` and `TOLD_FOR` ms after the warning. */
const [READ_AFTER, TOLD_FOR] = [600, 120_000];

interface EditedDocument {
  readonly kind: EditedKind;
  readonly document: DocumentRecord;
}

/** Item search of the form, open while the user chooses an item for a line. */
interface Picker {
  /** Key of the line for which the user is choosing an item, or "new" to add a line. */
  readonly target: string;
  readonly query: string;
}

/** Edits a quote, sales order, invoice, retainer invoice or credit note. */
export class RecordEditModel extends EditorModel<EditedDocument, RecordForm, RecordInput> {
  picker: Picker | null = null;
  /** Last warning shown about a payment in progress, and the time since then. */
  private lastWarning = { payment: "", since: stopwatch() };
  /** Latest change of the lines, as a text for screen readers. */
  linesNews = "";
  readonly salespeople: RecordSalespeople;
  readonly deal: QuoteDealModel;
  readonly addresses = new AddressPicks(
    {
      edit: change => this.edit(form => ({ ...form, ...change(form, form.read) })),
      fillIn: change => this.fillIn(form => ({ ...form, ...change(form, form.read) })),
      refuse: message => this.refuse(message),
    },
    this.app.addresses,
  );
  /** Full data of documents edited in demo mode. Demo documents themselves lack some of the fields. */
  private readonly demoRecords = new WeakMap<DocumentRecord, RecordView>();

  constructor(app: EditorSurroundings, access: EditAccess, pending: PendingSalespeople) {
    super(app, access);
    this.salespeople = new RecordSalespeople(app, pending);
    this.deal = new QuoteDealModel(app, access, {
      isBeingSaved: () => this.isSaving,
      dealChanged: signal => this.takeVersion(signal),
    });
  }

  override get canSave(): boolean {
    return super.canSave && !this.addresses.isPending && !this.deal.isChanging;
  }

  override get isBusy(): boolean {
    return super.isBusy || this.deal.isChanging;
  }

  /** Waits for the record's save and for a change of the quote's deal, which are separate requests. */
  override get settled(): Promise<void> | null {
    const [saved, linked] = [super.settled, this.deal.settled];
    return saved && linked ? saved.then(() => linked) : (saved ?? linked);
  }

  /** Items found by the picker's search, best matches first. */
  get pickerResults(): readonly InventoryItem[] {
    const { catalog } = this.app;
    const { picker, form } = this;
    if (!picker || !form) return [];
    const line = form.lines.find(({ key }) => key === picker.target);
    const skus = form.lines.map(({ sku }) => sku);
    const found = searchForLine(catalog.current.index, picker.query, skus, line?.sku, MOST_PICKS);
    return found.map(item => catalog.preferredDetail(item));
  }

  /**
   * Message about unfinished work for a user who has left the editor. Includes a failed change of the quote's deal,
   * which is saved separately.
   */
  override get leftOver(): string | null {
    const failed = this.isBusy ? null : this.deal.changeFailure;
    return super.leftOver ?? (failed && `${this.named?.name}: ${failed}`);
  }

  /**
   * Warning after a save that the customer could pay a wrong amount, for example by an old payment link. Null if there
   * is none.
   */
  get outdatedRequests(): string | null {
    const { result, target } = this;
    return result && target?.kind === "quote" ? this.app.outdatedQuotes.paymentWarning(target.document.id) : null;
  }

  override reset(): void {
    super.reset();
    this.deal.close();
  }

  /** Reopens the quote's deal as well, because its error messages tell the user to reopen the record. */
  override reopen(): void {
    super.reopen();
    if (this.deal.canReopen) this.deal.reopen();
  }

  override save(): void {
    if (this.addresses.holdsSave()) return;
    if (this.canSave) this.picker = null;
    super.save();
  }

  /** Changes a field of the form, such as "notes" or "billing.city". */
  update(field: string, text: string): void {
    if (isOneOf(RECORD_TEXTS, field)) this.edit(form => RecordForm.type(form, field, text));
    else this.addresses.type(field, text);
  }

  /** Public, because requests from the page change the form through it. */
  override edit(change: (form: RecordForm) => RecordForm): void {
    super.edit(form => {
      const changed = change(form);
      this.linesNews = linesNews(form, changed) || this.linesNews;
      return changed;
    });
  }

  removeLine(key: string): void {
    if (this.picker?.target === key) this.picker = null;
    this.edit(form => RecordForm.removeLine(form, key));
  }

  openPicker(target: string): void {
    if (!this.isLocked && !this.confirmation) this.pickWith({ target, query: "" });
  }

  setPickerQuery(query: string): void {
    if (this.picker) this.pickWith({ ...this.picker, query });
  }

  closePicker(): void {
    this.pickWith(null);
  }

  /** Puts the found item with this ID into the line, or the first search result if the ID is null. */
  pick(itemID: string | null): void {
    const { picker, form, pickerResults: found } = this;
    const item = itemID === null ? found[0] : withID(found, itemID);
    if (!picker || !item || !form) return;
    const { currency } = this.app.connection;
    const key = picker.target === "new" ? null : picker.target;
    const refusal = itemRefusal(form, key, item);
    this.closePicker();
    if (refusal) this.refuse(refusal);
    else if (key === null) this.edit(typed => RecordForm.addItem(typed, item, currency));
    else this.edit(typed => RecordForm.changeItem(typed, key, item, currency));
  }

  protected nameOf({ kind, document }: EditedDocument) {
    const { id, customerID } = document;
    return { what: RecordKind.title(kind), name: Document.displayNumber(document), id, customerID };
  }

  protected override opened({ kind, document }: EditedDocument): void {
    this.salespeople.open(kind, document);
    if (kind === "quote") this.deal.open(document);
  }

  protected grantFor({ kind }: EditedDocument): EditGrant {
    return grantOf(kind);
  }

  protected override begin(): void {
    this.picker = null;
    this.linesNews = "";
    this.salespeople.forget();
    super.begin();
  }

  protected async read(target: EditedDocument, signal: AbortSignal): Promise<RecordView> {
    if (this.isDemo) return this.readDemo(target);
    const record = await this.access.ask(grantOf(target.kind), ({ client, zoho }) =>
      recordForEditing(client, askedRecord(target, zoho.organizationID), signal),
    );
    this.tellPane(record);
    return record;
  }

  protected formOf(record: RecordView): RecordForm {
    return RecordForm.of(record, this.app.connection.pricePrecision);
  }

  protected check(form: RecordForm): CheckedForm<RecordInput> {
    return checkedForm(form);
  }

  /**
   * Changed amounts that the user has to confirm. Null if there are none, and for quotes and sales orders, whose
   * amounts aren't owed yet.
   */
  protected changesToConfirm({ read }: RecordForm, input: RecordInput): AmountChanges | null {
    return RecordKind.isMoney(read.kind) ? recordAmountChanges(input) : null;
  }

  protected confirmed(input: RecordInput, { newTotal }: AmountChanges): RecordInput {
    return { ...input, confirmedSubtotal: newTotal ?? "unknown" };
  }

  protected async write(target: EditedDocument, _: RecordForm, input: RecordInput): Promise<RecordView> {
    if (target.kind === "quote" && mayChangeTotal(input)) await this.checkPayment(target.document);
    if (this.isDemo) return this.saveDemo(input);
    return this.salespeople.save(input.salespersonID, () =>
      this.access.ask(grantOf(target.kind), ({ client, zoho }) =>
        saveRecord(client, askedRecord(target, zoho.organizationID), input),
      ),
    );
  }

  protected override typedOver({ typed, before, now }: MergeInput<RecordForm>): RecordForm {
    const over = linesOver({ typed: typed.lines, before: before.lines, now: now.lines }, now.ratePrecision);
    // Catalog rates don't apply if a colleague has given the record a price list or another currency.
    const isOverpriced = whyRatesDiffer(now, this.app.connection.currency) !== null;
    const lines = isOverpriced ? over.map(line => (this.hasCatalogRate(line) ? { ...line, rate: "" } : line)) : over;
    const charges = chargesOver({ typed: typed.charges, before: before.charges, now: now.charges });
    return { ...super.typedOver({ typed, before, now }), ...addressesOver({ typed, before, now }), lines, charges };
  }

  private hasCatalogRate({ read, itemID, sku, rate }: RecordFormLine): boolean {
    const item = itemID !== null && itemID !== read?.itemID ? this.app.catalog.lineItemFor(itemID, sku) : null;
    return item?.rate != null && Format.amountText(item.rate) === rate;
  }

  protected override newsOf({ typed, before, now }: MergeInput<RecordForm>, seen: RecordForm): string {
    const lines = changedLines({ typed: typed.lines, before: before.lines, now: now.lines }, now.ratePrecision);
    return joinPresent([super.newsOf({ typed, before, now }, seen), ...lines], ", ");
  }

  protected override withoutPending(form: RecordForm): TypedForm<RecordForm> {
    return this.addresses.withoutPending(form);
  }

  protected override show(record: RecordView): void {
    this.addresses.forget();
    super.show(this.salespeople.of(record));
  }

  protected saved({ kind, document }: EditedDocument, record: RecordView): void {
    const { outdatedQuotes } = this.app;
    if (kind === "quote" && document.total?.eq(record.total) === false) outdatedQuotes.mayNotFit(document.id);
    else if (kind === "quote") outdatedQuotes.add(document.id);
    this.showInDirectory(record);
  }

  protected override saveFailed(target: EditedDocument, error: unknown): void {
    const saved = error instanceof RecordEditError ? error.saved : null;
    if (saved) {
      // Books has saved at least a part of the changes.
      this.showInDirectory(saved);
      this.salespeople.learn(saved);
    } else super.saveFailed(target, error);
    if (target.kind === "quote" && error instanceof RecordEditError) {
      this.app.outdatedQuotes.mayNotFit(target.document.id); // The total may have changed all the same.
    }
  }

  protected override outdated({ kind, document }: EditedDocument, settlingTime: number): void {
    this.app.documents[RecordKind.documentKind(kind)].changedInZoho(document.id, {}, settlingTime);
  }

  protected outcome(record: RecordView): EditResult {
    const saved = this.isDemo ? "Saved in the demo only. Nothing was sent to Zoho Books." : "Saved in Zoho Books.";
    return { text: joinPresent([saved, amounts(record)], " "), isPartial: false };
  }

  /** Throws a warning if the customer may be paying the quote right now. Saving again overrides it. */
  private async checkPayment(quote: DocumentRecord): Promise<void> {
    const since = this.lastWarning.since(); // Measured before the request, so that its duration doesn't count.
    const payment = await this.app.quoteRequests.beingPaid(quote);
    const isTold = payment === this.lastWarning.payment && since < TOLD_FOR;
    if (payment === null || (isTold && since > READ_AFTER)) return;
    if (!isTold) this.lastWarning = { payment, since: stopwatch() };
    throw TessanError.message(`${payment} To change it all the same, save again.`);
  }

  /**
   * Loads the quote's new `version` after its deal has changed, because Books rejects a save with an old one. Keeps the
   * old one if a colleague has changed other data, so that the save reports the conflict.
   */
  private async takeVersion(signal: AbortSignal): Promise<void> {
    const { target } = this;
    const now = target && (await this.read(target, signal).catch(() => null));
    const { form } = this;
    if (!now || !form || signal.aborted) return;
    const read = { ...form.read, version: now.version };
    const { salesperson } = now.salespersonGiven ? now : read;
    if (deepEqual({ ...now, salesperson }, read)) this.form = { ...form, read };
  }

  /** Updates the record shown in the panel if the data just read for editing differs. */
  private tellPane(record: RecordView): void {
    const documents = this.app.documents[RecordKind.documentKind(record.kind)];
    const shown = documents.latest(record.id);
    if (!shown) return;
    const now = documentWithRecord(shown, record, shown.fetchedAt);
    const listed = ({ status, total, balance, reference, date }: DocumentRecord) => {
      return { status, total, balance, reference, date };
    };
    const isAsShown = shown.isDetail ? deepEqual(now, shown) : deepEqual(listed(now), listed(shown));
    if (!isAsShown) documents.applyRecordEdit(record);
  }

  private showInDirectory(record: RecordView): void {
    const document = this.app.documents[RecordKind.documentKind(record.kind)].applyRecordEdit(record);
    if (document && this.isDemo) this.demoRecords.set(document, record);
  }

  private readDemo({ kind, document }: EditedDocument): RecordView {
    const record = this.demoRecords.get(document) ?? recordFromDocument(document);
    if (!record) throw TessanError.message(`This demo ${RecordKind.singular(kind)} can't be edited.`);
    return record;
  }

  private saveDemo(input: RecordInput): RecordView {
    const itemOf = (id: string, sku: string) => this.app.catalog.lineItemFor(id, sku);
    return savedInDemo(input, { salespeople: this.salespeople.choices, itemOf });
  }

  private pickWith(picker: Picker | null): void {
    this.picker = picker;
    this.notify();
  }
}

function askedRecord({ kind, document: { id, number } }: EditedDocument, organizationID: string): AskedRecord {
  return { kind, organizationID, id, number };
}

/** Total and balance as text. Empty for quotes and sales orders, whose amounts aren't owed yet. */
function amounts({ kind, currency, total, balance }: RecordView): string {
  if (!RecordKind.isMoney(kind)) return "";
  const left = balance ? Format.price(balance, currency) : "not given";
  return `Total ${Format.price(total, currency)} · ${balanceWord(kind)} ${left}.`;
}

export function balanceWord(kind: EditedKind): string {
  return kind === "creditNote" ? "remaining credit" : "balance";
}
