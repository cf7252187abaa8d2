import { FilterCycle } from "../../core/catalog/filterCycle";
import { DocumentDemoData } from "../../core/documents/demoDocuments";
import { Document, type DocumentRecord, documentURL } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { DocumentNumber } from "../../core/documents/documentNumber";
import { documentRecord } from "../../core/documents/documentReader";
import {
  readChangedDocuments,
  readDocumentDetail,
  readDocuments,
  readDocumentsOf,
  readNewestDocuments,
} from "../../core/documents/documentReads";
import { DOCUMENT_SEARCH, paymentsAppliedTo } from "../../core/documents/documentSearch";
import { isUsedOtherwise, type KnownPayments } from "../../core/documents/listedPayment";
import { documentWithRecord } from "../../core/records/documents/demoRecords";
import type { RecordView } from "../../core/records/documents/recordView";
import { markUnconfirmed, unconfirmedChange } from "../../core/records/payments/unconfirmedChange";
import { RecordKind } from "../../core/records/recordKind";
import { theOnly } from "../../core/values/lists";
import { sameIgnoringCase, trim } from "../../core/values/text";
import type { DirectoryKind } from "../directory/directoryKind";
import { DirectoryModel, type DirectorySurroundings } from "../directory/directoryModel";
import { isSavedDocument } from "../directory/savedRows";
import { clock, isWithin } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { NumberPrefixes } from "./numberPrefixes";

/** Maximum age in ms of the saved payments of a fully paid invoice. Other invoices need newer ones. */
const PAID_LASTS = 8 * 60 * 60_000;
/** Field that Zoho's lists contain only for some kinds of documents. */
const REFERENCE = ["reference"] as const;

export type DocumentModels = Readonly<Record<DocumentKind, DocumentModel>>;

interface DocumentSurroundings extends DirectorySurroundings {
  readonly prefixes: NumberPrefixes;
}

/**
 * Creates a search mode for each kind of document. The one for invoices can access the payments, because an invoice's
 * details show them.
 */
export function documentModels(surroundings: DocumentSurroundings, notify: () => void): DocumentModels {
  const payments = new DocumentModel("paymentsReceived", surroundings, notify);
  const model = (kind: DocumentKind) =>
    kind === payments.kind
      ? payments
      : new DocumentModel(kind, surroundings, notify, kind === "invoices" ? [payments] : []);
  return Object.fromEntries(DocumentKind.allCases.map(kind => [kind, model(kind)])) as DocumentModels;
}

/** Search mode for one kind of document, such as invoices. */
export class DocumentModel extends DirectoryModel<DocumentRecord> {
  readonly filterCycles = { primary: true, secondary: false };
  private readonly connection: ConnectionModel;

  constructor(
    readonly kind: DocumentKind,
    { prefixes, ...surroundings }: DocumentSurroundings,
    notify: () => void,
    /** Models of other documents that are shown in a document's details, such as the payments of an invoice. */
    private readonly related: readonly DocumentModel[] = [],
  ) {
    super(
      documentDirectory(kind, prefixes, () => this.knownPayments),
      surroundings,
      notify,
    );
    this.connection = surroundings.connection;
  }

  /** Currency and earlier payments, which fill gaps in Zoho's list of payments. */
  get knownPayments(): KnownPayments {
    return { currency: this.connection.currency, record: id => this.index.row(id) };
  }

  /** Status by which the list is filtered. Empty for all statuses. */
  get statusFilter(): string {
    return this.group;
  }

  set statusFilter(status: string) {
    this.group = status;
    this.updateResults();
  }

  /** Statuses for the filter menu. Includes the chosen status, even if no document has it now. */
  get statuses(): readonly string[] {
    const { groups } = this.index;
    return this.group === "" || groups.includes(this.group) ? groups : [...groups, this.group].sort();
  }

  /** Payments that are applied to the invoice, newest first. Works only if `kind` is "paymentsReceived". */
  appliedTo(invoice: DocumentRecord): readonly DocumentRecord[] {
    return paymentsAppliedTo(invoice, this.index);
  }

  /** Selects the document. If the list lacks it, the `known` fields are shown until it has been read. */
  reveal(id: string, known: Partial<DocumentRecord> = {}): void {
    this.group = "";
    this.revealRow(this.rowOf(id, known));
  }

