/*
 * Puts together the Appearance window: its size, its state, its intents and the dialogs that
 * belong to it. The intents and the question before closing use the same `dialogs`, so their boxes
 * have the same title and owner. Closing goes through `close`, which hides the window only if
 * `mayCloseAppearance` allows it.
 */
import { appearanceState } from "../../app/appearance/appearanceState";
import { WINDOW_TITLES } from "../../core/bridge/windows";
import { fromLastFolder } from "../desktop/lastFolder";
import type { AppWindows } from "../shell/appWindows";
import { OrdinaryWindow, type WindowSurroundings } from "../shell/ordinaryWindow";
import { windowKeys } from "../shell/windowKeys";
import { appearanceIntents, mayCloseAppearance } from "./appearanceIntents";
import type { AppearanceDialogs } from "./themeIntents";

type Windows = Pick<AppWindows, "openSettings" | "openHelp" | "showPalette">;

/** Window for choosing, customizing and sharing themes. */
export class AppearanceWindow extends OrdinaryWindow<"appearance"> {
  private readonly mayClose: () => Promise<boolean>;
  /**
   * True while `close` waits for an answer. A second attempt to close then returns at once instead
   * of opening another box.
   */
  private isClosing = false;

  constructor(surroundings: WindowSurroundings, windows: Windows) {
    const { app, desktop } = surroundings;
    const openTheme = fromLastFolder(desktop, null); // No initial folder, because theme files can be anywhere.
    // These functions are made before `super` has run, when `this` can't be used yet. That works
    // because they read `this.owner` only when a dialog opens.
    const dialogs: AppearanceDialogs = {
      ask: question => desktop.dialogs.ask({ title: WINDOW_TITLES.appearance, ...question }, this.owner),
      openFile: file => openTheme(file, this.owner),
      saveFile: options => desktop.dialogs.saveFile(options, this.owner),
    };
    super(surroundings, {
      kind: "appearance",
      width: 900,
      height: 720,
      minimumWidth: 760,
      minimumHeight: 560,
      state: () => appearanceState(app),
      intents: appearanceIntents(app, dialogs),
      keys: windowKeys(windows),
    });
    this.mayClose = () => mayCloseAppearance(app, dialogs);
  }

  /** Asks first whether to save unsaved changes of a theme. */
  override async close(): Promise<void> {
    if (this.isClosing) return;
    this.isClosing = true;
    try {
      if (await this.mayClose()) this.hide();
    } finally {
      // Reset even if the question fails. Otherwise the window could never be closed again.
      this.isClosing = false;
    }
  }
}
