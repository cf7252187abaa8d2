import type { KeyPress } from "../../../../core/bridge/keys";
import type { PageMessage } from "../../../../core/bridge/pageBridge";
import type { ChosenFile, OpenFileOptions, Question, Rectangle, ThemeSource } from "../../desktop";

/** All that the desktop page draws. */
export interface DesktopView {
  readonly appName: string;
  readonly theme: ThemeSource;
  /** From the lowest to the highest. */
  readonly windows: readonly WindowView[];
  readonly focused: number | null;
  /** Grows each time the desktop page has to give the keyboard to the focused window. A click in a page does that itself. */
  readonly handOver: number;
  readonly shortcuts: readonly string[];
  readonly tray: { readonly tooltip: string; readonly icon: string; readonly largeIcon: string } | null;
  /** Files that were dragged out of a window. */
  readonly files: readonly { readonly name: string; readonly address: string }[];
}

export interface WindowView {
  readonly id: number;
  readonly kind: string;
  readonly title: string;
  readonly address: string;
  /** Grows when the page has to be loaded again. */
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

/** What only a page can do. Windows are told by their number. */
export interface PageTasks {
  /** Opens a menu at a place in a window, or else over the tray icon. Gives the place of the chosen item. */
  menu(items: readonly MenuEntry[], at: PointInWindow | null): number | null;
  /** Moves a window with the pointer, which was pressed at this place in it, until its button is released. */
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
  /** A press on a window's frame, or beside all windows. */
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

/** Tells a page that another one took its place. */
export const TAKEN_OVER = 4001;

/** From the page of a window. */
export type WindowMessage =
  | PageMessage
  | { readonly kind: "request"; readonly id: number; readonly name: unknown; readonly args: readonly unknown[] }
  | { readonly kind: "loaded" }
  | { readonly kind: "typed"; readonly forNext: string | null }
  | { readonly kind: "focused" }
  /** The pointer went down in the page. */
  | { readonly kind: "pressed"; readonly x: number; readonly y: number }
  /** Where it did, the page moves its window. */
  | { readonly kind: "grabbed" }
  | { readonly kind: "maximized" };

/** To the page of a window. */
export type WindowUpdate =
  | { readonly kind: "state"; readonly state: unknown }
  | { readonly kind: "appeared" }
  | { readonly kind: "reply"; readonly id: number; readonly value: unknown }
  | { readonly kind: "failure"; readonly id: number; readonly reason: string };

export interface KeyQuestion {
  /** Null asks only for the states that the page has to draw before the next key. */
  readonly press: KeyPress | null;
  /** How many messages the page had posted before. A key is decided with all of them known. */
  readonly after: number;
}