  /**
   * Updates customers' names on their saved documents, so that a search by the new name finds them. The keys of `names`
   * are customer IDs.
   */
  async renameCustomers(names: ReadonlyMap<string, string>): Promise<void> {
    await this.list.amend(row => {
      const name = names.get(row.customerID ?? "") ?? row.customer;
      return name === row.customer ? row : { ...row, customer: name };
    });
  }

  /**
   * Marks documents as outdated, and reads them again after `settlingTime` ms. `hasLanded`: whether a save has changed
   * them. False if its outcome is unknown.
   */
  doubt(ids: readonly string[], hasLanded: boolean, settlingTime = 0): void {
    if (!this.isLive) return;
    for (const id of ids) {
      const record = this.latest(id);
      if (record) this.showSaved(markUnconfirmed(record, { hasLanded }));
    }
    this.due.add(ids, settlingTime);
  }

  /**
   * Finds the document that the user means by a number such as "5003". Prefers an exact match, then the selected
   * document.
   */
  bestMatch(typed: string, isPossible: (record: DocumentRecord) => boolean = () => true): DocumentRecord | null {
    const named = this.index.named(typed).filter(isPossible);
    const isWrittenSo = ({ number }: DocumentRecord) => sameIgnoringCase(number, trim(typed));
    return named.find(isWrittenSo) ?? named.find(({ id }) => id === this.selectedID) ?? named[0] ?? null;
  }

  /**
   * Reads the newest documents from Zoho if `bestMatch` finds none for the typed number. A colleague may just have
   * created the document.
   */
  async lookFor(typed: string, signal: AbortSignal, isPossible?: (record: DocumentRecord) => boolean): Promise<void> {
    this.need();
    await this.loaded;
    if (!this.bestMatch(typed, isPossible)) await this.askNewest(signal);
  }

  /**
   * Completes a typed number, such as "389" to "QT-00389". If no document matches, copies the prefix and the zeros from
   * the newest document.
   */
  async completeNumber(typed: string, signal: AbortSignal): Promise<string> {
    const text = trim(typed);
    const failure = await this.lookFor(text, signal).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    const number = this.bestMatch(text)?.number;
    if (number !== undefined) return sameIgnoringCase(number, text) ? text : number;
    const newest = this.index.search("", 1)[0];
    if (failure && !newest && /^\d+$/.test(text)) throw failure.error;
    return DocumentNumber.writtenAs(newest?.number ?? "", text);
  }

  /** Document with exactly this number. Null if there is none, or if several have it. */
  numbered(number: string): DocumentRecord | null {
    return theOnly(this.index.named(number).filter(each => each.number === number));
  }

  /**
   * Finds the document with exactly this number. If this computer doesn't have it, looks among the newest ones in Zoho.
   * Null if there is none, or if the text is no number.
   */
  async findNumbered(number: string, signal: AbortSignal): Promise<DocumentRecord | null> {
    this.need();
    await this.loaded;
    if (DocumentNumber.prefix(number) === null) return null;
    await this.lookFor(number, signal, each => each.number === number);
    return this.numbered(number);
  }

  /** Reads the document with this number from Zoho. Null if no document has the number, or if several do. */
  async readByNumber(number: string, signal: AbortSignal): Promise<DocumentRecord | null> {
    await this.lookFor(number, signal, each => each.number === number);
    const record = this.numbered(number);
    if (record) await this.ask(record.id, signal);
    return this.numbered(number);
  }

  /**
   * Reads a customer's documents of this kind from Zoho, and removes deleted ones from the list. `applyRead` adds the
   * new ones.
   */
  async readOfCustomer(customerID: string, signal: AbortSignal): Promise<void> {
    const { zoho } = this.connection;
    const began = clock.now();
    if (!zoho) return;
    const source = { ...zoho, signal, now: clock.now, urgency: "asked" } as const;
    const there = new Set((await readDocumentsOf(customerID, source, this.kind)).map(({ id }) => id));
    const isGone = (record: DocumentRecord) =>
      record.customerID === customerID && record.fetchedAt < began && !there.has(record.id);
    for (const { id } of this.records.filter(isGone)) this.notFound(id);
    this.notify();
  }

