import { afterAll, afterEach } from "vitest";
import { type OpenPage, type Pages, startPages } from "./pages";

let started: Promise<Pages> | null = null;

const open: Pages["open"] = async (...args) => {
  started ??= startPages();
  return (await started).open(...args);
};

/** Opens the app's pages for tests, and closes them after each test. */
export function pagesForTests(): Pick<Pages, "open"> {
  afterEach(async () => (await started)?.closeOpenPages());
  return { open };
}

/** Shares one page between several tests. The tests run in random order, so each has to push all that it checks. */
export function sharedPage(...[name, state, options]: Parameters<Pages["open"]>): () => Promise<OpenPage> {
  let shared: Promise<OpenPage> | null = null;
  const onCrash = () => {
    shared = null;
  };
  afterAll(async () => (await shared)?.page.close());
  return () => {
    shared ??= open(name, state, { ...options, stays: true, onCrash });
    return shared;
  };
}
