import type { AppModel } from "../../app/appModel";
import type { DocumentRecord } from "../../core/documents/document";
import type { RecordEditState, RecordFields } from "../../core/records/documents/recordEditView";
import { type EditedKind, RecordKind } from "../../core/records/recordKind";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import { Salespeople } from "../service/records/recordChanges";
import { saveRoute } from "../service/records/records";
import type { Asked } from "../service/standIn";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { AtPanel } from "./atPanel";
import { editorAtRest, officeModelAt } from "./office";
import { signedInFiles } from "./signedIn";

export const EDITED: readonly EditedKind[] = ["quote", "salesOrder", "invoice", "retainerInvoice", "creditNote"];
export const [DANA, LEE] = [
  { id: "71", name: "Dana Whitfield", email: "dana@quorvel.example" },
  { id: "72", name: "Lee Nakamura", email: "lee@quorvel.example" },
] as const;
const ITEMS = [zohoItem("4001", "B15", 5, { rate: 100 }), zohoItem("4002", "W30", 5, { rate: 50 })] as const;

/**
 * Test data: Ann Smith has a document 501 of each kind, sold by Dana. Its lines are a base for $100 and a wall cabinet
 * for $50, or a deposit of $150.
 */
export function annsRecords(): ZohoRecords {
  const zoho = new ZohoRecords(ITEMS);
  const deposit = { line_item_id: "601", description: "Deposit", rate: 150, item_total: 150 };
  for (const kind of EDITED) {
    const cabinets = ITEMS.map((item, place) => zohoLine(`${601 + place}`, item));
    zoho.of(Documents).add(
      RecordKind.documentKind(kind),
      zohoDocument(RecordKind.documentKind(kind), "501", {
        line_items: RecordKind.linesHaveItems(kind) ? cabinets : [deposit],
        ...{ sub_total: 150, total: 150, ...(RecordKind.isMoney(kind) && { balance: 150 }) },
        reference_number: "Kitchen",
        ...{ salesperson_id: DANA.id, salesperson_name: DANA.name },
      }),
    );
  }
  zoho.of(Salespeople).active = [DANA, LEE];
  return zoho;
}

/** Simulated user who edits a document in the panel. */
export class Editing extends AtPanel {
  private constructor(
    readonly kind: EditedKind,
    readonly service: MemoryService,
    app: AppModel,
  ) {
    super(app);
  }

  /** Selects Ann's document of this kind, without opening the editor. */
  static async beside(
    kind: EditedKind,
    service = new MemoryService(annsRecords()),
    files = signedInFiles(connectionWith()),
  ): Promise<Editing> {
    const app = officeModelAt(service, files);
    app.search.search("501", RecordKind.documentKind(kind));
    app.search.records.sync();
    while (app.search.records.isSyncing) await nextTurn();
    return new Editing(kind, service, app);
  }

  /** Selects Ann's document of a kind, and opens the editor. */
  static async at(...surroundings: Parameters<typeof Editing.beside>): Promise<Editing> {
    const at = await Editing.beside(...surroundings);
    await at.open();
    return at;
  }

  /** Null while no editor is open. */
  get editor(): RecordEditState | null {
    const { editor } = this.state;
    return editor?.editor === "record" ? editor : null;
  }

  get sheet(): RecordEditState {
    const { editor } = this;
    if (!editor) throw new Error("The editor is closed.");
    return editor;
  }

  get record(): RecordFields {
    const { record } = this.sheet;
    if (!record) throw new Error("The record hasn't been read.");
    return record;
  }

  /** Document as the panel shows it. */
  get shown(): DocumentRecord | null {
    return this.app.documents[RecordKind.documentKind(this.kind)].selected;
  }

  get inZoho(): JSONObject {
    return this.service.zoho.of(Documents).find(RecordKind.documentKind(this.kind), "501") ?? {};
  }

  /** Save requests that the service received. */
  get saves(): readonly Asked[] {
    return this.service.askedOf(saveRoute(this.kind));
  }

  async open(): Promise<void> {
    this.send.editSelected();
    await this.settled();
  }

  type(field: string, text: string): void {
    this.send.updateRecordEdit(field, text);
  }

  typeLine(place: number, field: "quantity" | "rate" | "description" | "name", text: string): void {
    this.send.updateRecordLine(this.record.lines[place]?.key, field, text);
  }

  async save(): Promise<void> {
    this.send.saveEdit();
    await this.settled();
  }

  async confirm(): Promise<void> {
    this.send.confirmEdit();
    await this.settled();
  }

  async reopen(): Promise<void> {
    this.send.reopenEdit();
    await this.settled();
  }

  changeInZoho(changes: JSONObject): void {
    this.service.zoho.of(Documents).change(RecordKind.documentKind(this.kind), "501", changes);
  }

  settled(): Promise<void> {
    return editorAtRest(this.app.editors.current.record);
  }
}
