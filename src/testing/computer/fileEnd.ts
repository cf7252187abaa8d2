import { afterAll, vi } from "vitest";
import { endTimers, watchTimers } from "./timers";

/** Removes timers and mocks after each test file, because the files of a worker share globals and modules. */
watchTimers();

afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  endTimers();
});
