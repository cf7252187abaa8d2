import { expect, test } from "vitest";
import { CatchUp } from "./catchUp";

test("letters are for the window that is coming, though a state from before it was asked for arrives late", () => {
  const catchUp = new CatchUp({ draw: () => {}, ask: () => {} });
  catchUp.state({ sent: 2, answered: 0, isLeaving: true }, true);
  catchUp.state({ sent: 1, answered: 0 }, false);
  expect(catchUp.isLeaving).toBe(true);
  catchUp.state({ sent: 3, answered: 0 }, false);
  expect(catchUp.isLeaving).toBe(false);
});
