import { expect, test } from "vitest";
import { CancellationError } from "../../../core/values/errors";
import { ItemReadGate } from "./itemReadGate";

test("readers of one item go one after the other, and one that leaves takes no turn", async () => {
  const gate = new ItemReadGate();
  const [{ signal }, leaving] = [new AbortController(), new AbortController()];
  const endFirst = await gate.start("1", signal);
  const [left, second, third] = [gate.start("1", leaving.signal), gate.start("1", signal), gate.start("1", signal)];
  (await gate.start("2", signal))();
  leaving.abort();
  await expect(left).rejects.toBeInstanceOf(CancellationError);
  expect(gate.waiting("1")).toBe(2);

  endFirst();
  const endSecond = await second;
  endFirst();
  await new Promise(setImmediate);
  expect([gate.held("1"), gate.waiting("1")]).toEqual([true, 1]);
  endSecond();
  (await third)();
  expect(gate.held("1")).toBe(false);
});
