import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { root } from "./folders.mjs";

/** Installs the project's packages and builds the app. Skips each step whose files haven't changed. */
export async function prepare({ forTests = false } = {}) {
  const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
  const isFit = major === 20 ? minor >= 19 : major === 22 ? minor >= 12 : major > 22;
  if (!isFit) stop(`Tessan is built with Node.js 20.19, 22.12 or newer. This is ${process.versions.node}.`);

  await upToDate("node_modules/.tessan", ["package-lock.json"], async () => {
    say("Installing what the app is built with. This takes a minute the first time.");
    if ((await npm("ci", "--include=dev", "--prefer-offline")) !== 0)
      stop("The packages could not be installed. Is the npm registry in reach?");
  });

  const sources = ["package-lock.json", "src", "assets", "scripts/build.mjs"];
  await Promise.all([
    upToDate("dist/.tessan", sources, async () => {
      say("Building the app.");
      const { buildApp } = await import("./build.mjs");
      await buildApp();
    }),
    forTests &&
      upToDate("build/tests/.tessan", sources, async () => {
        const { buildForTests } = await import("./build.mjs");
        await buildForTests();
      }),
  ]);
}

/** Lowest Node.js version that can download Electron. Null if the running version can. Electron itself doesn't need it. */
export function newerNodeForElectron() {
  const { engines } = JSON.parse(readFileSync(join(root, "node_modules", "electron", "package.json"), "utf8"));
  const [needed = "0"] = /[\d.]+/.exec(engines.node) ?? [];
  return process.versions.node.localeCompare(needed, "en", { numeric: true }) < 0 ? needed : null;
}

/** @param {string} line */
export function say(line) {
  console.log(line);
}

/**
 * @param {string} line
 * @returns {never}
 */
export function stop(line) {
  console.error(line);
  process.exit(1);
}

/**
 * Skips `work` if it already ran with the same files, Node.js version and system.
 * @param {string} stamp
 * @param {readonly string[]} sources
 * @param {() => void | Promise<void>} work
 */
export async function upToDate(stamp, sources, work) {
  const hash = createHash("sha256").update(`${process.platform} ${process.arch} ${process.version}`);
  for (const source of sources) addFile(hash, join(root, source));
  const state = hash.digest("hex");
  const file = join(root, stamp);
  if (existsSync(file) && readFileSync(file, "utf8") === state) return;
  await work();
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, state);
}

/**
 * @param {import("node:crypto").Hash} hash
 * @param {string} path
 */
function addFile(hash, path) {
  if (statSync(path).isDirectory()) {
    for (const entry of readdirSync(path).sort()) addFile(hash, join(path, entry));
  } else {
    hash.update(path.slice(root.length)).update(readFileSync(path));
  }
}

/**
 * Runs npm in the background and resolves to its exit code. If this process exits, npm ends too.
 * @param {readonly string[]} args
 */
export function npm(...args) {
  const program = process.env.npm_execpath;
  return program ? ended(process.execPath, [program, ...args]) : ended("npm", args, process.platform === "win32");
}

/**
 * Runs a program from the project's packages in this terminal. If it fails, this process exits.
 * @param {string} program
 * @param {readonly string[]} args
 */
export async function run(program, ...args) {
  const code = await ended(process.execPath, [join(root, "node_modules", program), ...args]);
  if (code !== 0) process.exit(code ?? 1);
}

/**
 * @param {string} program
 * @param {readonly string[]} args
 */
async function ended(program, args, shell = false) {
  const running = spawn(program, args, { cwd: root, stdio: "inherit", shell });
  const end = () => running.kill();
  process.once("exit", end);
  const [code] = await once(running, "exit").catch(() => [1]); // npm may be missing.
  process.off("exit", end);
  return code;
}
