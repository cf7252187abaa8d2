import { KeptChoices } from "../../app/storage/keptChoices";
import type { FileStorage } from "../../app/storage/persistence";
import { deepEqual } from "../../core/values/equal";
import type { JSONObject } from "../../core/values/json";
import type { Desktop, DesktopWindow, Rectangle } from "../desktop/desktop";
import { PanelPlacement } from "./panelPlacement";

interface SavedFrame {
  /** Position and size of the panel. Null if it has its default position. */
  readonly frame: Rectangle | null;
  readonly maximized: boolean;
}

/** Saves the panel's position and size, and opens the panel on the screen with the pointer. */
export class PanelFrame {
  /** Position and size for the next opening. */
  private chosen: SavedFrame;
  /** Position after the panel opened automatically. Not saved, unless the user moves the panel afterwards. */
  private broughtUpAt: SavedFrame | null = null;
  private readonly saved: KeptChoices<SavedFrame>;

  constructor(
    private readonly desktop: Pick<Desktop, "workAreaAtPointer">,
    private readonly window: Pick<
      DesktopWindow,
      "isVisible" | "isMaximized" | "normalBounds" | "maximize" | "restore" | "setBounds"
    >,
    storage: FileStorage,
  ) {
    this.saved = new KeptChoices(storage, "panel-frame.json", { decode: savedFrame });
    this.chosen = this.saved.current;
  }

  /**
   * Moves the panel to the screen on which the mouse pointer is. Called before the panel opens and gets the keyboard
   * focus.
   */
  place(): void {
    const { window } = this;
    if (window.isVisible) this.chosen = this.left; // The user may have moved a pinned panel since its position was last saved.
    this.broughtUpAt = null;
    const area = this.desktop.workAreaAtPointer();
    const { frame, maximized } = this.chosen;
    const fills = maximized && frame !== null && PanelPlacement.isOn(frame, area);
    if (fills && window.isMaximized) return; // Restoring and maximizing again would be visible.
    if (window.isMaximized) window.restore();
    window.setBounds(PanelPlacement.frame(frame, area, false));
    if (fills) window.maximize();
  }

  /**
   * Moves a hidden panel to the screen with the mouse pointer. A maximized panel isn't moved, because that would give
   * it the focus.
   */
  placeQuietly(): void {
    const { window } = this;
    const area = this.desktop.workAreaAtPointer();
    if (!window.isMaximized) window.setBounds(PanelPlacement.frame(this.chosen.frame, area, false));
    this.broughtUpAt = this.now;
  }

  save(): void {
    this.chosen = this.left;
    this.saved.change(() => this.chosen);
  }

  /** Position and size that the user has chosen. Ignores the position of a panel that opened automatically. */
  private get left(): SavedFrame {
    return deepEqual(this.now, this.broughtUpAt) ? this.chosen : this.now;
  }

  private get now(): SavedFrame {
    return { frame: this.window.normalBounds, maximized: this.window.isMaximized };
  }
}

function savedFrame({ frame, maximized }: JSONObject): SavedFrame {
  const place = PanelPlacement.decode(frame);
  return { frame: place, maximized: place !== null && maximized === true };
}
