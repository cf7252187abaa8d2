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
import { doubtOf, inDoubt } from "../../core/records/payments/doubt";
import { RecordKind } from "../../core/records/recordKind";
import { theOnly } from "../../core/values/lists";
import { sameIgnoringCase, trim } from "../../core/values/text";
import type { DirectoryKind } from "../directory/directoryKind";
import { DirectoryModel, type DirectorySurroundings } from "../directory/directoryModel";
import { isSavedDocument } from "../directory/savedRows";
import { clock, isWithin } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { NumberPrefixes } from "./numberPrefixes";

/** In milliseconds. */
const PAID_LASTS = 8 * 60 * 60_000;
/** Some kinds' lists don't say it. */
const REFERENCE = ["reference"] as const;

export type DocumentModels = Readonly<Record<DocumentKind, DocumentModel>>;

interface DocumentSurroundings extends DirectorySurroundings {
  readonly prefixes: NumberPrefixes;
}

/** One for each kind. An invoice is shown with its payments. */
export function documentModels(surroundings: DocumentSurroundings, notify: () => void): DocumentModels {
  const payments = new DocumentModel("paymentsReceived", surroundings, notify);
  const model = (kind: DocumentKind) =>
    kind === payments.kind
      ? payments
      : new DocumentModel(kind, surroundings, notify, kind === "invoices" ? [payments] : []);
  return Object.fromEntries(DocumentKind.allCases.map(kind => [kind, model(kind)])) as DocumentModels;
}

/** The search mode of one kind of documents. */
export class DocumentModel extends DirectoryModel<DocumentRecord> {
  readonly filterCycles = { primary: true, secondary: false };
  private readonly connection: ConnectionModel;

  constructor(
    readonly kind: DocumentKind,
    { prefixes, ...surroundings }: DocumentSurroundings,
    notify: () => void,
    /** The directories in which its details look something up. */
    private readonly related: readonly DocumentModel[] = [],
  ) {
    super(
      documentDirectory(kind, prefixes, () => this.knownPayments),
      surroundings,
      notify,
    );
    this.connection = surroundings.connection;
  }

  /** What helps to read their list. */
  get knownPayments(): KnownPayments {
    return { currency: this.connection.currency, record: id => this.index.row(id) };
  }

  /** The empty text for all statuses. */
  get statusFilter(): string {
    return this.group;
  }

  set statusFilter(status: string) {
    this.group = status;
    this.updateResults();
  }

  /** Those that its records have. The chosen one stays among them when its last record has moved on. */
  get statuses(): readonly string[] {
    const { groups } = this.index;
    return this.group === "" || groups.includes(this.group) ? groups : [...groups, this.group].sort();
  }

  /** Of the payments. Newest first. */
  appliedTo(invoice: DocumentRecord): readonly DocumentRecord[] {
    return paymentsAppliedTo(invoice, this.index);
  }

  /** Shows the record of that ID, selected. One that the directory hasn't yet is shown with what is known of it. */
  reveal(id: string, known: Partial<DocumentRecord> = {}): void {
    this.group = "";
    this.revealRow(this.rowOf(id, known));
  }

  /** Whoever looks for a customer by their new name finds these too. The names are by the customers' IDs. */
  async renameCustomers(names: ReadonlyMap<string, string>): Promise<void> {
    await this.list.amend(row => {
      const name = names.get(row.customerID ?? "") ?? row.customer;
      return name === row.customer ? row : { ...row, customer: name };
    });
  }

  /**
   * A save may have changed these, and may be under way for so many milliseconds more. They are marked until they have been
   * read again.
   */
  doubt(ids: readonly string[], settlingTime = 0): void {
    if (!this.isLive) return;
    for (const id of ids) {
      const record = this.latest(id);
      if (record) this.showSaved(inDoubt(record));
    }
    this.due.add(ids, settlingTime);
  }

  /** The one that is meant by "5003", as the search takes it. Of several it is the one that is written so, or open here. */
  meant(typed: string, isPossible: (record: DocumentRecord) => boolean = () => true): DocumentRecord | null {
    const named = this.index.named(typed).filter(isPossible);
    const isWrittenSo = ({ number }: DocumentRecord) => sameIgnoringCase(number, trim(typed));
    return named.find(isWrittenSo) ?? named.find(({ id }) => id === this.selectedID) ?? named[0] ?? null;
  }

