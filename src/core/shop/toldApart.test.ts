import { expect, test } from "vitest";
import { toldApart } from "./toldApart";

test("only what sounds alike is told apart", () => {
  expect(toldApart(["Card, $50.00", "Cash, $50.00", "Card, $50.00"])).toEqual([
    "Card, $50.00, 1 of 2",
    "Cash, $50.00",
    "Card, $50.00, 2 of 2",
  ]);
});