  override applyRead(records: readonly DocumentRecord[], age: number): void {
    const isUnclear = (record: DocumentRecord) => {
      const known = this.record(record.id);
      return known !== null && !this.due.awaits(record.id) && isUsedOtherwise(record, known);
    };
    const unclear = records.filter(isUnclear);
    super.applyRead(
      records.filter(record => !unclear.includes(record)),
      age,
    );
    if (unclear.length > 0) this.due.add(unclear.map(({ id }) => id));
  }

  /** Latest version of a document. Takes balance and status from the list, because the details on screen can be older. */
  latest(id: string): DocumentRecord | null {
    const [seen, listed] = [this.record(id), this.index.row(id)];
    return seen && listed ? { ...seen, balance: listed.balance, status: listed.status } : seen;
  }

  /**
   * Shows a document as the editor has saved it. Then reads it again, because a colleague may have changed other
   * fields. Null if this computer doesn't have the document.
   */
  applyRecordEdit(record: RecordView): DocumentRecord | null {
    const document = this.record(record.id);
    if (!document) return null;
    const saved = documentWithRecord(document, record, clock.now());
    this.showSaved(saved);
    this.due.add([record.id]);
    return saved;
  }

  /** Loads the saved documents, and then related ones that their details show, such as an invoice's payments. */
  override need(): void {
    super.need();
    for (const model of this.related) void this.loaded.then(() => model.need());
  }

  override shown(): void {
    super.shown();
    this.refreshRelated();
  }

  override refreshVisible(): void {
    super.refreshVisible();
    if (this.isShown) this.refreshRelated();
  }

  /** Reads the selected document again. Also syncs related documents, such as payments, if they have never been synced. */
  override refreshSelected(isAsked?: boolean): void {
    super.refreshSelected(isAsked);
    for (const model of this.related) if (!model.hasDirectory && !model.isLoading) model.sync();
  }

  override cycleFilter(_isSecondary: boolean, offset: -1 | 1): void {
    this.statusFilter = FilterCycle.step(["", ...this.statuses], this.group, offset) ?? "";
  }

  /** Syncs outdated payments that the details of the selected invoice show. `refreshSelected` does the first sync. */
  private refreshRelated(): void {
    const { selected } = this;
    if (!selected) return;
    const isPaid = Document.amountDue(selected)?.isZero() === true;
    for (const model of this.related) {
      const isRecent = isPaid && isWithin(model.lastSync ?? 0, PAID_LASTS);
      if (!isRecent && model.hasDirectory && !model.needsAccess) model.keepFresh();
    }
  }

  protected override isInDoubt(record: DocumentRecord): boolean {
    return unconfirmedChange(record) !== null;
  }

  protected override notRead(id: string, why: string): void {
    const record = this.latest(id);
    const change = record && unconfirmedChange(record);
    if (change) this.showSaved(markUnconfirmed(record, { ...change, failure: why }));
  }
}

function documentDirectory(
  kind: DocumentKind,
  prefixes: NumberPrefixes,
  known: () => KnownPayments,
): DirectoryKind<DocumentRecord> {
  const singular = DocumentKind.singular(kind);
  return {
    name: kind,
    isRow: isSavedDocument(kind),
    search: DOCUMENT_SEARCH,
    firstGroup: "",
    listed: [
      "number",
      "customer",
      "date",
      "status",
      "total",
      "balance",
      ...(RecordKind.editedFrom(kind) ? REFERENCE : []),
    ],
    readAll: (source, reading) => readDocuments(source, kind, known(), reading),
    readChanged: (source, since, isKnown) => readChangedDocuments(source, kind, known(), since, isKnown),
    readNewest: source => readNewestDocuments(source, kind, known()),
    readDetail: (source, id) => readDocumentDetail(source, kind, id),
    recordWithIDOnly: (id, now) => documentRecord({ [DocumentKind.idKey(kind)]: id }, kind, now),
    note: (records, signal) => prefixes.learn(kind, records, signal),
    demo: now => DocumentDemoData.records(kind, now),
    address: ({ region, organizationID }, record) => documentURL(region, organizationID, record),
    summary: { label: `${singular} details`, text: Document.copySummary },
    identifier: { label: `${singular} number`, text: ({ number }) => number },
  };
}