  /** The same where Zoho may have to be asked: a colleague has just made it, or the list hasn't been read yet. */
  async lookFor(typed: string, signal: AbortSignal, isPossible?: (record: DocumentRecord) => boolean): Promise<void> {
    this.need();
    await this.loaded;
    if (!this.meant(typed, isPossible)) await this.askNewest(signal);
  }

  /** The whole number that is meant, for whoever can find the document by it. One that isn't here is written as its newest. */
  async numberMeant(typed: string, signal: AbortSignal): Promise<string> {
    const text = trim(typed);
    const failure = await this.lookFor(text, signal).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    const number = this.meant(text)?.number;
    if (number !== undefined) return sameIgnoringCase(number, text) ? text : number;
    const newest = this.index.search("", 1)[0];
    if (failure && !newest && /^\d+$/.test(text)) throw failure.error;
    return DocumentNumber.writtenAs(newest?.number ?? "", text);
  }

  /** Null where several have the number, or none. */
  numbered(number: string): DocumentRecord | null {
    return theOnly(this.index.named(number).filter(each => each.number === number));
  }

  /** The same as Zoho has it now. */
  async ofNumber(number: string, signal: AbortSignal): Promise<DocumentRecord | null> {
    await this.lookFor(number, signal, each => each.number === number);
    const record = this.numbered(number);
    if (record) await this.ask(record.id, signal);
    return this.numbered(number);
  }

  /** Has Zoho asked for all of a customer's. `hear` takes the answer. What isn't there any more leaves the list. */
  async askOf(customerID: string, signal: AbortSignal): Promise<void> {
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

  override hear(records: readonly DocumentRecord[], age: number): void {
    const isUnclear = (record: DocumentRecord) => {
      const known = this.record(record.id);
      return known !== null && !this.due.awaits(record.id) && isUsedOtherwise(record, known);
    };
    const unclear = records.filter(isUnclear);
    super.hear(
      records.filter(record => !unclear.includes(record)),
      age,
    );
    if (unclear.length > 0) this.due.add(unclear.map(({ id }) => id));
  }

  /** A record in sight keeps its lines through a sync, but the list knows better what is owed. */
  latest(id: string): DocumentRecord | null {
    const [seen, listed] = [this.record(id), this.index.row(id)];
    return seen && listed ? { ...seen, balance: listed.balance, status: listed.status } : seen;
  }

  /**
   * Shows a record as an editor has saved it, and then as Zoho has it: the editor reads less of it, and a colleague may have
   * changed the rest. Null when there is no such document here.
   */
  applyRecordEdit(record: RecordView): DocumentRecord | null {
    const document = this.record(record.id);
    if (!document) return null;
    const saved = documentWithRecord(document, record, clock.now());
    this.showSaved(saved);
    this.due.add([record.id]);
    return saved;
  }

  /** Its own records first: nobody sees it before they are there. */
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

  /** Also the lists in which its details look something up, where none has been read: they ask for it. */
  override refreshSelected(isAsked?: boolean): void {
    super.refreshSelected(isAsked);
    for (const model of this.related) if (!model.hasDirectory && !model.isLoading) model.sync();
  }

  override cycleFilter(_isSecondary: boolean, offset: -1 | 1): void {
    this.statusFilter = FilterCycle.step(["", ...this.statuses], this.group, offset) ?? "";
  }

  /**
   * Colleagues take payments of the record in sight, too. Where all is paid, `PaymentCheck` sees to it that they add up, so that
   * they may be some hours old. A list that was never read waits until somebody asks for it.
   */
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
    return doubtOf(record) !== null;
  }

  protected override notRead(id: string, why: string): void {
    const record = this.latest(id);
    if (record && doubtOf(record)) this.showSaved(inDoubt(record, why));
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
    bare: (id, now) => documentRecord({ [DocumentKind.idKey(kind)]: id }, kind, now),
    note: (records, signal) => prefixes.learn(kind, records, signal),
    demo: now => DocumentDemoData.records(kind, now),
    address: ({ region, organizationID }, record) => documentURL(region, organizationID, record),
    summary: { label: `${singular} details`, text: Document.copySummary },
    identifier: { label: `${singular} number`, text: ({ number }) => number },
  };
}
