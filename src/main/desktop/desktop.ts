import type { KeyPress } from "../../core/bridge/keys";
import type { PageMessage } from "../../core/bridge/pageBridge";
import type { TransportRequest } from "../../core/http/transport";
import type { LoginItem } from "../../core/shell/loginItem";
import type { SafeStorageBox } from "../../core/storage/secrets";

/**
 * Everything the app asks of the desktop system. Two implementations stand behind it: Electron, which people run,
 * and a browser page that plays the desktop, for development and the tests of the whole app.
 * Both only do as they are told: whatever can be decided is decided above this line.
 */
export interface Desktop {
  /** The folder that holds the package description and the built files. */
  readonly appFolder: string;
  readonly isPackaged: boolean;
  /** What this start was given. */
  readonly args: readonly string[];
  /** Null where the system has no such folder. */
  folder(name: SystemFolder): string | null;

  /**
   * Claims the one place that a user has for the app, and is ready when this is done.
   * False: the app already runs, has been given this start's arguments, and this process has to end.
   */
  begin(app: AppDescription, events: AppEvents): Promise<boolean>;
  /** Asks `quitting` first. */
  quit(): void;

  createWindow(options: WindowOptions, events: WindowEvents): DesktopWindow;
  /** For how many milliseconds nobody has used the keyboard or the mouse, in whatever program. Zero where that isn't known. */
  idleTime(): number;
  /** The screen with the mouse pointer on it, without the taskbar. */
  workAreaAtPointer(): Rectangle;
  createTray(options: TrayOptions): Tray;
  /** A context menu at the mouse pointer. */
  showMenu(window: DesktopWindow, items: readonly MenuItem[]): void;

  /** Keys that work in every program, such as "Alt+Space". False: another program holds them. */
  registerShortcut(keys: string, action: () => void): boolean;
  unregisterShortcut(keys: string): void;

  /** Which colours the pages and the system's dialogs take. */
  themeSource: ThemeSource;
  readonly isDark: boolean;
  readonly wantsMoreContrast: boolean;

  readonly clipboard: Clipboard;
  readonly dialogs: Dialogs;
  readonly pictures: Pictures;
  readonly secrets: SafeStorageBox;
  readonly login: LoginItem;
  /** Only after `begin`. */
  readonly fetch: Fetch;

  /** Opens an address in the person's browser. Fails when there is none that can. */
  openAddress(address: string): Promise<void>;
  /** Makes the app the one that opens links of this scheme. */
  registerScheme(scheme: string): void;
  /**
   * Prints an HTML file, each page at its own size, through the system's dialog, which lies above the window.
   * Gives why it could not, or null when it was printed or cancelled.
   */
  print(title: string, file: string, window: DesktopWindow): Promise<string | null>;
}

/**
 * Goes online as the computer does: through its proxy, and with the certificates that it trusts. It gives any answer, a
 * redirect too, and keeps neither cookies nor answers. Only a read is ever sent again without being asked for.
 */
export type Fetch = (url: string, request: FetchRequest) => Promise<Response>;

export interface FetchRequest {
  readonly method: TransportRequest["method"];
  readonly headers: TransportRequest["headers"];
  readonly body: string | Uint8Array | null;
  readonly isRead: boolean;
  /** Aborted in any case: at the latest when the answer has been read. */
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
  /** Tells Windows which taskbar entry and notifications belong to the app. */
  readonly id: string;
  /** Where the desktop system keeps files of its own, such as its web cache. */
  readonly folder: string;
}

export interface AppEvents {
  /** The app was started again, with these arguments. One that quits starts anew by itself instead. */
  secondStart(args: readonly string[]): void;
  /** True keeps the app running for now. It then quits by itself, by asking for it again. */
  quitting(): boolean;
  /** The last moment of the process. Nothing waits for what is begun here. */
  ended(): void;
  /** Windows signs the person out or shuts down. As with `ended` nothing waits, and neither that nor `quitting` follows. */
  sessionEnding(): void;
  /** The system's dark colours or its wish for contrast changed. */
  coloursChanged(): void;
}

export interface WindowOptions {
  /** The page is told by the "window" of its address. */
  readonly kind: string;
  readonly title: string;
  readonly width: number;
  readonly height: number;
  readonly minimumWidth: number;
  readonly minimumHeight: number;
  readonly background: string;
  /** A panel has no frame, stays above other programs' windows and is not on the taskbar. */
  readonly isPanel: boolean;
}

