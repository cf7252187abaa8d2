import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PaymentEditModel } from "../../app/records/payments/paymentEditModel";
import type { PanelState } from "../../core/panel/panelView";
import { panelIntents } from "../../main/panel/panelIntents";
import type { MemoryService } from "../service/memoryService";
import { shownToasts, testWindows } from "./models";
import { editorAtRest } from "./office";

/** Simulated user of the panel, who sends intents and reads the state that the page gets. */
export class AtPanel {
  /** Requests from the panel to the app's windows, such as "opens Settings". */
  readonly asked: string[] = [];
  readonly send: ReturnType<typeof panelIntents>;
  readonly toasts: readonly string[];

  constructor(readonly app: AppModel) {
    this.send = panelIntents(app, testWindows(this.asked));
    this.toasts = shownToasts(app);
  }

  /** Last toast, even if it has disappeared. */
  get toast(): string | null {
    return this.toasts.at(-1) ?? null;
  }

  get state(): PanelState {
    return panelState(this.app, "1.0.0", null);
  }
}

/** Simulated user who edits the selected record. */
export abstract class AtEditor extends AtPanel {
  protected constructor(
    app: AppModel,
    readonly service: MemoryService,
  ) {
    super(app);
  }

  abstract get editor(): Pick<PaymentEditModel, "isLoading" | "isSaving" | "save" | "confirmSave" | "reopen">;

  async open(): Promise<void> {
    this.openSelected();
    await this.settled();
  }

  /** Saves, and confirms if the editor asks. */
  async save(): Promise<void> {
    this.editor.save();
    this.editor.confirmSave();
    await this.settled();
  }

  async reopen(): Promise<void> {
    this.editor.reopen();
    await this.settled();
  }

  settled(): Promise<void> {
    return editorAtRest(this.editor);
  }

  protected abstract openSelected(): void;
}
