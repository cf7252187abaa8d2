import { defineConfig } from "vitest/config";

/** A busy machine is slow, not wrong. */
const PATIENCE = { testTimeout: 60_000, hookTimeout: 60_000, expect: { poll: { timeout: 15_000 } } };

export default defineConfig({
  test: {
    projects: [
      { test: { name: "units", include: ["src/**/*.test.{ts,tsx}"], exclude: ["src/testing/**"], ...PATIENCE } },
      {
        test: {
          name: "in Chromium",
          include: ["src/testing/**/*.test.{ts,tsx}"],
          // Each file starts a browser of many processes: after the units, and fewer side by side.
          sequence: { groupOrder: 1 },
          maxWorkers: "50%",
          ...PATIENCE,
        },
      },
    ],
  },
});
