import type { Toast } from "./toast";

/** Keeps the panel open when the user clicks another window. The pin isn't saved, so it is off when the app starts. */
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

  /**
   * True if the global shortcut should hide the panel instead of showing it. A visible pinned panel is hidden even
   * without the focus.
   */
  shortcutHidesPanel(visible: boolean, focused: boolean): boolean {
    return visible && (focused || this.panelPinned);
  }
}
