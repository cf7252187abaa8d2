import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    projects: [
      { test: { name: "units", include: ["src/**/*.test.{ts,tsx}"], exclude: ["src/testing/**"] } },
      {
        test: {
          name: "in Chromium",
          include: ["src/testing/**/*.test.{ts,tsx}"],
          // A busy machine is slow, not wrong.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
});
