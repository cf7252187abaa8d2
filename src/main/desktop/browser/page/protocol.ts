import type { KeyPress } from "../../../../core/bridge/keys";
import type { PageMessage } from "../../../../core/bridge/pageBridge";
import type { ChosenFile, OpenFileOptions, Question, Rectangle, ThemeSource } from "../../desktop";

export interface DesktopView {
  readonly appName: string;
  readonly theme: ThemeSource;
  /** Sorted from back to front. */
  readonly windows: readonly WindowView[];
  readonly focused: number | null;
  /** Counter. Each time it increases, the desktop page gives the keyboard to the focused window. */
  readonly handOver: number;
  readonly shortcuts: readonly string[];
  readonly tray: { readonly tooltip: string; readonly icon: string; readonly largeIcon: string } | null;
  /** Files that the user has dragged out of a window. The bar at the bottom shows a download link for each. */
  readonly files: readonly { readonly name: string; readonly address: string }[];
}

export interface WindowView {
  readonly id: number;
  readonly kind: string;
  readonly title: string;
  readonly address: string;
  /** Counter. Each time it increases, the browser reloads the page inside this window. */
  readonly load: number;
  readonly background: string;
  readonly bounds: Rectangle;
  readonly minimumWidth: number;
  readonly minimumHeight: number;
  readonly isPanel: boolean;
  readonly isVisible: boolean;
  readonly isMaximized: boolean;
}

export type DesktopUpdate =
  | { readonly kind: "view"; readonly view: DesktopView }
  | { readonly kind: "task"; readonly id: number; readonly name: keyof PageTasks; readonly args: readonly unknown[] };

/** Tasks that only a browser page can do, such as reading the clipboard. `owner` is a window's ID. */
export interface PageTasks {
  /**
   * Opens a menu at a point in a window, or over the tray icon if `at` is null. Returns the index of the chosen item,
   * or null.
   */
  menu(items: readonly MenuEntry[], at: PointInWindow | null): number | null;
  /** Moves a window with the pointer until its button is released. `at` is the point where the window was grabbed. */
  moveWindow(at: PointInWindow): void;
  ask(question: Question, owner: number | null): number;
  openFile(options: OpenFileOptions, owner: number | null): ChosenFile | null;
  askPath(question: PathQuestion, owner: number | null): string | null;
  readText(): string | null;
  writeText(text: string): void;
  writePicture(png: Uint8Array): void;
  openAddress(address: string): void;
  print(title: string, address: string): void;
  pictureSize(png: Uint8Array): { readonly width: number; readonly height: number } | null;
  jpeg(png: Uint8Array, quality: number): Uint8Array;
  scaled(png: Uint8Array, width: number): Uint8Array;
}

export type MenuEntry = "separator" | { readonly title: string; readonly isEnabled: boolean };

export interface PointInWindow {
  readonly window: number;
  readonly x: number;
  readonly y: number;
}

export interface PathQuestion {
  readonly title: string;
  readonly label: string;
  readonly path: string;
  readonly button: string;
}

export type DesktopMessage = DesktopEvent | TaskReply;

export type TaskReply =
  | { readonly kind: "done"; readonly id: number; readonly value: unknown }
  | { readonly kind: "failed"; readonly id: number; readonly reason: string };

export type DesktopEvent =
  | { readonly kind: "screen"; readonly width: number; readonly height: number; readonly colours: Colours }
  /** The user clicked the frame of a window. `window` is null after a click on the empty desktop. */
  | { readonly kind: "pressed"; readonly window: number | null }
  | { readonly kind: "placed"; readonly window: number; readonly bounds: Rectangle }
  | { readonly kind: "maximized"; readonly window: number }
  | { readonly kind: "closing"; readonly window: number }
  | { readonly kind: "tray" }
  | { readonly kind: "shortcut"; readonly keys: string };

export interface Colours {
  readonly isDark: boolean;
  readonly wantsMoreContrast: boolean;
}

/** WebSocket close code. Tells a browser tab that the app is now shown in another tab. */
export const TAKEN_OVER = 4001;

/** Message from a window's page to the main process. */
export type WindowMessage =
  | PageMessage
  | { readonly kind: "request"; readonly id: number; readonly name: unknown; readonly args: readonly unknown[] }
  | { readonly kind: "loaded" }
  | { readonly kind: "typed"; readonly forNext: string | null }
  | { readonly kind: "focused" }
  /** The user pressed a mouse button at this point in the page. */
  | { readonly kind: "pressed"; readonly x: number; readonly y: number }
  /** The user began to move the window by dragging its page. The last "pressed" message contains the starting point. */
  | { readonly kind: "grabbed" }
  | { readonly kind: "maximized" };

/** Message from the main process to a window's page. */
export type WindowUpdate =
  | { readonly kind: "state"; readonly state: unknown }
  | { readonly kind: "appeared" }
  | { readonly kind: "reply"; readonly id: number; readonly value: unknown }
  | { readonly kind: "failure"; readonly id: number; readonly reason: string };

export interface KeyQuestion {
  /** Pressed key that the main process has to check. Null if the page only asks for its latest state. */
  readonly press: KeyPress | null;
  /** Number of messages that the main process must have received from the page before it handles the key. */
  readonly after: number;
}
