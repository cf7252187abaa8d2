import type { Toast } from "./toast";

/** Keeps the panel open when the user clicks another window. Never saved: the pin ends with the app. */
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

  /** A pinned panel may be visible while another program has the focus. The shortcut hides it even then. */
  shortcutHidesPanel(visible: boolean, focused: boolean): boolean {
    return visible && (focused || this.panelPinned);
  }
}
