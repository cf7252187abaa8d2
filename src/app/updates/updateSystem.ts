import type { UpdateConfiguration } from "../../core/updates/updateConfiguration";
import type { CheckSignature, Update } from "../../core/updates/updateFeed";
import type { MessageBox } from "../shell/messageBox";

/** Version of the running app, and what its updates need from the system. */
export interface UpdateSystem {
  readonly version: string;
  readonly build: string;
  /** Address and key for the app's updates. Null in builds that never look for updates. */
  readonly configuration: UpdateConfiguration | null;
  readonly isSigned: CheckSignature;
  readonly installer: UpdateInstaller;
  /** Downloads the update feed. The text is empty if the response is much too large. */
  readFeed(address: string): Promise<{ readonly status: number; readonly text: string }>;
  /** Shows a message box and returns the index of the pressed button. */
  ask(box: MessageBox): Promise<number>;
  /**
   * True while the user or ChatGPT works in the app's windows. No message box should open then, because Enter would
   * press its button.
   */
  isAttended(): boolean;
  /** Resolves when nobody is typing in the app's windows. */
  typingStopped(): Promise<void>;
  /** Resolves when all work that delays quitting has finished. Null if there is none. */
  workEnded(): Promise<unknown> | null;
  quit(): void;
}

export interface UpdateInstaller {
  /**
   * Downloads the installer. Rejects with a message for the user if that fails, or if the file isn't exactly the signed
   * one.
   */
  download(update: Update): Promise<void>;
  /**
   * Checks the downloaded installer again and starts it. After a second or two the installer ends the app, even if work
   * is pending.
   */
  start(update: Update): Promise<void>;
  /** Deletes the downloaded installer, if Windows allows it. */
  remove(): void;
}
