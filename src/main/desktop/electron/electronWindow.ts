import { join } from "node:path";
import { BrowserWindow, nativeImage } from "electron";
import type { KeyPress } from "../../../core/bridge/keys";
import type { KeyAnswer, PageMessage } from "../../../core/bridge/pageBridge";
import type { DesktopWindow, Rectangle, WindowEvents, WindowOptions } from "../desktop";
import { pageOf } from "../pageFiles";
import { sendAltEnterAgain } from "./altEnter";
import { CHANNEL } from "./page/channels";
import { Pulse } from "./pulse";
import { TypedSigns } from "./typedSigns";
import { WindowFrame } from "./windowFrame";

export interface ElectronWindowSurroundings {
  readonly appFolder: string;
  /** URL of the folder that contains the pages, ending with a slash. */
  readonly pageAddress: string;
  /** True when the app is ending, so windows may really close. */
  isEnding(): boolean;
  sessionEnding(): void;
}

export class ElectronWindow implements DesktopWindow {
  readonly native: BrowserWindow;
  /**
   * True while the window has the keyboard. Electron's own `isFocused` is still true during the event that reports the
   * loss of the focus.
   */
  isFocused = false;
  /** Number of open dialogs that belong to this window. */
  private dialogs = 0;
  private readonly address: string;
  /**
   * Collects new states for the page while a key is handled. They are sent together with the answer to the key. Null at
   * other times.
   */
  private withAnswer: unknown[] | null = null;
  private readonly pulse: Pulse;
  private readonly frame: WindowFrame;
  private readonly signs: TypedSigns;

  constructor(
    private readonly options: WindowOptions,
    events: WindowEvents,
    surroundings: ElectronWindowSurroundings,
  ) {
    const { appFolder, pageAddress } = surroundings;
    const { width, height, title, isPanel } = options;
    this.native = new BrowserWindow({
      width,
      height,
      title,
      minWidth: options.minimumWidth,
      minHeight: options.minimumHeight,
      backgroundColor: options.background,
      show: false,
      ...(isPanel
        ? { frame: false, minimizable: false, fullscreenable: false, skipTaskbar: true }
        : { center: true, icon: join(appFolder, "dist", "assets", "app.ico") }),
      webPreferences: {
        preload: join(appFolder, "dist", "preload.cjs"),
        sandbox: true,
        contextIsolation: true,
        spellcheck: false,
      },
    });
    this.address = `${pageAddress}${pageOf(options)}?window=${options.kind}`;
    this.frame = new WindowFrame(this.native, { width, height });
    const page = this.native.webContents;
    this.pulse = new Pulse(
      () => page.isDestroyed() || page.send(CHANNEL.pulse),
      () => {
        if (page.isDestroyed()) return;
        page.forcefullyCrashRenderer(); // The "render-process-gone" event then reloads the page.
        events.unresponsive();
      },
    );
    this.signs = new TypedSigns(page);
    this.native.removeMenu();
    this.keepOnTop();
    this.listen(events, surroundings);
    this.load();
  }

  get isVisible(): boolean {
    return !this.native.isDestroyed() && this.native.isVisible();
  }

  get isMaximized(): boolean {
    return this.native.isMaximized();
  }

  get normalBounds(): Rectangle {
    return this.frame.bounds;
  }

  setBounds(bounds: Rectangle): void {
    this.frame.bounds = bounds;
  }

  maximize(): void {
    this.native.maximize();
  }

  restore(): void {
    this.native.unmaximize();
  }

  show(): void {
    if (this.dialogs > 0 && this.isVisible) {
      this.showWithoutFocus(); // While a dialog is open, Windows gives this window no keys. Focusing it would only take the keyboard from the dialog.
      return;
    }
    this.native.show();
    this.native.focus();
    this.native.webContents.focus();
  }

  showWithoutFocus(): void {
    this.native.showInactive();
    this.native.moveTop(); // The window may be visible already, but behind another program that stays on top.
  }

