import type { KeyPress } from "../../core/bridge/keys";
import type { PageMessage } from "../../core/bridge/pageBridge";
import type { TransportRequest } from "../../core/http/transport";
import type { LoginItem } from "../../core/shell/loginItem";
import type { SafeStorageBox } from "../../core/storage/secrets";

/**
 * Interface to the desktop system. Users run the implementation with Electron; development and tests use one in a
 * browser page. All decisions are made by the callers.
 */
export interface Desktop {
  /** Folder with the package description and the built files. */
  readonly appFolder: string;
  readonly isPackaged: boolean;
  readonly args: readonly string[];
  /** Null if the system has no such folder. */
  folder(name: SystemFolder): string | null;

  /**
   * Ensures that the app runs only once for each user, and waits until the desktop is ready. Returns false if the app
   * already runs. It has then received this start's arguments, and this process must end.
   */
  begin(app: AppDescription, events: AppEvents): Promise<boolean>;
  /** Calls `quitting` first, which may delay the end. */
  quit(): void;

  createWindow(options: WindowOptions, events: WindowEvents): DesktopWindow;
  /** Ms since the keyboard or the mouse was last used, in any program. 0 if unknown. */
  idleTime(): number;
  /** Screen with the mouse pointer, without the taskbar. */
  workAreaAtPointer(): Rectangle;
  createTray(options: TrayOptions): Tray;
  /** Opens a context menu at the mouse pointer. */
  showMenu(window: DesktopWindow, items: readonly MenuItem[]): void;

  /** Registers keys that work in every program, such as "Alt+Space". Returns false if another program uses them. */
  registerShortcut(keys: string, action: () => void): boolean;
  unregisterShortcut(keys: string): void;

  /** Color scheme of the pages and of the system's dialogs. */
  themeSource: ThemeSource;
  readonly isDark: boolean;
  readonly wantsMoreContrast: boolean;

  readonly clipboard: Clipboard;
  readonly dialogs: Dialogs;
  readonly pictures: Pictures;
  readonly secrets: SafeStorageBox;
  readonly login: LoginItem;
  /** Works only after `begin`. */
  readonly fetch: Fetch;

  /** Opens an address in the user's browser. Rejects if no browser opens it. */
  openAddress(address: string): Promise<void>;
  /** Makes the system open links of this scheme with the app. */
  registerScheme(scheme: string): void;
  /**
   * Prints an HTML file through the system's dialog, which opens in front of the window. Each page has the size that
   * the file gives it. Returns why printing failed, or null if the file was printed or the user cancelled.
   */
  print(title: string, file: string, window: DesktopWindow): Promise<string | null>;
}

/**
 * Sends an HTTP request through the computer's proxy, with the certificates that the system trusts. Returns redirects
 * instead of following them, and stores neither cookies nor responses. Only a read may be repeated automatically.
 */
export type Fetch = (url: string, request: FetchRequest) => Promise<Response>;

export interface FetchRequest {
  readonly method: TransportRequest["method"];
  readonly headers: TransportRequest["headers"];
  readonly body: string | Uint8Array | null;
  readonly isRead: boolean;
  /** Aborted after every request, at the latest when the response has been read. */
  readonly signal: AbortSignal;
}

export type SystemFolder = "applicationData" | "pictures" | "documents" | "temporary";
export type ThemeSource = "system" | "light" | "dark";

