import type { UpdateConfiguration } from "../../core/updates/updateConfiguration";
import type { CheckSignature, Update } from "../../core/updates/updateFeed";
import type { MessageBox } from "../shell/messageBox";

/** Which build runs, and what its updates ask of the system. */
export interface UpdateSystem {
  readonly version: string;
  readonly build: string;
  /** Null for a build that doesn't update itself. */
  readonly configuration: UpdateConfiguration | null;
  readonly isSigned: CheckSignature;
  readonly installer: UpdateInstaller;
  /** What is at the address now. Nothing of what is far too long for a feed. */
  readFeed(address: string): Promise<{ readonly status: number; readonly text: string }>;
  /** Gives the place of the button that was pressed. */
  ask(box: MessageBox): Promise<number>;
  /** Somebody is in one of the windows. A box that they didn't ask for would take their next Enter. */
  isAttended(): boolean;
  /** Done when nobody is typing in one of them. */
  handsOff(): Promise<void>;
  /** Done when that has ended which a quit would wait for. Null: there is nothing. */
  workEnded(): Promise<unknown> | null;
  quit(): void;
}

export interface UpdateInstaller {
  /** Saves it. Fails with a sentence unless it is exactly what was signed. */
  download(update: Update): Promise<void>;
  /** Checks again what was saved, and is done when that runs. After a second or two it ends the app, whatever that still does. */
  start(update: Update): Promise<void>;
  /** Removes what was downloaded, as far as Windows lets it. */
  remove(): void;
}
