import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { readFile, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { type Files, HeldFile } from "../../app/storage/files";

const now = performance.now.bind(performance);

/** File functions of Node.js. They create files and folders that only the current user can access. */
export const nodeFiles = filesThatMoveBy(renameSync);

export function filesThatMoveBy(move: typeof renameSync): Files {
  const rename = (path: string, to: string) => whenReleased(() => move(path, to));
  return {
    join,
    read(path) {
      return unlessMissing(() => whenReleased(() => readFileSync(path)));
    },
    replace(path, bytes, { flush } = { flush: false }) {
      const temporary = `${path}.tmp-${process.pid}`;
      mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
      writeFileSync(temporary, bytes, { mode: 0o600, flush });
      rename(temporary, path);
    },
    readLarge: path => readFile(path).catch(nullIfMissing),
    async writeLarge(path, pieces) {
      mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
      await writeFile(path, pieces, { mode: 0o600 });
    },
    flush(path) {
      whenReleased(() => flushToDisk(path, "r+"));
      try {
        flushToDisk(dirname(path), "r");
      } catch {} // Windows can't flush a folder.
    },
    exists: existsSync,
    rename,
    remove: path => whenReleased(() => rmSync(path, { recursive: true, force: true })),
    list: path => unlessMissing(() => readdirSync(path)) ?? [],
  };
}

function flushToDisk(path: string, flags: "r" | "r+"): void {
  const file = openSync(path, flags);
  try {
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
}

function unlessMissing<Result>(read: () => Result): Result | null {
  try {
    return read();
  } catch (error) {
    return nullIfMissing(error);
  }
}

function nullIfMissing(error: unknown): null {
  if (codeOf(error) === "ENOENT") return null;
  throw error;
}

/**
 * Repeats a file operation for up to 150 ms, because virus scanners lock new files for a moment on Windows. Then throws
 * a `HeldFile`.
 */
function whenReleased<Result>(work: () => Result, pause = 10): Result {
  try {
    return work();
  } catch (error) {
    if (!isHeld(error)) throw error;
    if (pause > 80) throw new HeldFile(error instanceof Error ? error.message : "", { cause: error });
    const since = now();
    while (now() - since < pause); // `Atomics.wait` may be forbidden in a process with windows.
    return whenReleased(work, pause * 2);
  }
}

/** True if another program has the file open, or if access is denied. Windows doesn't tell which. */
export function isHeld(error: unknown): boolean {
  return ["EPERM", "EACCES", "EBUSY"].includes(codeOf(error));
}

/** Error code of the system, such as "ENOENT". Empty if the error has none. */
export function codeOf(error: unknown): string {
  return error instanceof Error && "code" in error ? String(error.code) : "";
}
