import type { ThemeSource } from "../../main/desktop/desktop";
import type { Keyring } from "../../main/desktop/electron/electronSecrets";
import { secretBox } from "../../main/desktop/secretBox";

/** Key event with the details that Windows reports. */
export interface Stroke {
  readonly key: string;
  readonly code: string;
  /** Windows' virtual key code. */
  readonly number: number;
  /** Null if the key types no character. */
  readonly text: string | null;
  readonly shift: boolean;
  readonly control: boolean;
  readonly alt: boolean;
  readonly isRepeat: boolean;
}

/** Step of a key press: the key goes down, types its character, and goes up. */
export interface KeyStep extends Stroke {
  readonly step: "rawKeyDown" | "char" | "keyUp";
}

/** Settings with which the fake Electron starts the app. */
export interface Start {
  /** Folder with `package.json` and `dist`. */
  readonly appFolder: string;
  /** Contains all folders of the simulated Windows user, such as Downloads. */
  readonly userFolder: string;
  /** False runs the app from its source code, which allows a local copy of the service. */
  readonly isInstalled: boolean;
  /** Display scaling, such as 1.25. */
  readonly scale: number;
}

const SECRETS = secretBox("Windows");

/** Fake of Windows' encryption for the user's secrets. */
export const KEYRING: Keyring = {
  isAvailable: async () => true,
  encrypt: async text => SECRETS.encrypt(text),
  decrypt: async bytes => SECRETS.decrypt(bytes),
};

/** Messages from the fake Electron to the test, about everything that the app does outside its process. */
export type News =
  | { readonly kind: "opened"; readonly page: number; readonly address: string; readonly preload: string | null }
  | { readonly kind: "sized"; readonly page: number; readonly width: number; readonly height: number }
  | { readonly kind: "closed"; readonly page: number }
  /** The app ends the page's process, for example because the page hangs. */
  | { readonly kind: "killed"; readonly page: number }
  | { readonly kind: "key"; readonly page: number; readonly key: KeyStep }
  | { readonly kind: "screen"; readonly screen: Screen }
  | { readonly kind: "themed"; readonly theme: ThemeSource }
  | { readonly kind: "copied"; readonly text: string }
  /** The app asks for a restart with these arguments. */
  | { readonly kind: "relaunched"; readonly args: readonly string[] }
  | { readonly kind: "beeped" }
  | { readonly kind: "asked"; readonly question: Question }
  /** Uncaught error in the app. */
  | { readonly kind: "failed"; readonly reason: string };

/** State of the simulated screen. `visible` has the titles of windows, from top to bottom. */
export interface Screen {
  readonly visible: readonly string[];
  /** Title of the focused window, or a part of Windows such as "a dialog". */
  readonly inFront: string;
}

/** Call of an Electron function that the test has to answer, such as a file dialog. */
export interface Question {
  readonly number: number;
  /** Name of the Electron function, such as "showSaveDialog". */
  readonly by: string;
  readonly details: unknown;
}

/** Messages from the test to the fake Electron: actions of the user, answers and events of pages. */
export type Deed =
  | { readonly kind: "key"; readonly stroke: Stroke; readonly isDown: boolean }
  /** The user switches to another program. */
  | { readonly kind: "left" }
  | { readonly kind: "clickedTray" }
  /** The user clicks an item of the open menu. */
  | { readonly kind: "chose"; readonly item: string }
  /** The user resizes the focused window. */
  | { readonly kind: "sized"; readonly width: number; readonly height: number }
  /** The user starts the app a second time. */
  | { readonly kind: "startedAgain" }
  /** The user signs out of Windows. */
  | { readonly kind: "signedOut" }
  | { readonly kind: "answered"; readonly question: number; readonly answer: unknown }
  | { readonly kind: "loaded"; readonly page: number }
  | { readonly kind: "crashed"; readonly page: number };

/** Message from a page to the main process. */
export interface PageMessage {
  /** ID of this load of the page. `number` starts at 1 again with each load. */
  readonly life: string;
  readonly number: number;
  readonly kind: "send" | "sendSync" | "invoke";
  readonly channel: string;
  readonly args: readonly unknown[];
}

/** Message that blocks its page. `before` repeats messages that may not have been sent yet. */
export interface SyncMessage {
  readonly before: readonly PageMessage[];
  readonly message: PageMessage;
}

export type PageUpdate =
  | { readonly kind: "event"; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: "reply"; readonly to: number; readonly value: unknown }
  | { readonly kind: "failure"; readonly to: number; readonly reason: string };

/** Server paths of the fake Electron. All other paths belong to the app's pages. */
export const PATH = { page: "/~page/", outside: "/~outside", start: "/~start" } as const;
