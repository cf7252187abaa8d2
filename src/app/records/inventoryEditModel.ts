import type { EditResult } from "../../core/records/editorView";
import { RecordEditError } from "../../core/records/recordWrite";
import type { AppModel } from "../appModel";
import type { EditAccess } from "./editAccess";
import { EditorModel } from "./editorModel";

/** What the editors of items and packages have alike. Nothing of theirs is owed, so there is nothing to confirm. */
export abstract class InventoryEditModel<
  Target,
  Form extends { readonly read: { readonly blocked: string | null } },
  Input,
> extends EditorModel<Target, Form, Input, never> {
  constructor(
    protected readonly app: AppModel,
    protected readonly access: EditAccess,
  ) {
    super(() => app.notify());
  }

  get isDemo(): boolean {
    return this.app.connection.isDemo;
  }

  get blocker(): string | null {
    return this.isOpen && !this.isDemo ? this.access.blocker("catalog") : null;
  }

  protected changesToConfirm(): null {
    return null;
  }

  protected confirmed(input: Input): Input {
    return input;
  }

  /** Zoho may have it otherwise than the panel. */
  protected override saveFailed(_target: Target, error: unknown): void {
    if (error instanceof RecordEditError) this.app.search.records.refreshSelected();
  }

  protected outcome(): EditResult {
    const text = this.isDemo ? "Saved in the demo only. Nothing was sent to Zoho." : "Saved in Zoho Inventory.";
    return { text, isPartial: false };
  }
}
