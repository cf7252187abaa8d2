import { afterEach, expect, test, vi } from "vitest";
import { sleep } from "../../core/http/http";
import { Task } from "./runtime";

afterEach(() => void vi.restoreAllMocks());

test("a task's work begins once its owner has kept the task", async () => {
  const running = new Set<Task>();
  const task: Task = new Task(async () => running.delete(task));
  running.add(task);
  await task.done;
  expect(running.size).toBe(0);
});

test.each([
  { what: "is cancelled before it begins", work: (signal: AbortSignal) => sleep(60_000, signal), logged: 0 },
  { what: "fails", work: () => Promise.reject(new Error("The world is broken.")), logged: 1 },
  {
    what: "fails at once",
    work: () => {
      throw new Error("The code is wrong.");
    },
    logged: 1,
  },
])("done completes when the work $what", async ({ work, logged }) => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const task = new Task(work);
  task.cancel();
  await task.done;
  expect(log).toHaveBeenCalledTimes(logged);
});
