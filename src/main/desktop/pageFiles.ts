import { readFileSync } from "node:fs";
import { extname, resolve, sep } from "node:path";
import type { WindowOptions } from "./desktop";

const TYPES: Readonly<Record<string, string>> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".mjs": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".woff2": "font/woff2",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
};

export interface PageFile {
  readonly type: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

/** The panel has a page of its own, and the other windows share one that brings only what the kind needs. */
export function pageOf({ isPanel }: Pick<WindowOptions, "isPanel">): string {
  return isPanel ? "index.html" : "ordinary.html";
}

/**
 * A file of a folder of built pages. Null when there is none by this path, or it lies elsewhere. It is read at once: in
 * the background each step of it would wait for what the app loads at its start, and the page with it.
 */
export function readPageFile(folder: string, path: string): PageFile | null {
  const file = resolve(folder, `./${path}`);
  const type = TYPES[extname(file)];
  if (!type || !file.startsWith(resolve(folder) + sep)) return null;
  try {
    return { type, bytes: new Uint8Array(readFileSync(file)) };
  } catch {
    return null;
  }
}

/**
 * Lets a page use the app's own scripts, style sheets and fonts, and pictures from the app or in data addresses.
 * `app` is where its files come from. `more` adds directives or takes the place of those here.
 */
export function contentPolicy(app: string, more: Readonly<Record<string, string>> = {}): string {
  const directives = {
    "default-src": "'none'",
    "script-src": `${app} 'wasm-unsafe-eval'`, // for the decoders of a PDF's pictures
    "style-src": app,
    "font-src": app,
    "img-src": `${app} data:`,
    "base-uri": "'none'",
    "form-action": "'none'",
    "frame-ancestors": "'none'",
    ...more,
  };
  return Object.entries(directives)
    .map(directive => directive.join(" "))
    .join("; ");
}
