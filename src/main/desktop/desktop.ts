import type { KeyPress } from "../../core/bridge/keys";
import type { PageMessage } from "../../core/bridge/pageBridge";
import type { TransportRequest } from "../../core/http/transport";
import type { LoginItem } from "../../core/shell/loginItem";
import type { SafeStorageBox } from "../../core/storage/secrets";

/**
 * Functions of the desktop system that the app uses. Implemented with Electron, and with a browser page for development
 * and tests.
 */
export interface Desktop {
  /** Folder with the app's package.json and built files. */
  readonly appFolder: string;
  readonly isPackaged: boolean;
  readonly args: readonly string[];
  /** Path of a system folder. Null if the system has no such folder. */
  folder(name: SystemFolder): string | null;

  /** Waits until the desktop is ready. Returns false if the app already runs for this user. This process must then end. */
  begin(app: AppDescription, events: AppEvents): Promise<boolean>;
  /** Quits the app. Calls `quitting` first, which can delay quitting. */
  quit(): void;

  createWindow(options: WindowOptions, events: WindowEvents): DesktopWindow;
  /** Ms since the keyboard or the mouse was last used, in any program. 0 if unknown. */
  idleTime(): number;
  /** Position and size of the screen with the mouse pointer, without the taskbar. */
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
  /** Sends HTTP requests. Can't be used before `begin`. */
  readonly fetch: Fetch;

  /** Opens a web address in the user's browser. Rejects if no browser opens it. */
  openAddress(address: string): Promise<void>;
  /** Makes the system open links of this scheme with the app. */
  registerScheme(scheme: string): void;
  /**
   * Prints an HTML file with the system's print dialog. Returns why printing failed, or null if it succeeded or was
   * cancelled.
   */
  print(title: string, file: string, window: DesktopWindow): Promise<string | null>;
}

/** Sends an HTTP request without following redirects. May repeat the request only if `isRead` is true. */
export type Fetch = (url: string, request: FetchRequest) => Promise<Response>;

export interface FetchRequest {
  readonly method: TransportRequest["method"];
  readonly headers: TransportRequest["headers"];
  readonly body: string | Uint8Array | null;
  readonly isRead: boolean;
  /** Cancels the request. Callers also abort it after a successful request, so that the connection can be released. */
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
  /** Folder for technical files such as the web cache. The app's own data is stored elsewhere. */
  readonly folder: string;
}

export interface AppEvents {
  /** The user has started the app again while it runs. `args` are the new command-line arguments. */
  secondStart(args: readonly string[]): void;
  /** Called before the app quits. Return true to finish work first, and call `quit` again afterwards. */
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

/** Window that shows a page of the app. It is hidden at first, and exists until the app ends. */
export interface DesktopWindow {
  /** False while the window is hidden or minimized. */
  readonly isVisible: boolean;
  readonly isFocused: boolean;
  readonly isMaximized: boolean;
  /** Position and size that the window has when it isn't maximized. */
  readonly normalBounds: Rectangle;
  setBounds(bounds: Rectangle): void;
  /** On Windows, `maximize` and `restore` also show a hidden window and give it the keyboard. */
  maximize(): void;
  restore(): void;
  /** Shows the window and gives the keyboard to its page. */
  show(): void;
  showWithoutFocus(): void;
  /** Hides the window. If it had the keyboard, the previous window gets it back, even in another program. */
  hide(): void;
  setBackground(colour: string): void;
  push(state: unknown): void;
  /** Tells the page that its window was opened again. */
  appeared(): void;
  /**
   * Calls `next` as soon as the page has sent all typed characters to the main process, possibly at once. Used before
   * another window opens.
   */
  onceTypedIn(next: () => void): void;
  /** Starts dragging a file out of the window, with a PNG picture under the pointer. */
  dragFile(file: string, picture: Uint8Array): void;
}

export interface WindowEvents {
  /** Handles a key before the page gets it. Returns true to keep the key from the page. Not called for plain characters. */
  key(key: KeyPress): boolean;
  /**
   * Called when the user types a character in the page. `forNext` is the character if it belongs to a window that is
   * about to open.
   */
  typed(forNext?: string | null): void;
  focused(): void;
  blurred(): void;
  /** The user wants to close the window. It stays open unless this function hides it. */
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
  /** Shows a question and returns the index of the pressed button. The dialog opens in front of `window`. */
  ask(question: Question, window?: DesktopWindow): Promise<number>;
  /** Lets the user choose a file, and reads it. Null if the user cancelled. */
  openFile(options: OpenFileOptions, window?: DesktopWindow): Promise<ChosenFile | null>;
  /** Lets the user choose where to save a file, and returns the path. Doesn't write the file. Null if the user cancelled. */
  saveFile(options: SaveFileOptions, window?: DesktopWindow): Promise<string | null>;
  chooseFolder(options: ChooseFolderOptions, window?: DesktopWindow): Promise<string | null>;
}

export interface Question {
  readonly kind: "question" | "warning";
  readonly title: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** Indexes of the buttons that Enter and Escape press. */
  readonly defaultButton: number;
  readonly cancelButton: number;
}

export interface FileType {
  readonly name: string;
  /** File name extensions without the dot: "pdf". */
  readonly extensions: readonly string[];
}

export interface OpenFileOptions {
  readonly title: string;
  readonly type: FileType;
  /** Folder that the dialog shows first. Null leaves the choice to the system. */
  readonly folder: string | null;
  /** Files that are larger than this aren't read. */
  readonly maximumBytes: number;
}

export interface ChosenFile {
  readonly name: string;
  /** Folder that contains the file. Missing if unknown, for example in a browser. */
  readonly folder?: string;
  /** Content of the file. Null if the file is larger than `maximumBytes`. */
  readonly bytes: Uint8Array | null;
}

export interface SaveFileOptions {
  readonly title: string;
  /** Suggested file name, with or without a folder. */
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
  /** Size of a picture in pixels. Null if the bytes aren't a picture. */
  size(png: Uint8Array): Promise<{ readonly width: number; readonly height: number } | null>;
  jpeg(png: Uint8Array, quality: number): Promise<Uint8Array>;
  scaled(png: Uint8Array, width: number): Promise<Uint8Array>;
}
