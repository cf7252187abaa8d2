import { afterEach } from "vitest";
import { type Pages, startPages } from "./pages";

let started: Promise<Pages> | null = null;

/** The app's pages, built once for all test files of a worker. What a test opens is closed after it. */
export function pagesForTests(): Pick<Pages, "open"> {
  afterEach(async () => (await started)?.closeOpenPages());
  return {
    async open(...args) {
      started ??= startPages();
      return (await started).open(...args);
    },
  };
}
