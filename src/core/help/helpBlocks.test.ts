import { expect, test } from "vitest";
import { helpBlocks } from "./helpBlocks";

test("lines of a kind in a row are one list, and any other line ends it", () => {
  expect(
    helpBlocks(["##  Before ", "1. One", "12.\tTwo", "-  Aside", "- More", "3. Again", "Tip: A", "Tip: B"]),
  ).toEqual([
    { kind: "heading", text: "Before" },
    { kind: "steps", items: ["One", "Two"] },
    { kind: "bullets", items: [" Aside", "More"] },
    { kind: "steps", items: ["Again"] },
    { kind: "tip", text: "A" },
    { kind: "tip", text: "B" },
  ]);
});

test.each(["1.5 inches", "Tip:none", "-3 left", "##", "Step 1. Go"])("“%s” is a paragraph", text =>
  expect(helpBlocks([text])).toEqual([{ kind: "paragraph", text }]),
);
