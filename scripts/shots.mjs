import { mkdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import { prepareBrowser } from "./chromium.mjs";
import { prepare, root, say } from "./prepare.mjs";

await prepare();
prepareBrowser();
const folder = join(root, "shots");
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder);
const { runnerImport } = await import("vite");
const file = join(root, "src", "testing", "shots.ts");
const { module } = await runnerImport(file, { root, configFile: false });
await module.takeShots(folder);
say("The pictures are in the folder shots.");
process.exit();
