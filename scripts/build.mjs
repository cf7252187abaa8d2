import { cpSync, rmSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build } from "vite";

const root = fileURLToPath(new URL("..", import.meta.url));
const source = join(root, "src");
const dist = join(root, "dist");

const shared = /** @type {const} */ ({ configFile: false, logLevel: "warn", publicDir: false });

/**
 * One file for one entry, with all that it needs but Node's own modules, Electron and the tests' browser. What it imports only later is in
 * it too, unless `later` names a file for that.
 * @param {string} entry
 * @param {string} file
 * @param {{ format?: "es" | "cjs" | "iife", node?: boolean, outDir?: string, later?: string }} options
 */
export function script(entry, file, { format = "es", node = true, outDir = dist, later } = {}) {
  return build({
    ...shared,
    root,
    ...(node && { ssr: { noExternal: true, external: ["electron", "playwright-core"], target: "node" } }),
    define: { "process.env.NODE_ENV": '"production"' },
    build: {
      outDir,
      emptyOutDir: false,
      minify: false,
      target: "es2023",
      license: { fileName: `licenses/${file}.md` },
      ...(node && { ssr: true }),
      rolldownOptions: {
        input: join(source, entry),
        output: { format, entryFileNames: file, ...(later ? { chunkFileNames: later } : { codeSplitting: false }) },
      },
    },
  });
}

/**
 * @param {string} folder
 * @param {string} outDir
 * @param {readonly string[]} names
 */
function pages(folder, outDir, names = ["index.html"]) {
  return build({
    ...shared,
    root: join(source, folder),
    base: "./",
    build: {
      outDir,
      emptyOutDir: false,
      target: "chrome130",
      license: { fileName: "licenses.md" },
      assetsInlineLimit: 0,
      modulePreload: { polyfill: false }, // The scripts come side by side.
      rolldownOptions: { input: names.map(name => join(source, folder, name)) },
    },
  });
}

/**
 * Builds what plays the desktop system in a browser.
 * @param {string} outDir
 */
export async function buildDesktopPage(outDir) {
  const page = "main/desktop/browser/page";
  await Promise.all([
    pages(page, outDir),
    script(`${page}/bridge.ts`, "bridge.js", { node: false, format: "iife", outDir }),
  ]);
}

/** Builds everything that runs into `dist`. */
export async function buildApp() {
  rmSync(dist, { recursive: true, force: true });
  await Promise.all([
    pages("renderer", join(dist, "pages"), ["index.html", "ordinary.html"]),
    script("main/electron.ts", "electron.js"),
    script("main/browser.ts", "browser.js"),
    // Not a module, and in two parts, since assistants wait for its start.
    script("main/assistants/quotingProcess.ts", "quotingServer.cjs", { format: "cjs", later: "quotingTools.cjs" }),
    script("main/desktop/electron/page/preload.ts", "preload.cjs", { format: "cjs" }),
    buildDesktopPage(join(dist, "desktop")),
  ]);
  cpSync(join(root, "assets"), join(dist, "assets"), { recursive: true });
  // What a PDF is drawn with has licenses of its own beside it.
  for (const folder of ["wasm", "cmaps", "standard_fonts"]) {
    cpSync(join(root, "node_modules/pdfjs-dist", folder), join(dist, "licenses/pdfjs-dist", folder), {
      recursive: true,
      filter: file => !/\.\w+$/.test(file),
    });
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await buildApp();
