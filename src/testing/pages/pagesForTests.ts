import { afterAll, afterEach, beforeAll } from "vitest";
import { type Pages, startPages } from "./pages";

/** One browser for the tests of a file. What a test opens is closed after it. */
export function pagesForTests(): Pick<Pages, "open"> {
  let pages: Pages;
  beforeAll(async () => {
    pages = await startPages();
  });
  afterEach(() => pages.closeOpenPages());
  afterAll(() => pages.close());
  return { open: (...args) => pages.open(...args) };
}
