import type { Toast } from "./toast";

/** Keeps the panel up beside another window. It lasts until the app ends and is never saved. */
export class PanelPin {
  panelPinned = false;

  constructor(private readonly toast: Toast) {}

  togglePanelPin(): void {
    this.panelPinned = !this.panelPinned;
    this.toast.show(
      this.panelPinned
        ? "Pinned: the panel stays up when you click away"
        : "Unpinned: the panel hides when you click away",
    );
  }

  /** A pinned panel is in sight while another program has the keyboard. */
  shortcutHidesPanel(visible: boolean, focused: boolean): boolean {
    return visible && (focused || this.panelPinned);
  }
}
