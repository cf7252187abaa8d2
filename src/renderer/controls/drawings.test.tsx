/*
 * Compares the drawings as rendered markup, so a symbol that repeats another or draws nothing
 * fails.
 */
import { renderToStaticMarkup } from "react-dom/server";
import { expect, test } from "vitest";
import { DRAWINGS } from "./drawings";

test("every symbol has a drawing of its own", () => {
  const drawings = Object.values(DRAWINGS).map(drawing => renderToStaticMarkup(drawing));
  expect(new Set(drawings).size).toBe(drawings.length);
  expect(drawings).not.toContain("");
});
