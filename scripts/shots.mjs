import { mkdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import { prepareBrowser } from "./chromium.mjs";
import { root } from "./folders.mjs";
import { prepare, say, stop } from "./prepare.mjs";

await prepare({ forTests: true });
prepareBrowser();
const { runnerImport } = await import("vite");
const file = join(root, "src", "testing", "shots.ts");
const { module } = await runnerImport(file, { root, configFile: false });
const words = process.argv.slice(2);
for (const word of words) {
  if (module.shotsNamed([word]).length === 0)
    stop(`No feature is called "${word}", and no picture has it in its name.`);
}
const folder = join(root, "shots");
if (words.length === 0) rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
const shots = module.shotsNamed(words);
await module.takeShots(shots, folder);
say(`${shots.length * 2} new pictures are in the folder shots.`);
process.exit();
