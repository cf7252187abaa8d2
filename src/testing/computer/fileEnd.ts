import { afterAll, vi } from "vitest";
import { endTimers, watchTimers } from "./timers";

/** The files of a worker share its globals and modules. What one has left running or replaced ends with it. */
watchTimers();

afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  endTimers();
});
