import { prepareBrowser } from "./chromium.mjs";
import { prepare, run, say } from "./prepare.mjs";

await prepare();
prepareBrowser();
say("Checking types, lint and format.");
run("typescript/bin/tsc", "--build");
run("@biomejs/biome/bin/biome", "ci", "--error-on-warnings", ".");
run("vitest/vitest.mjs", "run", ...process.argv.slice(2));