/**
 * A window is made hidden, loads the app's page, and lives as long as the process. The page is granted no permission,
 * and no frame inside it is listened to.
 */
export interface DesktopWindow {
  /** False while it is minimized. */
  readonly isVisible: boolean;
  readonly isFocused: boolean;
  readonly isMaximized: boolean;
  /** Where the window is, or goes back to when it is maximized. */
  readonly normalBounds: Rectangle;
  setBounds(bounds: Rectangle): void;
  /** On Windows this and `restore` show a hidden window, and give it the keyboard. */
  maximize(): void;
  restore(): void;
  /** Shows the window and gives the keyboard to its page. */
  show(): void;
  showWithoutFocus(): void;
  /** The keyboard, if it's here, goes back to the window before, be it another program's. */
  hide(): void;
  setBackground(colour: string): void;
  /** Sends the page its state. */
  push(state: unknown): void;
  /** Tells the page that its window was opened again. */
  appeared(): void;
  /** Calls back once the page has told of each sign that was typed in it, within this turn if it has. */
  onceTypedIn(next: () => void): void;
  /** Starts dragging a file out of the window, with a PNG picture under the pointer. */
  dragFile(file: string, picture: Uint8Array): void;
}

export interface WindowEvents {
  /**
   * Each key but those that only type a sign or are held with others: before the page has it, and after all that the page
   * sent before. True keeps it from the page.
   */
  key(key: KeyPress): boolean;
  /** Any other key was pressed. The page has it already, unless it types a sign for the next window. */
  typed(forNext?: string | null): void;
  focused(): void;
  blurred(): void;
  /** The person closes the window. It stays as it is unless this hides it. */
  closing(): void;
  /** The page has loaded, for the first time or again after its process ended. */
  loaded(): void;
  /** The page answered nothing for some seconds. It is loaded again. */
  stoodStill(): void;
  message(message: PageMessage): void;
  request(name: unknown, args: readonly unknown[]): Promise<unknown>;
}

export interface TrayOptions {
  readonly tooltip: string;
  /** PNG files, for screens at 100 % and at 200 %. */
  readonly icon: string;
  readonly largeIcon: string;
}

/** A click on the icon opens its menu. */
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
  /** Gives the place of the chosen button. The box belongs to the window, or to none. */
  ask(question: Question, window?: DesktopWindow): Promise<number>;
  /** Null when cancelled. */
  openFile(options: OpenFileOptions, window?: DesktopWindow): Promise<ChosenFile | null>;
  /** Gives the path to write to, or null when cancelled. */
  saveFile(options: SaveFileOptions, window?: DesktopWindow): Promise<string | null>;
  chooseFolder(options: ChooseFolderOptions, window?: DesktopWindow): Promise<string | null>;
}

export interface Question {
  readonly kind: "question" | "warning";
  readonly title: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** The button for Enter, and the one for Escape. */
  readonly defaultButton: number;
  readonly cancelButton: number;
}

export interface FileType {
  readonly name: string;
  /** Without the dot. */
  readonly extensions: readonly string[];
}

export interface OpenFileOptions {
  readonly title: string;
  readonly type: FileType;
  /** Where the dialog begins. Null leaves that to the system. */
  readonly folder: string | null;
  /** A larger file isn't read. */
  readonly maximumBytes: number;
}

export interface ChosenFile {
  readonly name: string;
  /** Missing where the system keeps it to itself. */
  readonly folder?: string;
  /** Null when the file is larger than was allowed. */
  readonly bytes: Uint8Array | null;
}

export interface SaveFileOptions {
  readonly title: string;
  /** A path, or a name alone. */
  readonly suggestion: string;
  readonly type: FileType;
}

interface ChooseFolderOptions {
  readonly title: string;
  readonly button: string;
  /** Where the dialog begins. */
  readonly folder: string | null;
}

export interface Pictures {
  /** Null when the bytes are no picture. */
  size(png: Uint8Array): Promise<{ readonly width: number; readonly height: number } | null>;
  jpeg(png: Uint8Array, quality: number): Promise<Uint8Array>;
  scaled(png: Uint8Array, width: number): Promise<Uint8Array>;
}