  hide(): void {
    if (this.isFocused) {
      this.native.setAlwaysOnTop(false); // `blur` gives the keyboard to the window below. Below a window that stays on top, that can be the taskbar.
      this.native.blur();
    }
    this.native.hide();
    this.keepOnTop();
  }

  /** Keeps the window in front of other programs if it is a panel. */
  keepOnTop(): void {
    if (this.options.isPanel) this.native.setAlwaysOnTop(true, "floating");
  }

  setBackground(colour: string): void {
    this.native.setBackgroundColor(colour);
  }

  push(state: unknown): void {
    if (this.withAnswer) this.withAnswer.push(state);
    else if (!this.native.isDestroyed()) this.native.webContents.send(CHANNEL.state, state); // The window may be destroyed already if the app is ending.
    this.pulse.pushed();
  }

  appeared(): void {
    this.native.webContents.send(CHANNEL.appeared);
  }

  onceTypedIn(next: () => void): void {
    this.signs.onceTold(next);
  }

  dragFile(file: string, picture: Uint8Array): void {
    this.native.webContents.startDrag({ file, icon: nativeImage.createFromBuffer(Buffer.from(picture)) });
  }

  async withDialog<Answer>(open: (window: BrowserWindow) => Promise<Answer>): Promise<Answer> {
    this.dialogs += 1;
    try {
      return await open(this.native);
    } finally {
      this.dialogs -= 1;
    }
  }

  private load(): void {
    this.native.loadURL(this.address).catch(error => console.error(error));
  }

  private listen(events: WindowEvents, { isEnding, sessionEnding }: ElectronWindowSurroundings): void {
    const { native } = this;
    const page = native.webContents;
    native.on("focus", () => {
      this.isFocused = true;
      events.focused();
    });
    native.on("blur", () => {
      this.isFocused = false;
      events.blurred();
    });
    native.on("session-end", () => sessionEnding());
    native.on("close", event => {
      if (isEnding()) return;
      event.preventDefault();
      events.closing();
    });

    let deaths = 0;
    page.on("did-finish-load", () => {
      deaths = 0;
      events.loaded();
    });
    page.on("render-process-gone", () => {
      this.pulse.end();
      // Loading within this event can crash the main process. `reload` isn't used, because a page that crashed early
      // has nothing to reload.
      setTimeout(
        () => {
          if (!isEnding() && !page.isDestroyed()) this.load();
        },
        deaths * 1_000, // A virus scanner may stop each new page, so every attempt waits longer.
      );
      deaths += 1;
    });
    page.on("will-navigate", event => event.preventDefault());
    page.setWindowOpenHandler(() => ({ action: "deny" }));
    sendAltEnterAgain(page);
    page.ipc.on(CHANNEL.key, (event, press: KeyPress | null) => {
      this.pulse.answered();
      let isTaken = false;
      const states: unknown[] = [];
      this.withAnswer = states;
      try {
        if (event.senderFrame !== page.mainFrame) return;
        if (press) isTaken = events.key(press);
        else events.message({ kind: "behind" });
      } finally {
        this.withAnswer = null;
        event.returnValue = { isTaken, states } satisfies KeyAnswer; // Without a return value, the page would freeze forever.
      }
    });
    page.ipc.on(CHANNEL.typed, ({ senderFrame }, forNext: string | null) => {
      if (senderFrame !== page.mainFrame) return;
      events.typed(forNext);
      this.signs.reported();
    });
    page.ipc.on(CHANNEL.message, ({ senderFrame }, message: PageMessage) => {
      if (senderFrame !== page.mainFrame) return;
      this.pulse.answered();
      if (message.kind === "ready") this.pulse.begin();
      events.message(message);
    });
    page.ipc.on(CHANNEL.pulse, () => this.pulse.answered());
    page.ipc.handle(CHANNEL.request, ({ senderFrame }, name: unknown, args: readonly unknown[]) =>
      senderFrame === page.mainFrame ? events.request(name, args) : null,
    );
  }
}
