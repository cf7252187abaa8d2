import { execFile, spawn } from "node:child_process";
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { chromiumProgram } from "./chromium.mjs";
import { root } from "./folders.mjs";
import { newerNodeForElectron, prepare, say } from "./prepare.mjs";

const MINUTE = 60 * 1_000;
const DAY = 24 * 60 * MINUTE;
/** Ms between progress messages. */
const WORD = 15 * 1_000;
const { platform, env } = process;
const hasScreen = platform !== "linux" || Boolean(env.DISPLAY || env.WAYLAND_DISPLAY);
const sandbox = platform === "linux" && process.getuid?.() === 0 ? ["--no-sandbox"] : [];

const given = process.argv.slice(2);
const args = given.filter(arg => arg !== "--browser");
await prepare();
const electron = hasScreen && args.length === given.length ? await electronProgram() : null;
if (electron) {
  // Without "--", Electron exits if an argument follows an address.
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

/** Path of Electron's program, which is downloaded separately from its package. Null if that failed. */
async function electronProgram() {
  const folder = join(root, "node_modules", "electron");
  const name = join(folder, "path.txt");
  const reason = existsSync(name) ? null : await fetchElectron(folder);
  if (reason === null) return join(folder, "dist", readFileSync(name, "utf8"));
  say(`${reason} So the app runs in a browser.`);
  return null;
}

/**
 * Downloads Electron. Returns the reason of a failure, or null. After a failure, the next try is a day later.
 * @param {string} folder
 */
async function fetchElectron(folder) {
  const needed = newerNodeForElectron();
  if (needed) return `Electron is fetched with Node.js ${needed} or newer, and this is ${process.versions.node}.`;
  const failed = join(folder, "failed");
  const again = existsSync(failed) ? statSync(failed).mtimeMs + DAY : 0;
  if (Date.now() < again) return notFetched(readFileSync(failed, "utf8"), again);

  say("Fetching Electron's program, some 110 MB. To do without it, press Ctrl+C and use: npm start -- --browser");
  const begun = Date.now();
  const word = setInterval(() => say(`Still fetching, for ${Math.round((Date.now() - begun) / 1_000)} seconds.`), WORD);
  const install = [join(folder, "install.js")];
  const [status, said] = await new Promise(done =>
    execFile(process.execPath, install, { timeout: 10 * MINUTE }, (error, _, said) => done([error, said])),
  );
  clearInterval(word);
  if (!status) return null;
  const reason = status.killed
    ? "it took more than ten minutes"
    : (/^\w*Error: (.+)$/m.exec(said)?.[1] ?? "no reason given");
  writeFileSync(failed, reason);
  return notFetched(reason, Date.now() + DAY);
}

/**
 * @param {string} reason
 * @param {number} again
 */
function notFetched(reason, again) {
  const when = new Date(again).toLocaleString("en-US", { weekday: "long", hour: "numeric", minute: "2-digit" });
  return `Electron's program could not be fetched from GitHub (${reason}). The next try is after ${when}.`;
}

/**
 * Opens the address in a Chromium window without tabs, where every shortcut reaches the app, or in the default browser.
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
 * Ends this process with the app, and the app with this process.
 * @param {import("node:child_process").ChildProcess} app
 */
function follow(app) {
  app.on("close", code => process.exit(code ?? 1)); // emitted after the app's last output
  for (const signal of /** @type {const} */ (["SIGINT", "SIGTERM"])) process.on(signal, () => app.kill(signal));
}
