import { RecordKind } from "../../core/records/recordKind";
import type { AppModel } from "../appModel";
import { EditAccess } from "./editAccess";
import { PendingSalespeople } from "./pendingSalespeople";
import { RecordEditModel } from "./recordEditModel";

/** The editors of what Zoho holds. One is open at a time, over whatever the panel shows. */
export class Editors {
  readonly pendingSalespeople: PendingSalespeople;
  readonly record: RecordEditModel;

  constructor(private readonly app: AppModel) {
    this.pendingSalespeople = new PendingSalespeople(app.options.storage);
    this.record = new RecordEditModel(app, new EditAccess(app.serviceAccess), this.pendingSalespeople);
  }

  get open(): RecordEditModel | null {
    return this.record.isOpen ? this.record : null;
  }

  /** For a quit: done when the save under way has been answered. */
  get settled(): Promise<void> | null {
    return this.open?.settled ?? null;
  }

  /** Whether the mode that is searched has records with an editor. */
  get canEditMode(): boolean {
    const { activeDocument } = this.app;
    return activeDocument !== null && RecordKind.editedFrom(activeDocument.kind) !== null;
  }

  /** Nothing happens while the composer is shown. */
  editSelected(): void {
    const { activeDocument, quote } = this.app;
    const document = activeDocument?.selected;
    const kind = activeDocument && RecordKind.editedFrom(activeDocument.kind);
    if (!document || !kind || quote.isPresented || this.open) return;
    this.record.open({ kind, document });
  }

  reset(): void {
    this.record.reset();
  }
}
