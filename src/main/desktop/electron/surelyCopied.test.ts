import { expect, test } from "vitest";
import { isSameText, surelyCopied } from "./surelyCopied";

test.each([
  { what: "is free", heldFor: 0, isCopied: true },
  { what: "another program has for a moment", heldFor: 3, isCopied: true },
  { what: "another program keeps", heldFor: 99, isCopied: false },
])("a text is copied to a clipboard that $what: $isCopied", async ({ heldFor, isCopied }) => {
  let [clipboard, writes] = ["the customer before", 0];
  const write = async () => {
    if (++writes > heldFor) clipboard = "B30_WS\r\n$189.00";
  };
  const copying = surelyCopied(write, async () => isSameText(clipboard, "B30_WS\n$189.00"), 0);
  const outcome = await copying.then(
    () => true,
    () => false,
  );
  expect([outcome, clipboard !== "the customer before"]).toEqual([isCopied, isCopied]);
});

test("of two texts the later one stays, also when another program had the clipboard at the first", async () => {
  let [clipboard, writes] = ["", 0];
  const copy = (text: string) => {
    const write = async () => {
      if (++writes > 1) clipboard = text;
    };
    return surelyCopied(write, async () => clipboard === text, 0);
  };
  await Promise.all([copy("B30_WS"), copy("W30_WS")]);
  expect(clipboard).toBe("W30_WS");
});
