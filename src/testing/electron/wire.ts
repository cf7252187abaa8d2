import type { ThemeSource } from "../../main/desktop/desktop";
import type { Keyring } from "../../main/desktop/electron/electronSecrets";
import { secretBox } from "../../main/desktop/secretBox";

/** A key as Windows reports it. */
export interface Stroke {
  readonly key: string;
  readonly code: string;
  /** Windows' number of the key. */
  readonly number: number;
  /** Null: the key types nothing. */
  readonly text: string | null;
  readonly shift: boolean;
  readonly control: boolean;
  readonly alt: boolean;
  readonly isRepeat: boolean;
}

/** A key goes down, then types its sign, and goes up. */
export interface KeyStep extends Stroke {
  readonly step: "rawKeyDown" | "char" | "keyUp";
}

/** How the double starts the app. */
export interface Start {
  /** The folder with the package description and `dist`. */
  readonly appFolder: string;
  /** Stands for all folders that Windows has for the person. */
  readonly userFolder: string;
  /** Otherwise it is run from its source, which may have a stand-in for the company's service. */
  readonly isInstalled: boolean;
  /** Of the screen, such as 1.25. */
  readonly scale: number;
}

const SECRETS = secretBox("Windows");

/** How Windows encrypts for the person. */
export const KEYRING: Keyring = {
  isAvailable: async () => true,
  encrypt: async text => SECRETS.encrypt(text),
  decrypt: async bytes => SECRETS.decrypt(bytes),
};

/** What the app does to the screen, for the test that plays everything around the app. */
export type News =
  | { readonly kind: "opened"; readonly page: number; readonly address: string; readonly preload: string | null }
  | { readonly kind: "sized"; readonly page: number; readonly width: number; readonly height: number }
  | { readonly kind: "closed"; readonly page: number }
  /** Its process is to end, whatever it is at. */
  | { readonly kind: "killed"; readonly page: number }
  | { readonly kind: "key"; readonly page: number; readonly key: KeyStep }
  | { readonly kind: "screen"; readonly screen: Screen }
  | { readonly kind: "themed"; readonly theme: ThemeSource }
  | { readonly kind: "copied"; readonly text: string }
  /** The app starts anew, with these arguments, once it has ended. */
  | { readonly kind: "relaunched"; readonly args: readonly string[] }
  /** Windows has beeped. */
  | { readonly kind: "beeped" }
  | { readonly kind: "asked"; readonly question: Question }
  /** An error that nothing in the app has caught. */
  | { readonly kind: "failed"; readonly reason: string };

/** What lies open, by the windows' titles. */
export interface Screen {
  readonly visible: readonly string[];
  /** Who has the keyboard: a window, or a part of Windows. */
  readonly inFront: string;
}

/** Something of Windows that waits for the person, or for another program. */
export interface Question {
  readonly number: number;
  /** The function of Electron that asks. */
  readonly by: string;
  readonly details: unknown;
}

/** What the person does, and what happens to the pages. */
export type Deed =
  | { readonly kind: "key"; readonly stroke: Stroke; readonly isDown: boolean }
  /** Another program comes forward. */
  | { readonly kind: "left" }
  | { readonly kind: "clickedTray" }
  /** In the menu that is open. */
  | { readonly kind: "chose"; readonly item: string }
  /** The person gives the window that has the keyboard another size. */
  | { readonly kind: "sized"; readonly width: number; readonly height: number }
  /** Once more, as it was started before. */
  | { readonly kind: "startedAgain" }
  /** Of Windows. */
  | { readonly kind: "signedOut" }
  | { readonly kind: "answered"; readonly question: number; readonly answer: unknown }
  | { readonly kind: "loaded"; readonly page: number }
  | { readonly kind: "crashed"; readonly page: number };

/** What a page and the main process send each other. */
export interface PageMessage {
  /** Another one each time that the page is loaded. It then counts its messages from 1. */
  readonly life: string;
  readonly number: number;
  readonly kind: "send" | "sendSync" | "invoke";
  readonly channel: string;
  readonly args: readonly unknown[];
}

/** `before` are messages that may not have left the page yet. */
export interface SyncMessage {
  readonly before: readonly PageMessage[];
  readonly message: PageMessage;
}

export type PageUpdate =
  | { readonly kind: "event"; readonly channel: string; readonly args: readonly unknown[] }
  | { readonly kind: "reply"; readonly to: number; readonly value: unknown }
  | { readonly kind: "failure"; readonly to: number; readonly reason: string };

/** The paths of the double's server that aren't the app's. */
export const PATH = { page: "/~page/", outside: "/~outside", start: "/~start" } as const;
