import { afterAll, afterEach } from "vitest";
import { type OpenPage, type Pages, startPages } from "./pages";

let started: Promise<Pages> | null = null;

const open: Pages["open"] = async (...args) => {
  started ??= startPages();
  return (await started).open(...args);
};

/** The app's pages, built once for all test files of a worker. What a test opens is closed after it. */
export function pagesForTests(): Pick<Pages, "open"> {
  afterEach(async () => (await started)?.closeOpenPages());
  return { open };
}

/** One page for all tests of a block. They run in any order, so each pushes all that it looks at. */
export function sharedPage(...[name, state, options]: Parameters<Pages["open"]>): () => Promise<OpenPage> {
  let shared: Promise<OpenPage> | null = null;
  afterAll(async () => (await shared)?.page.close());
  return () => {
    shared ??= open(name, state, { ...options, stays: true });
    return shared;
  };
}
