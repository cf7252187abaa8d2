import { defineConfig } from "vitest/config";

/** A busy machine is slow, not wrong. */
const PATIENCE = { testTimeout: 60_000, hookTimeout: 60_000, expect: { poll: { timeout: 15_000 } } };

export default defineConfig({
  test: {
    // The files of a worker share its modules. A file that spoils another is found, since each run has an order of its own.
    isolate: false,
    sequence: { shuffle: { files: true } },
    projects: [
      {
        extends: true,
        test: {
          name: "units",
          include: ["src/**/*.test.{ts,tsx}"],
          exclude: ["src/testing/**"],
          setupFiles: ["src/testing/fileEnd.ts"],
          env: { TZ: "America/New_York" }, // The office's: on a machine that keeps UTC, a day taken in UTC would pass.
          ...PATIENCE,
        },
      },
      {
        extends: true,
        test: {
          name: "in Chromium",
          include: ["src/testing/**/*.test.{ts,tsx}"],
          sequence: { groupOrder: 1 },
          maxWorkers: Number(process.env.W ?? 8),
          ...PATIENCE,
        },
      },
    ],
  },
});
