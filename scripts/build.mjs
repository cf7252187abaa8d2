import { cpSync, rmSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build } from "vite";

const root = fileURLToPath(new URL("..", import.meta.url));
const source = join(root, "src");
const dist = join(root, "dist");

const shared = { configFile: false, logLevel: "warn", publicDir: false };

/** One file for one entry, with all that it needs but Electron and Node's own modules. */
function script(entry, file, { format = "es", node = true } = {}) {
  return build({
    ...shared,
    root,
    ...(node && { ssr: { noExternal: true, external: ["electron"], target: "node" } }),
    define: { "process.env.NODE_ENV": '"production"' },
    build: {
      outDir: dist,
      emptyOutDir: false,
      minify: false,
      target: "es2023",
      ...(node && { ssr: true }),
      rolldownOptions: {
        input: join(source, entry),
        output: { format, entryFileNames: file, codeSplitting: false },
      },
    },
  });
}

function pages() {
  return build({
    ...shared,
    root: join(source, "renderer"),
    base: "./",
    build: {
      outDir: join(dist, "pages"),
      emptyOutDir: true,
      target: "chrome130",
      assetsInlineLimit: 0,
      modulePreload: false,
    },
  });
}

/** Builds everything that runs into `dist`. */
export async function buildApp() {
  rmSync(dist, { recursive: true, force: true });
  await Promise.all([
    pages(),
    script("main/electron.ts", "electron.js"),
    script("main/browser.ts", "browser.js"),
    script("main/desktop/electron/preload.ts", "preload.cjs", { format: "cjs" }),
    script("main/desktop/browser/page/desktopPage.ts", "desktop/desktopPage.js", { node: false }),
    script("main/desktop/browser/page/bridge.ts", "desktop/bridge.js", { node: false, format: "iife" }),
  ]);
  cpSync(join(root, "assets"), join(dist, "assets"), { recursive: true });
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await buildApp();
