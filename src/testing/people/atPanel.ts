import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PaymentEditModel } from "../../app/records/payments/paymentEditModel";
import type { PanelState } from "../../core/panel/panelView";
import { panelIntents } from "../../main/panel/panelIntents";
import type { MemoryService } from "../service/memoryService";
import { shownToasts, testWindows } from "./models";
import { editorAtRest } from "./office";

/** Somebody at the panel, who acts through its intents and sees what its page is sent. */
export class AtPanel {
  /** What was asked of the windows, such as "opens Settings". */
  readonly asked: string[] = [];
  readonly send: ReturnType<typeof panelIntents>;
  readonly toasts: readonly string[];

  constructor(readonly app: AppModel) {
    this.send = panelIntents(app, testWindows(this.asked));
    this.toasts = shownToasts(app);
  }

  /** The last one, also when its moment is over. */
  get toast(): string | null {
    return this.toasts.at(-1) ?? null;
  }

  get state(): PanelState {
    return panelState(this.app, "1.0.0", null);
  }
}

/** Somebody there who edits the selected record. */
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

  /** Presses Save, and then confirms if that is asked for. */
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
