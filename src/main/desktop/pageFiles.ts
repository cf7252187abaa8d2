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

/** Name of the HTML file for a window. The panel has its own, and all other windows share one. */
export function pageOf({ isPanel }: Pick<WindowOptions, "isPanel">): string {
  return isPanel ? "index.html" : "ordinary.html";
}

/**
 * Reads a file of the app's pages. Null if it is missing or not allowed. Synchronous, because an asynchronous read is
 * slow at the app's start.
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

/** Content security policy for a page whose files come from the address `app`. `more` adds or replaces directives. */
export function contentPolicy(app: string, more: Readonly<Record<string, string>> = {}): string {
  const directives = {
    "default-src": "'none'",
    "script-src": `${app} 'wasm-unsafe-eval'`, // For the decoders of pictures in PDFs.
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
