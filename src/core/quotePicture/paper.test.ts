/*
 * Pins the pixel height, print resolution and PDF size of each paper. The image height of 2000
 * matters only for the long page: 2000 × 612 / 1240 rounds to 987.
 */
import { expect, test } from "vitest";
import { Paper } from "./paper";

test.each([
  ["letter", 1605, 5743, 612, 792],
  ["a4", 1754, 5905, 595.2756, 841.8898],
  ["legal", 2042, 5743, 612, 1008],
  ["long", null, 5743, 612, 987],
] as const)("the measures of the paper %s", (paper, pixels, resolution, width, height) => {
  expect(Paper.pageHeight(paper)).toBe(pixels);
  expect(Paper.pixelsPerMeter(paper)).toBe(resolution);
  expect(Paper.pdfSize(paper, 2000)).toEqual({ width: expect.closeTo(width, 4), height: expect.closeTo(height, 4) });
});
