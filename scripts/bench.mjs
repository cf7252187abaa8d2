import { join } from "node:path";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { root } from "./folders.mjs";
import { prepare } from "./prepare.mjs";

await prepare();
const { script } = await import("./build.mjs");
// Built like the app, because code from a test runner is slower.
const outDir = join(root, "build", "bench");
await script("testing/bench/bench.ts", "bench.js", { outDir });
setFlagsFromString("--expose-gc");
const { bench } = await import(`file://${join(outDir, "bench.js")}`);
await bench(process.argv.slice(2), runInNewContext("gc"));
process.exit(); // The models' timers would keep the process running.
