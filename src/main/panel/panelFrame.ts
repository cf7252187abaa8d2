import { KeptChoices } from "../../app/storage/keptChoices";
import type { FileStorage } from "../../app/storage/persistence";
import { deepEqual } from "../../core/values/equal";
import type { JSONObject } from "../../core/values/json";
import type { Desktop, DesktopWindow, Rectangle } from "../desktop/desktop";
import { PanelPlacement } from "./panelPlacement";

interface SavedFrame {
  /** Null where the panel has its usual place. */
  readonly frame: Rectangle | null;
  readonly maximized: boolean;
}

/** Puts the panel where the person left it, on the screen that they look at. */
export class PanelFrame {
  /** Where it opens next. */
  private chosen: SavedFrame;
  /** Where it came up by itself, which nobody has chosen. */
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

  /** For a panel that is about to get the keyboard. */
  place(): void {
    const { window } = this;
    if (window.isVisible) this.chosen = this.left; // A pinned panel stays where it was dragged.
    this.broughtUpAt = null;
    const area = this.desktop.workAreaAtPointer();
    const { frame, maximized } = this.chosen;
    const fills = maximized && frame !== null && PanelPlacement.isOn(frame, area);
    if (fills && window.isMaximized) return; // To shrink and grow again would be seen.
    if (window.isMaximized) window.restore();
    window.setBounds(PanelPlacement.frame(frame, area, false));
    if (fills) window.maximize();
  }

  /**
   * For a hidden panel that comes up by itself. Maximizing or restoring would give it the keyboard, so one that fills a
   * screen stays there.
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

  /** Where the person has left it. */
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
