import type { AppModel } from "../appModel";

/** State and functions of the panel's window that are needed to run commands from ChatGPT. */
export interface PanelScreen {
  readonly isPanelVisible: boolean;
  /** True while a sheet or a dialog in the panel waits for the user. */
  readonly isPanelModal: boolean;
  /** True while the user is typing or clicking in the panel. */
  readonly isPanelUnderHands: boolean;
  /** Name of the open message box, such as "Finish in Tessan". Null if there is none. */
  readonly panelQuestion: string | null;
  /** Brings the panel to the front without moving the keyboard focus. */
  bringUpPanel(): void;
}

/**
 * Name of the sheet, form or message that is open in the panel. While it is open, ChatGPT can't change the panel. Null
 * if there is none.
 */
export function panelCover({ covers }: AppModel, { panelQuestion, isPanelModal }: PanelScreen): string | null {
  return panelQuestion ?? covers.toFinish ?? (isPanelModal ? "A sheet" : null);
}
