import { spawn } from "node:child_process";
import { mkdtempSync, openSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";

/** @typedef {(args: readonly string[], env: NodeJS.ProcessEnv | undefined, hear: (said: string) => void) => import("node:child_process").ChildProcess} Start */

const LIKE_WINDOWS = fileURLToPath(new URL("likeWindows.cjs", import.meta.url));

/**
 * Starts Node.js for Windows in Wine. Its output goes through a file, because it can't write to pipes of this system.
 * @type {Start}
 */
export function startInWine(args, env, hear) {
  const folder = mkdtempSync(join(tmpdir(), "tessan-said-"));
  const file = join(folder, "said");
  const said = openSync(file, "w");
  const node = process.env.TESSAN_WINDOWS_NODE ?? "";
  const program = spawn("wine", [node, "--require", LIKE_WINDOWS, ...args], {
    env: { ...env, TESSAN_USER_FOLDER: env?.LOCALAPPDATA, LC_ALL: "C.UTF-8" },
    stdio: ["ignore", said, said],
  });
  let heard = 0;
  const listening = setInterval(() => {
    const all = readFileSync(file, "utf8");
    if (all.length > heard) hear(all.slice(heard));
    heard = all.length;
  }, 50);
  program.once("exit", () => {
    clearInterval(listening);
    rmSync(folder, { recursive: true });
  });
  return program;
}
