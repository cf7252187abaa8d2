/*
 * Tests the file functions on a real disk: access rights, retries while a file is held, and writes
 * cut off by the end of the process. `heldFor` replaces the rename, the last step of a write, to
 * imitate Windows locks. The last test runs a real writer in a second process and stops it at
 * random moments.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, renameSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build } from "vite";
import { afterEach, beforeEach, expect, onTestFinished, test } from "vitest";
import { FileStorage } from "../../app/storage/persistence";
import { sleep } from "../../core/http/http";
import { filesThatMoveBy, nodeFiles } from "./nodeFiles";

let folder = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "files-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

test("files and folders are open to their owner only", () => {
  const file = join(folder, "a", "b", "notes.json");
  nodeFiles.replace(file, Uint8Array.of(1));
  // The mask removes the file type from the mode and leaves the access rights. Both folders are
  // checked, because `replace` creates the missing parents too.
  const modes = [file, join(folder, "a", "b"), join(folder, "a")].map(path => statSync(path).mode & 0o777);
  expect(modes).toEqual([0o600, 0o700, 0o700]);
});

/** Fails as on Windows while another program has the file open. */
function heldFor(tries: number, code: string): typeof renameSync {
  // Counts down over all calls of the returned function. With 3, the first three calls throw and
  // the fourth moves the file.
  let left = tries;
  return (path, to) => {
    if (left-- > 0) throw Object.assign(new Error(`${code}: the file is held`), { code });
    renameSync(path, to);
  };
}

test.each(["EPERM", "EACCES", "EBUSY"])("a file held for a moment (%s) is still replaced", code => {
  // Three failures cost waits of 10, 20 and 40 ms, then the fourth try succeeds. A fifth try,
  // after 80 ms more, would be the last.
  const storage = new FileStorage(folder, filesThatMoveBy(heldFor(3, code)));
  storage.write("record.json", { count: 1 });
  expect(storage.readCopy("record.json")).toEqual({ count: 1 });
});

// "ENOSPC" fails only once, so a retry would succeed. That the write throws proves that only
// errors of held files are repeated.
test.each([
  { what: "is held for good", rename: heldFor(Number.POSITIVE_INFINITY, "EBUSY") },
  { what: "fails for another reason", rename: heldFor(1, "ENOSPC") },
])("a write that $what throws and leaves the file as it was", ({ rename }) => {
  // Written with the real rename, so that there is an older record to keep.
  new FileStorage(folder, nodeFiles).write("record.json", { count: 1 });
  const storage = new FileStorage(folder, filesThatMoveBy(rename));
  // Both cases give this text, because `HeldFile` takes over the message of the last error.
  expect(() => storage.write("record.json", { count: 2 })).toThrow("the file is held");
  expect(storage.readCopy("record.json")).toEqual({ count: 1 });
});

test("a process that ends at any moment leaves a file that can be read", async () => {
  // Bundles the TypeScript writer into one module that a plain Node.js process can run.
  await build({
    configFile: false,
    logLevel: "error",
    build: {
      ssr: fileURLToPath(new URL("../../testing/computer/restlessWriter.ts", import.meta.url)),
      outDir: folder,
      rolldownOptions: { output: { entryFileNames: "writer.mjs" } },
    },
  });
  const data = join(folder, "data");
  const writer = spawn(process.execPath, [join(folder, "writer.mjs"), data], { stdio: ["ignore", "pipe", "inherit"] });
  onTestFinished(() => void writer.kill("SIGKILL"));
  // The first output shows that the writer is at work. Stopped earlier, it might not have written
  // any record yet.
  await once(writer.stdout, "data");

  // A stopped process leaves the file as a killed one would. So one process can test 200 random ends.
  const left: unknown[] = [];
  while (left.length < 200) {
    await sleep(Math.random() * 5);
    writer.kill("SIGSTOP");
    // A new storage for each read has nothing in memory from the read before.
    left.push(new FileStorage(data, nodeFiles).readCopy("record.json"));
    writer.kill("SIGCONT");
  }
  writer.kill("SIGKILL");
  // A null exit code with the signal shows that the writer was still running until it was killed.
  expect(await once(writer, "exit")).toEqual([null, "SIGKILL"]);
  left.push(new FileStorage(data, nodeFiles).readCopy("record.json"));
  expect(left.filter(record => record === null)).toEqual([]);
});
