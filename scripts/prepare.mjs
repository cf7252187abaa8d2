import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { root } from "./folders.mjs";

/** Brings what the project is built with, and then the built app, up to date. What is, stays. */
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

/** The oldest Node.js with which Electron's program is fetched, if this one is older. Electron itself doesn't need it. */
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
 * Does the work unless it was done for the same files, Node.js and system.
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
 * Gives the exit code. Other work can go on meanwhile; if that ends the process, npm ends with it.
 * @param {readonly string[]} args
 */
export function npm(...args) {
  const program = process.env.npm_execpath;
  return program ? ended(process.execPath, [program, ...args]) : ended("npm", args, process.platform === "win32");
}

/**
 * Runs a program of the project's own packages in this terminal, beside other work. If it fails, all ends.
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
  const [code] = await once(running, "exit").catch(() => [1]); // There may be no npm.
  process.off("exit", end);
  return code;
}
