import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { type FileHandle, mkdir, open } from "node:fs/promises";
import type { FileStorage } from "../../app/storage/persistence";
import type { UpdateInstaller } from "../../app/updates/updateSystem";
import type { Update } from "../../core/updates/updateFeed";
import { TessanError } from "../../core/values/errors";
import { exchange } from "../http/fetchTransport";

const FOLDER = "Updates";
const TIMEOUT = 30 * 60 * 1_000;
/** It asks nothing, and then starts the app, which stays in the tray. */
const ARGUMENTS = ["--updated", "/S", "--force-run"];

/** Installers in the data folder, one at a time. */
export class InstallerFolder implements UpdateInstaller {
  constructor(private readonly storage: FileStorage) {}

  async download(update: Update): Promise<void> {
    const headers = { "Cache-Control": "no-cache" };
    const request = { url: update.url, method: "GET", headers, timeout: TIMEOUT } as const;
    const file = await onDisk(this.emptyFile(update));
    try {
      await exchange(request, undefined, answer => save(answer, file, update));
    } finally {
      await file.close();
    }
  }

  async start(update: Update): Promise<void> {
    try {
      const installer = spawn(this.path(update), ARGUMENTS, { detached: true, stdio: "ignore" });
      installer.unref();
      await once(installer, "spawn");
    } catch (error) {
      console.error(error);
      throw TessanError.message("Windows did not start the installer. A virus scanner may have stopped it.");
    }
  }

  remove(): void {
    this.storage.tryRemove(FOLDER);
  }

  private async emptyFile(update: Update): Promise<FileHandle> {
    this.storage.remove(FOLDER);
    await mkdir(this.storage.path(FOLDER), { recursive: true, mode: 0o700 });
    return open(this.path(update), "wx", 0o700);
  }

  private path({ file }: Update): string {
    return this.storage.path(FOLDER, file);
  }
}

/** Fails as soon as it is clear that these aren't the signed bytes. */
async function save({ ok, status, body }: Response, file: FileHandle, { size, sha256 }: Update): Promise<void> {
  if (!ok || !body) throw TessanError.message(`The download failed (HTTP ${status}).`);
  const digest = createHash("sha256");
  let saved = 0;
  for await (const piece of body) {
    saved += piece.length;
    if (saved > size) throw TessanError.message("The download is larger than the signed update.");
    digest.update(piece);
    await onDisk(file.appendFile(piece));
  }
  if (saved !== size || digest.digest("hex") !== sha256) {
    throw TessanError.message("The downloaded installer does not match the signed update.");
  }
}

async function onDisk<Result>(work: Promise<Result>): Promise<Result> {
  try {
    return await work;
  } catch (error) {
    console.error(error);
    throw TessanError.message("The installer could not be saved on this PC. Check the free disk space.");
  }
}
