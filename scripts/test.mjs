import { existsSync } from "node:fs";
import { prepareBrowser } from "./chromium.mjs";
import { INSTALLER_TOOLS, preparePackager } from "./package/tools.mjs";
import { prepare, run, say } from "./prepare.mjs";

// Both installations mostly wait for the network, so they run in parallel.
const prepared = prepare({ forTests: true });
prepareBrowser(INSTALLER_TOOLS);
const packager =
  Object.values(INSTALLER_TOOLS).every(existsSync) && preparePackager().catch(error => say(error.message));
await prepared;
const args = process.argv.slice(2);
const running = [];
if (args.some(arg => !arg.startsWith("-"))) {
  say("Running only the tests named. Types, lint and format aren't checked.");
} else {
  say("Checking types, lint and format, and running the tests beside that.");
  running.push(run("typescript/bin/tsc", "--build", "--stopBuildOnErrors"));
  running.push(run("@biomejs/biome/bin/biome", "ci", "--error-on-warnings", "."));
}
await packager;
await Promise.all([...running, run("vitest/vitest.mjs", "run", ...args)]);