export interface Rectangle {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface AppDescription {
  readonly name: string;
  /** Identifies the app's taskbar entry and notifications for Windows. */
  readonly id: string;
  /** Folder for files of the desktop system itself, such as its web cache. */
  readonly folder: string;
}

export interface AppEvents {
  /** The app was started again, with these arguments. If it was already quitting, it restarts instead, without this call. */
  secondStart(args: readonly string[]): void;
  /** Returns true to delay quitting. `quit` has to be called again when the app is ready. */
  quitting(): boolean;
  /** Called right before the process ends. Asynchronous work that starts here is never finished. */
  ended(): void;
  /**
   * Windows is signing the user out or shutting down. The process may end right after this call, without `quitting` and
   * `ended`.
   */
  sessionEnding(): void;
  /** The system has switched between light and dark, or changed its contrast. */
  coloursChanged(): void;
}

export interface WindowOptions {
  /** Name of the window, such as "settings". The page reads it from its address. */
  readonly kind: string;
  readonly title: string;
  readonly width: number;
  readonly height: number;
  readonly minimumWidth: number;
  readonly minimumHeight: number;
  readonly background: string;
  /** A panel has no frame, stays in front of other programs and isn't on the taskbar. */
  readonly isPanel: boolean;
}

/**
 * Window that shows a page of the app. Created hidden, and kept until the process ends. The page gets no permissions,
 * and messages from frames inside it are ignored.
 */
export interface DesktopWindow {
  /** False while the window is minimized. */
  readonly isVisible: boolean;
  readonly isFocused: boolean;
  readonly isMaximized: boolean;
  /** Position and size of the window while it isn't maximized. */
  readonly normalBounds: Rectangle;
  setBounds(bounds: Rectangle): void;
  /** On Windows, `maximize` and `restore` also show a hidden window and give it the keyboard. */
  maximize(): void;
  restore(): void;
  /** Shows the window and gives the keyboard to its page. */
  show(): void;
  showWithoutFocus(): void;
  /** If the window has the keyboard, the previous window gets it back, even in another program. */
  hide(): void;
  setBackground(colour: string): void;
  push(state: unknown): void;
  /** Tells the page that its window was opened again. */
  appeared(): void;
  /** Calls back when the page has reported every character typed in it. If none is missing, calls back at once. */
  onceTypedIn(next: () => void): void;
  /** Starts dragging a file out of the window, with a PNG picture under the pointer. */
  dragFile(file: string, picture: Uint8Array): void;
}

export interface WindowEvents {
  /**
   * Called before the page gets a key, and after all earlier messages of the page. Returns true to keep the key from
   * the page. Not called for plain characters, or for Ctrl, Alt and Shift alone.
   */
  key(key: KeyPress): boolean;
  /**
   * The user typed a character. `forNext` contains it if it was meant for the window that is about to open. The page
   * then doesn't get it.
   */
  typed(forNext?: string | null): void;
  focused(): void;
  blurred(): void;
  /** The user wants to close the window. It stays open unless it is hidden here. */
  closing(): void;
  /** The page has loaded, for the first time or after a crash. */
  loaded(): void;
  /** The page didn't respond for some seconds, and is being reloaded. */
  unresponsive(): void;
  message(message: PageMessage): void;
  request(name: unknown, args: readonly unknown[]): Promise<unknown>;
}

export interface TrayOptions {
  readonly tooltip: string;
  /** Paths of PNG files, for screens at 100 % and at 200 %. */
  readonly icon: string;
  readonly largeIcon: string;
}

/** Icon of the app in the corner of the taskbar. A click opens its menu. */
export interface Tray {
  setMenu(items: readonly MenuItem[]): void;
}

export type MenuItem = "separator" | { readonly title: string; readonly isEnabled?: boolean; readonly run: () => void };

export interface Clipboard {
  readText(): Promise<string>;
  writeText(text: string): Promise<void>;
  writePicture(png: Uint8Array): Promise<void>;
}

export interface Dialogs {
  /** Returns the index of the pressed button. Without a window, the dialog belongs to none. */
  ask(question: Question, window?: DesktopWindow): Promise<number>;
  /** Null if the user cancelled. */
  openFile(options: OpenFileOptions, window?: DesktopWindow): Promise<ChosenFile | null>;
  /** Returns the chosen path and writes nothing. Null if the user cancelled. */
  saveFile(options: SaveFileOptions, window?: DesktopWindow): Promise<string | null>;
  chooseFolder(options: ChooseFolderOptions, window?: DesktopWindow): Promise<string | null>;
}

export interface Question {
  readonly kind: "question" | "warning";
  readonly title: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** Index of the button that Enter presses, and of the button that Escape presses. */
  readonly defaultButton: number;
  readonly cancelButton: number;
}

export interface FileType {
  readonly name: string;
  /** Without the dot: "pdf". */
  readonly extensions: readonly string[];
}

export interface OpenFileOptions {
  readonly title: string;
  readonly type: FileType;
  /** Folder that the dialog shows first. Null leaves the choice to the system. */
  readonly folder: string | null;
  /** A larger file isn't read. */
  readonly maximumBytes: number;
}

export interface ChosenFile {
  readonly name: string;
  /** Missing if the system doesn't reveal the folder, as in a browser. */
  readonly folder?: string;
  /** Null if the file is larger than `maximumBytes`. */
  readonly bytes: Uint8Array | null;
}

export interface SaveFileOptions {
  readonly title: string;
  /** Path, or only a file name. */
  readonly suggestion: string;
  readonly type: FileType;
}

interface ChooseFolderOptions {
  readonly title: string;
  readonly button: string;
  /** Folder that the dialog shows first. Null leaves the choice to the system. */
  readonly folder: string | null;
}

export interface Pictures {
  /** Null if the bytes aren't a picture. */
  size(png: Uint8Array): Promise<{ readonly width: number; readonly height: number } | null>;
  jpeg(png: Uint8Array, quality: number): Promise<Uint8Array>;
  scaled(png: Uint8Array, width: number): Promise<Uint8Array>;
}
