import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { script } from "../../../scripts/build.mjs";

interface BuiltDouble {
  /** The program that runs the app. */
  readonly program: string;
  /** The script that gives a page its part of Electron. */
  readonly renderer: string;
}

let built: Promise<BuiltDouble> | null = null;

/** Its source, built once for all test files of a worker. */
export function builtDouble(): Promise<BuiltDouble> {
  built ??= build();
  return built;
}

async function build(): Promise<BuiltDouble> {
  const outDir = mkdtempSync(join(tmpdir(), "tessan-double-"));
  await Promise.all([
    script("testing/electron/module/start.ts", "program.js", { outDir }),
    script("testing/electron/page/renderer.ts", "renderer.js", { node: false, format: "iife", outDir }),
  ]);
  const [program = "", renderer = ""] = ["program.js", "renderer.js"].map(file =>
    readFileSync(join(outDir, file), "utf8"),
  );
  rmSync(outDir, { recursive: true });
  return { program, renderer };
}
