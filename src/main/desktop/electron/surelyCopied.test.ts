import { expect, test } from "vitest";
import { isSameText, pictureSurelyCopied, surelyCopied } from "./surelyCopied";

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

test.each([
  { before: "a text", heldFor: 0, after: "Ann's picture" },
  { before: "Maria's picture", heldFor: 0, after: "Ann's picture" },
  { before: "Maria's picture", heldFor: 2, after: "Ann's picture" },
  { before: "Maria's picture", heldFor: 99, after: "Maria's picture" },
])("over $before that is held for $heldFor writes, a picture counts as copied only when it is: $after", async row => {
  let [clipboard, writes] = [row.before, 0];
  const put = async (content: string) => {
    if (++writes > row.heldFor) clipboard = content;
  };
  const texts = { hasText: async () => !clipboard.endsWith("picture"), writeText: put };
  const copying = pictureSurelyCopied(texts, () => put("Ann's picture"), 0);
  const outcome = await copying.then(
    () => true,
    () => false,
  );
  expect([outcome, clipboard]).toEqual([row.after === "Ann's picture", row.after]);
});
