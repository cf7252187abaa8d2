import { statSync } from "node:fs";
import { defineConfig } from "vitest/config";
import { BaseSequencer, type TestSpecification } from "vitest/node";

/** Of a file that needs Chromium, in bytes. */
const LONG = 5_000;

/** Another order in each run. The long files come first and the quick ones last, so that no worker is left alone with one. */
class AnyOrder extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const place = ({ moduleId }: TestSpecification) => {
      const needsChromium = moduleId.includes("/src/testing/");
      const isLong = needsChromium ? statSync(moduleId).size > LONG : moduleId.endsWith("Day.test.ts");
      return Math.random() + (isLong ? 0 : needsChromium ? 1 : 2);
    };
    const places = new Map(files.map(file => [file, place(file)]));
    return files.toSorted((left, right) => (places.get(left) ?? 0) - (places.get(right) ?? 0));
  }
}

export default defineConfig({
  test: {
    include: ["src/**/*.test.{ts,tsx}"],
    setupFiles: ["src/testing/computer/fileEnd.ts"],
    // The files of a worker share its modules. A file that spoils another is found, since each run has an order of its own.
    isolate: false,
    sequence: { sequencer: AnyOrder },
    // New processes hold each other up: more workers would take as long.
    maxWorkers: "75%",
    env: { TZ: "America/New_York" }, // The office's: on a machine that keeps UTC, a day taken in UTC would pass.
    // A busy machine is slow, not wrong.
    ...{ testTimeout: 300_000, hookTimeout: 300_000, expect: { poll: { timeout: 60_000 } } },
  },
});
