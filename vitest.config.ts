import { existsSync, statSync } from "node:fs";
import { dirname, join } from "node:path";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { BaseSequencer, type TestSpecification } from "vitest/node";

/** Of a file that takes long, in bytes. A day on which everything goes wrong is short, and takes long. So does a start of the app. */
const LONG = 5_000;

/**
 * Another order in each run. Those that need Chromium come first, of the built app and of pages mixed: an app takes two cores
 * where a page takes less than one. The quick files come last, so that no worker is left alone with a long one.
 */
class AnyOrder extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const place = ({ moduleId }: TestSpecification) => {
      const isDay = moduleId.endsWith("Day.test.ts");
      const isLong = isDay || moduleId.includes("/src/testing/app/") || statSync(moduleId).size > LONG;
      return Math.random() + (isDay || moduleId.includes("/src/testing/") ? 0 : 2) + (isLong ? 0 : 1);
    };
    const places = new Map(files.map(file => [file, place(file)]));
    return files.toSorted((left, right) => (places.get(left) ?? 0) - (places.get(right) ?? 0));
  }
}

/** What a module becomes is kept for the next run. Its text doesn't tell whether an import leads to `.ts` or `.tsx` by now. */
const moduleCache: Plugin = {
  name: "module-cache",
  configureVitest({ experimental_defineCacheKeyGenerator: defineKey }) {
    defineKey(({ id, sourceCode }) => {
      const imported = Array.from(sourceCode.matchAll(/"(\.\.?\/[^"]+)"/g), ([, path = ""]) => join(dirname(id), path));
      return imported.map(path => Number(existsSync(`${path}.tsx`))).join("");
    });
  },
};

export default defineConfig({
  plugins: [moduleCache],
  test: {
    include: ["src/**/*.test.{ts,tsx}"],
    setupFiles: ["src/testing/computer/fileEnd.ts"],
    // The files of a worker share its modules. A file that spoils another is found, since each run has an order of its own.
    isolate: false,
    sequence: { sequencer: AnyOrder },
    maxWorkers: "90%", // The apps and browsers of the tests need the rest.
    execArgv: ["--single-threaded"], // Helping threads would only take it from other workers.
    experimental: { fsModuleCache: true },
    retry: { count: 1, condition: /(Target|Page) crashed/ }, // A page of Chromium crashes now and then. Nothing else is retried.
    env: { TZ: "America/New_York" }, // The office's: on a machine that keeps UTC, a day taken in UTC would pass.
    // A busy machine is slow, not wrong.
    ...{ testTimeout: 300_000, hookTimeout: 300_000, expect: { poll: { timeout: 60_000, interval: 20 } } },
  },
});
