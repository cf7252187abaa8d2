import type { AppModel } from "../appModel";

/** The panel's window, as far as ChatGPT has to do with it. */
export interface PanelScreen {
  readonly isPanelVisible: boolean;
  /** A sheet or a box waits for the person. */
  readonly isPanelModal: boolean;
  /** Somebody is typing or clicking in it. */
  readonly isPanelUnderHands: boolean;
  /** What a box over the panel is about, such as "Finish in Tessan", or null. */
  readonly panelQuestion: string | null;
  /** Brings the panel to the front, and leaves the keyboard where it is. */
  bringUpPanel(): void;
}

/** What lies over the panel, or null. Meanwhile ChatGPT only reads. */
export function panelCover({ covers }: AppModel, { panelQuestion, isPanelModal }: PanelScreen): string | null {
  return panelQuestion ?? covers.toFinish ?? (isPanelModal ? "A sheet" : null);
}
