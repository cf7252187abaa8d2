import { cpSync, rmSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build } from "vite";
import { FOR_TESTS, root } from "./folders.mjs";

const source = join(root, "src");
const dist = join(root, "dist");

const shared = /** @type {const} */ ({ configFile: false, logLevel: "warn", publicDir: false });

/**
 * Bundles `entry` and its imports into one file, except for Node's modules, Electron and the tests' browser. If `later`
 * names a second file, it gets the code that is imported dynamically.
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
 * @param {import("vite").Rolldown.OutputOptions} output
 */
function pages(folder, outDir, names = ["index.html"], output = {}) {
  return build({
    ...shared,
    root: join(source, folder),
    base: "./",
    build: {
      outDir,
      emptyOutDir: false,
      target: "chrome130",
      chunkSizeWarningLimit: Number.POSITIVE_INFINITY, // Loading from this computer is fast.
      license: { fileName: "licenses.md" },
      assetsInlineLimit: 0,
      modulePreload: { polyfill: false }, // Chromium preloads modules without a polyfill.
      rolldownOptions: { input: names.map(name => join(source, folder, name)), output },
    },
  });
}

/**
 * Puts code that several scripts need into one file. Loading a dozen files would take long while the app is busy
 * starting.
 */
const SHARED = {
  name: "shared",
  minShareCount: 2,
  test: /node_modules.(?:react|scheduler)|vite.preload-helper|src.(?:core|renderer.(?:bridge|controls|appearance|panel))/,
};

/** Builds the whole app into `dist`. */
export async function buildApp() {
  rmSync(dist, { recursive: true, force: true });
  const desktop = "main/desktop/browser/page"; // Imitates the desktop system in a browser.
  await Promise.all([
    pages("renderer", join(dist, "pages"), ["index.html", "ordinary.html"], { codeSplitting: { groups: [SHARED] } }),
    script("main/electron.ts", "electron.js"),
    script("main/browser.ts", "browser.js"),
    // CommonJS in two files starts faster, and AI assistants wait for the start.
    script("main/assistants/quotingProcess.ts", "quotingServer.cjs", { format: "cjs", later: "quotingTools.cjs" }),
    script("main/desktop/electron/page/preload.ts", "preload.cjs", { format: "cjs" }),
    pages(desktop, join(dist, "desktop")),
    script(`${desktop}/bridge.ts`, "bridge.js", { node: false, format: "iife", outDir: join(dist, "desktop") }),
  ]);
  cpSync(join(root, "assets"), join(dist, "assets"), { recursive: true });
  // Files for drawing PDFs have separate licenses.
  for (const folder of ["wasm", "cmaps", "standard_fonts"]) {
    cpSync(join(root, "node_modules/pdfjs-dist", folder), join(dist, "licenses/pdfjs-dist", folder), {
      recursive: true,
      filter: file => !/\.\w+$/.test(file),
    });
  }
}

/** Builds the pages and programs that only tests and pictures use, once for all test processes. */
export async function buildForTests() {
  rmSync(FOR_TESTS, { recursive: true, force: true });
  const names = ["panel.html", "ordinary.html", "gallery.html", "painted.html", "list/listPictures.html"];
  // All views share one script. Otherwise each page of each test would load thirty.
  const codeSplitting = { groups: [{ name: "views", test: /renderer.*\.tsx$/ }] };
  await Promise.all([
    pages("testing/pages", join(FOR_TESTS, "pages"), names, { codeSplitting }),
    script("testing/electron/module/start.ts", "program.js", { outDir: FOR_TESTS }),
    script("testing/electron/page/renderer.ts", "renderer.js", { node: false, format: "iife", outDir: FOR_TESTS }),
  ]);
  cpSync(join(root, "node_modules/axe-core/axe.min.js"), join(FOR_TESTS, "pages", "axe.min.js"));
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await Promise.all([buildApp(), buildForTests()]);
