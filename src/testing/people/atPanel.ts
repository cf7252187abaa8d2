import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import { panelIntents } from "../../main/panel/panelIntents";
import { shownToasts, testWindows } from "./models";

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
