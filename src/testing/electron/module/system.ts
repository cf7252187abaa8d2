/*
 * Imitates the parts of Electron that reach the computer: clipboard, theme, key storage, idle time
 * and links. What the app changes is kept in memory here and told to the test through `outside`,
 * so the real computer's clipboard and theme stay untouched. Opening a link waits for the test's
 * answer. Some calls depend on `readiness`, as the order of the app's start matters for them.
 */
import type { Clipboard, ClipboardItem, NativeTheme, PowerMonitor, SafeStorage, Shell } from "electron";
import { decode } from "fast-png";
import type { ThemeSource } from "../../../main/desktop/desktop";
import type { Named } from "../fit";
import { KEYRING } from "../wire";
import { Emitter, type EventsOf } from "./emitter";
import { Known } from "./known";
import { outside } from "./outside";
import { readiness } from "./readiness";

type Payload = ConstructorParameters<typeof ClipboardItem>[0][string];

class ClipboardItemDouble extends Known implements Pick<ClipboardItem, "types"> {
  constructor(readonly items: Readonly<Record<string, Payload>>) {
    super();
  }

  get types(): string[] {
    return Object.keys(this.items);
  }
}

class ClipboardDouble
  extends Known
  implements Pick<Clipboard, "has" | "readText" | "writeText">, Named<Clipboard, "write">
{
  /**
   * Not empty at first, so `has` is true before the app has copied anything.
   */
  private text = "copied in another program";

  async has(type: string): Promise<boolean> {
    if (type !== "text/plain") throw new Error(`The double of Electron doesn't know whether ${type} is copied.`);
    return this.text !== "";
  }

  async readText(): Promise<string> {
    return this.text;
  }

  async writeText(text: string): Promise<void> {
    this.text = text;
    outside.tell({ kind: "copied", text });
  }

  async write([item]: readonly ClipboardItemDouble[]): Promise<void> {
    // Only the first item counts. The await also accepts a payload that is a promise. An empty
    // list or an item without a PNG gives undefined, which the next line rejects.
    const picture = await item?.items["image/png"];
    if (!(picture instanceof Blob)) throw new Error("The double of Electron copies only texts and PNG pictures.");
    // Decoding comes before the text is cleared, so bytes that can't be decoded leave the
    // clipboard as it was.
    const { width, height } = decode(await picture.arrayBuffer());
    // A picture replaces the text, so `has("text/plain")` is false from here on.
    this.text = "";
    outside.tell({ kind: "copied", text: `a picture of ${width} × ${height}` });
  }
}

type ThemeEvents = EventsOf<NativeTheme, { updated: [] }>;

/** Fake of Electron's `nativeTheme`. Windows uses light colours. */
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
    // Setting the same theme again tells and emits nothing, so a listener of `updated` may set it
    // without causing a loop.
    if (source === this.source) return;
    this.source = source;
    outside.tell({ kind: "themed", theme: source });
    // Emitted later, so listeners run after the code that set the theme. They also hear a change
    // from "system" to "light", though `shouldUseDarkColors` is false both times.
    setImmediate(() => this.emit("updated"));
  }

  get shouldUseDarkColors(): boolean {
    return this.source === "dark";
  }
}

type SafeStorageCalls =
  ("decryptStringAsync" | "encryptStringAsync") | ("getSelectedStorageBackend" | "isAsyncEncryptionAvailable");

class SafeStorageDouble extends Known implements Pick<SafeStorage, SafeStorageCalls> {
  async isAsyncEncryptionAvailable(): Promise<boolean> {
    // Gives false before the app is ready, whereas encrypting and decrypting reject then.
    return readiness.isReady;
  }

  /** Called only on Linux, for the tests there. */
  getSelectedStorageBackend(): "gnome_libsecret" {
    return "gnome_libsecret";
  }

  async encryptStringAsync(text: string): Promise<Buffer> {
    readiness.needed("safeStorage");
    return Buffer.from(await KEYRING.encrypt(text));
  }

  async decryptStringAsync(encrypted: Buffer): Promise<Electron.DecryptStringAsyncReturnValue> {
    readiness.needed("safeStorage");
    return { shouldReEncrypt: false, result: await KEYRING.decrypt(encrypted) };
  }
}

class PowerMonitorDouble extends Known implements Pick<PowerMonitor, "getSystemIdleTime"> {
  getSystemIdleTime(): number {
    readiness.needed("powerMonitor");
    return 0;
  }
}

class ShellDouble extends Known implements Pick<Shell, "openExternal"> {
  /** Opens a link. The test answers with null, or with the reason why opening fails. */
  async openExternal(address: string): Promise<void> {
    // Only null means success. Any string rejects with that string as the message, even an empty
    // one.
    const failure = await outside.ask<string | null>("openExternal", { address });
    if (failure !== null) throw new Error(failure);
  }
}

export const clipboard = new ClipboardDouble();
export { ClipboardItemDouble as ClipboardItem };
export const nativeTheme = new ThemeDouble();
export const powerMonitor = new PowerMonitorDouble();
export const safeStorage = new SafeStorageDouble();
export const shell = new ShellDouble();
