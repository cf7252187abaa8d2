import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    projects: [
      { test: { name: "units", include: ["src/**/*.test.{ts,tsx}"], exclude: ["src/testing/**"] } },
      {
        test: {
          name: "in Chromium",
          include: ["src/testing/**/*.test.{ts,tsx}"],
          testTimeout: 20_000,
          hookTimeout: 40_000,
        },
      },
    ],
  },
});
