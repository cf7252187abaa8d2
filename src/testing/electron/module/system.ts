import type { Clipboard, NativeImage, NativeTheme, SafeStorage, Shell } from "electron";
import type { ThemeSource } from "../../../main/desktop/desktop";
import { SECRETS } from "../wire";
import { Emitter, type EventsOf } from "./emitter";
import { Known } from "./known";
import { outside } from "./outside";
import { readiness } from "./readiness";

class ClipboardDouble extends Known implements Pick<Clipboard, "readText" | "writeImage" | "writeText"> {
  private text = "";

  readText(): string {
    return this.text;
  }

  writeText(text: string): void {
    this.text = text;
    outside.tell({ kind: "copied", text });
  }

  writeImage(picture: NativeImage): void {
    this.text = "";
    const { width, height } = picture.getSize();
    outside.tell({ kind: "copied", text: `a picture of ${width} × ${height}` });
  }
}

type ThemeEvents = EventsOf<NativeTheme, { updated: [] }>;

/** Of a Windows that is light. */
class ThemeDouble
  extends Emitter<ThemeEvents>
  implements Pick<NativeTheme, "shouldUseDarkColors" | "shouldUseHighContrastColors" | "themeSource">
{
  readonly shouldUseHighContrastColors = false;
  private source: ThemeSource = "system";

  constructor() {
    super(["updated"]);
  }

  get themeSource(): ThemeSource {
    return this.source;
  }

  set themeSource(source: ThemeSource) {
    if (source === this.source) return;
    this.source = source;
    outside.tell({ kind: "themed", theme: source });
    setImmediate(() => this.emit("updated"));
  }

  get shouldUseDarkColors(): boolean {
    return this.source === "dark";
  }
}

class SafeStorageDouble
  extends Known
  implements
    Pick<SafeStorage, "decryptString" | "encryptString" | "getSelectedStorageBackend" | "isEncryptionAvailable">
{
  isEncryptionAvailable(): boolean {
    return readiness.isReady;
  }

  /** For the tests on Linux; on Windows nobody asks. */
  getSelectedStorageBackend(): "gnome_libsecret" {
    return "gnome_libsecret";
  }

  encryptString(text: string): Buffer {
    readiness.needed("safeStorage");
    return Buffer.from(SECRETS.encrypt(text));
  }

  decryptString(encrypted: Buffer): string {
    readiness.needed("safeStorage");
    return SECRETS.decrypt(encrypted);
  }
}

class ShellDouble extends Known implements Pick<Shell, "openExternal"> {
  /** The test answers with null, or with why it can't be opened. */
  async openExternal(address: string): Promise<void> {
    const failure = await outside.ask<string | null>("openExternal", { address });
    if (failure !== null) throw new Error(failure);
  }
}

export const clipboard = new ClipboardDouble();
export const nativeTheme = new ThemeDouble();
export const safeStorage = new SafeStorageDouble();
export const shell = new ShellDouble();
