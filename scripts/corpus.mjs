/*
 * Bundles and runs the corpus program, importing `build.mjs` late because it needs Vite, which
 * `prepare` may first install.
 */
import { join } from "node:path";
import { root } from "./folders.mjs";
import { prepare } from "./prepare.mjs";

await prepare();
const { script } = await import("./build.mjs");
const outDir = join(root, "build", "corpus");
await script("testing/corpus/corpus.ts", "corpus.js", { outDir });
const { corpus } = await import(`file://${join(outDir, "corpus.js")}`);
corpus();
