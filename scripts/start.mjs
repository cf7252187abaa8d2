import { spawn, spawnSync } from "node:child_process";
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { chromiumProgram } from "./chromium.mjs";
import { newerNodeForElectron, prepare, root, say } from "./prepare.mjs";

const MINUTE = 60 * 1_000;
const DAY = 24 * 60 * MINUTE;
const { platform, env } = process;
const hasScreen = platform !== "linux" || Boolean(env.DISPLAY || env.WAYLAND_DISPLAY);
const sandbox = platform === "linux" && process.getuid?.() === 0 ? ["--no-sandbox"] : [];

const given = process.argv.slice(2);
const args = given.filter(arg => arg !== "--browser");
await prepare();
const electron = hasScreen && args.length === given.length ? electronProgram() : null;
if (electron) {
  // Without "--", Electron ends at once when an argument follows an address.
  follow(spawn(electron, [".", ...sandbox, "--", ...args], { cwd: root, stdio: "inherit" }));
} else {
  const app = spawn(process.execPath, [join("dist", "browser.js"), ...args], {
    cwd: root,
    stdio: ["inherit", "pipe", "inherit"],
  });
  let hasAddress = false;
  app.stdout.once("data", address => {
    hasAddress = true;
    say("The app runs in a browser, at this address:");
    if (hasScreen) open(String(address).trim());
  });
  app.stdout.pipe(process.stdout);
  app.on("close", code => {
    if (code === 0 && !hasAddress) say("The app was running already, and its panel came up.");
  });
  follow(app);
}

/** Electron's program isn't part of its package. Null where it can't be had. */
function electronProgram() {
  const folder = join(root, "node_modules", "electron");
  const name = join(folder, "path.txt");
  if (!existsSync(name)) fetchElectron(folder, name);
  return existsSync(name) ? join(folder, "dist", readFileSync(name, "utf8")) : null;
}

/**
 * What fails is tried again the next day.
 * @param {string} folder
 * @param {string} fetched The file that is there afterwards.
 */
function fetchElectron(folder, fetched) {
  const needed = newerNodeForElectron();
  const failed = join(folder, "failed");
  if (needed) {
    say(`Electron is fetched with Node.js ${needed} or newer, and this is ${process.versions.node}.`);
  } else if (!existsSync(failed) || Date.now() - statSync(failed).mtimeMs > DAY) {
    say("Fetching Electron's program, some 110 MB.");
    spawnSync(process.execPath, [join(folder, "install.js")], { stdio: "ignore", timeout: 10 * MINUTE });
    if (!existsSync(fetched)) writeFileSync(failed, "");
  }
}

/**
 * Opens the address in a window without tabs, where every key reaches the app, or in the person's own browser.
 * @param {string} address
 */
function open(address) {
  const chromium = chromiumProgram();
  const opener = { win32: ["cmd", "/c", "start", ""], darwin: ["open"] }[String(platform)] ?? ["xdg-open"];
  const [program = "", ...rest] = chromium ? [chromium, ...sandbox, `--app=${address}`] : [...opener, address];
  const browser = spawn(program, rest, { stdio: "ignore", detached: true });
  browser.on("error", () => say("Open the address in Chrome or Edge."));
  browser.unref();
}

/**
 * This process ends with the app, and the app with this process.
 * @param {import("node:child_process").ChildProcess} app
 */
function follow(app) {
  app.on("close", code => process.exit(code ?? 1)); // after all that it printed
  for (const signal of /** @type {const} */ (["SIGINT", "SIGTERM"])) process.on(signal, () => app.kill(signal));
}
