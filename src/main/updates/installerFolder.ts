import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { createReadStream } from "node:fs";
import { type FileHandle, mkdir, open } from "node:fs/promises";
import type { FileStorage } from "../../app/storage/persistence";
import type { UpdateInstaller } from "../../app/updates/updateSystem";
import type { Update } from "../../core/updates/updateFeed";
import { describe, TessanError } from "../../core/values/errors";
import type { Network } from "../http/network";

const FOLDER = "Updates";
const TIMEOUT = 30 * 60 * 1_000;
/** Options of the installer: asks nothing, then starts the app in the tray. */
const ARGUMENTS = ["--updated", "/S", "--force-run"];

/** Downloads an installer to the data folder, checks it and starts it. Each download replaces the previous installer. */
export class InstallerFolder implements UpdateInstaller {
  constructor(
    private readonly storage: FileStorage,
    private readonly network: Network,
  ) {}

  async download(update: Update): Promise<void> {
    const headers = { "Cache-Control": "no-cache" };
    const request = { url: update.url, method: "GET", headers, timeout: TIMEOUT } as const;
    const file = await onDisk(this.emptyFile(update));
    try {
      await this.network.exchange(request, undefined, answer => save(answer, file, update.size));
    } finally {
      await file.close();
    }
    await onDisk(this.check(update));
  }

  async start(update: Update): Promise<void> {
    try {
      await this.check(update); // The file may have been there for hours.
      const installer = spawn(this.path(update), ARGUMENTS, { detached: true, stdio: "ignore" });
      installer.unref();
      await once(installer, "spawn");
    } catch (error) {
      if (error instanceof TessanError) throw error;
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

  /** Compares the installer with the signed size and checksum. Reads it from the disk, because that file will be run. */
  private async check(update: Update): Promise<void> {
    const digest = createHash("sha256");
    let size = 0;
    for await (const piece of createReadStream(this.path(update))) {
      size += piece.length;
      digest.update(piece);
    }
    if (size !== update.size || digest.digest("hex") !== update.sha256) {
      throw TessanError.message("The downloaded installer does not match the signed update.");
    }
  }

  private path({ file }: Update): string {
    return this.storage.path(FOLDER, file);
  }
}

/**
 * Saves the download in a file. Throws as soon as it is larger than `size`, the number of bytes stated in the digitally
 * signed update feed.
 */
async function save({ ok, status, body }: Response, file: FileHandle, size: number): Promise<void> {
  if (!ok || !body) throw TessanError.message(`The download failed (HTTP ${status}).`);
  let saved = 0;
  for await (const piece of body) {
    saved += piece.length;
    if (saved > size) throw TessanError.message("The download is larger than the signed update.");
    await onDisk(file.appendFile(piece));
  }
}

async function onDisk<Result>(work: Promise<Result>): Promise<Result> {
  try {
    return await work;
  } catch (error) {
    if (error instanceof TessanError) throw error;
    console.error(error);
    throw TessanError.message(`The installer could not be saved on this PC. ${describe(error)}`);
  }
}
