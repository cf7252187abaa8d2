import type { DocumentRecord } from "../../../core/documents/document";
import { PlandrelError } from "../../../core/plandrel/plandrelError";
import { recordSalespeople } from "../../../core/records/documents/recordRequests";
import { RecordSalesperson } from "../../../core/records/documents/recordSalesperson";
import type { RecordView } from "../../../core/records/documents/recordView";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { describe } from "../../../core/values/errors";
import { withID } from "../../../core/values/lists";
import type { AppModel } from "../../appModel";
import { SingleTask } from "../../http/singleTask";
import type { PendingSalespeople, RecordPlace } from "./pendingSalespeople";

/** Salespeople to choose from in a record's editor, with a warning about earlier choices that Books hasn't confirmed. */
export class RecordSalespeople {
  /** All salespeople of the organization. Null until read. */
  all: readonly RecordSalesperson[] | null = null;
  /** Why the organization's salespeople couldn't be read. Null if there was no error. */
  message: string | null = null;
  private readonly reading = new SingleTask();
  /** Last known salesperson of the record, for responses that leave the field out. */
  private own: RecordSalesperson | null = null;
  /**
   * Identifies the record in the list of salesperson changes that Books hasn't confirmed. Null in demo mode, where
   * nothing is sent to Books.
   */
  private place: RecordPlace | null = null;

  constructor(
    private readonly app: Pick<AppModel, "connection" | "documents" | "notify" | "serviceAccess">,
    private readonly pending: PendingSalespeople,
  ) {}

  /** Salespeople to choose from. Includes the record's current salesperson, who may have left the organization. */
  get choices(): readonly RecordSalesperson[] {
    const { own, all } = this;
    const others = all ?? [];
    return !own || withID(others, own.id) ? others : [own, ...others];
  }

  /**
   * Warning about the record's salesperson, such as that Books may not have saved the user's choice. Null if there is
   * nothing to warn about.
   */
  get warning(): string | null {
    return this.place && this.pending.warning(this.place);
  }

  open(kind: EditedKind, document: DocumentRecord): void {
    const { zoho } = this.app.connection;
    this.own = RecordSalesperson.ofDocument(document);
    this.place = zoho && { region: zoho.region, organizationID: zoho.organizationID, kind, id: document.id };
  }

  forget(): void {
    this.reading.cancel();
    this.all = null;
    this.message = null;
  }

  /** Returns the record with its last known salesperson, since the response may leave the field out. */
  of(record: RecordView): RecordView {
    if (this.place) this.pending.recordRead(this.place, record);
    this.learn(record);
    if (!this.all) this.read(record.kind);
    return { ...record, salesperson: this.own };
  }

  learn({ salesperson, salespersonGiven }: RecordView): void {
    if (salespersonGiven) this.own = salesperson;
  }

  /**
   * Saves the record, and remembers a new salesperson until Books confirms it. `id` is null if the salesperson doesn't
   * change.
   */
  save(id: string | null, save: () => Promise<RecordView>): Promise<RecordView> {
    if (id === null || !this.place) return save();
    const salesperson = withID(this.choices, id) ?? { id, name: `Salesperson ${id}`, email: "" };
    return this.pending.saveNoted(this.place, salesperson, save);
  }

  private read(kind: EditedKind): void {
    const { connection, documents, serviceAccess } = this.app;
    if (!RecordKind.editsSalesperson(kind) || this.reading.isUnderWay) return;
    this.message = null;
    if (connection.isDemo) {
      const { quotes, salesOrders, invoices } = documents;
      this.all = RecordSalesperson.named([quotes, salesOrders, invoices].flatMap(({ records }) => records));
      return;
    }
    const { access } = serviceAccess;
    if (!access) return;
    this.reading.start(signal => recordSalespeople(access.client, access.zoho.organizationID, signal), {
      done: people => {
        this.all = people;
        this.app.notify();
      },
      failed: error => {
        this.message = whyUnread(kind, error);
        this.app.notify();
      },
    });
  }
}

function whyUnread(kind: EditedKind, error: unknown): string {
  if (error instanceof PlandrelError && error.code === "renewal_pending") return error.message;
  return `Tessan couldn't read the salespeople, so the ${RecordKind.singular(kind)}'s is kept. ${describe(error)}`;
}
