import { chromiumProgram, installChromium } from "./chromium.mjs";
import { prepare, run, say, stop } from "./prepare.mjs";

await prepare();
if (!chromiumProgram()) {
  say("Installing Chromium for the tests. This takes a minute.");
  installChromium();
}
if (!chromiumProgram()) {
  stop("The tests need Chromium, Chrome or Edge. Install one, or set TESSAN_BROWSER to the path of its program.");
}
say("Checking types, lint and format.");
run("typescript/bin/tsc", "--build");
run("@biomejs/biome/bin/biome", "ci", "--error-on-warnings", ".");
run("vitest/vitest.mjs", "run", ...process.argv.slice(2));
