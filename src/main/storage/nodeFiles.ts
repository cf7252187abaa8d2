import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { Files } from "../../app/storage/files";

/** What it makes is open to the current user only. */
export const nodeFiles = filesThatMoveBy(renameSync);

export function filesThatMoveBy(move: typeof renameSync): Files {
  const rename = (path: string, to: string) => whenReleased(() => move(path, to));
  return {
    join,
    read: path => unlessMissing(() => readFileSync(path)),
    replace(path, bytes) {
      const temporary = `${path}.tmp-${process.pid}`;
      mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
      writeFileSync(temporary, bytes, { mode: 0o600 });
      rename(temporary, path);
    },
    exists: existsSync,
    rename,
    remove: path => whenReleased(() => rmSync(path, { recursive: true, force: true })),
    list: path => unlessMissing(() => readdirSync(path)) ?? [],
  };
}

function unlessMissing<Result>(read: () => Result): Result | null {
  try {
    return read();
  } catch (error) {
    if (codeOf(error) === "ENOENT") return null;
    throw error;
  }
}

/**
 * On Windows a virus scanner holds a new file for a moment, in which it can't be moved, replaced or removed.
 * Tries for 150 ms in all, with longer and longer pauses.
 */
function whenReleased(change: () => void, pause = 10): void {
  try {
    change();
  } catch (error) {
    const isHeld = ["EPERM", "EACCES", "EBUSY"].includes(codeOf(error));
    if (!isHeld || pause > 80) throw error;
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, pause);
    whenReleased(change, pause * 2);
  }
}

function codeOf(error: unknown): string {
  return error instanceof Error && "code" in error ? String(error.code) : "";
}
