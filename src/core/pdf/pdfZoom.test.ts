import { expect, test } from "vitest";
import { fitPdfScale, pdfDrawScale, pdfZoomLabel, pinchedPdfZoom, steppedPdfZoom } from "./pdfZoom";

test.each([
  { what: "a Letter page", scale: fitPdfScale(908, [612]), label: "107%" },
  { what: "the widest of several pages", scale: fitPdfScale(908, [612, 1224, 595]), label: "54%" },
  { what: "no room yet", scale: fitPdfScale(0, [612]), label: "75%" },
  { what: "less room than the margins", scale: fitPdfScale(20, [612]), label: "19%" },
  { what: "a step in from a scale of 1", scale: steppedPdfZoom(1, 1), label: "94%" },
  { what: "a step in from nearly the largest", scale: steppedPdfZoom(5.9, 1), label: "450%" },
  { what: "a step out from nearly the smallest", scale: steppedPdfZoom(0.26, -1), label: "19%" },
  { what: "fingers twice as far apart", scale: pinchedPdfZoom(1, 80, 160), label: "150%" },
  { what: "fingers that began at one place", scale: pinchedPdfZoom(1, 0, 160), label: "75%" },
])("$what is shown at $label", ({ scale, label }) => expect(pdfZoomLabel(scale)).toBe(label));

test.each([
  { what: "a page on a sharper screen", drawn: pdfDrawScale(1, 1.5, 612, 792), scale: 1.5 },
  { what: "a page while the browser is zoomed out", drawn: pdfDrawScale(1, 0.5, 612, 792), scale: 1 },
  { what: "a page too large for its memory", drawn: pdfDrawScale(1, 1, 14_400, 14_400), scale: 4_000 / 14_400 },
  { what: "the same page where it still fits", drawn: pdfDrawScale(0.25, 1, 14_400, 14_400), scale: 0.25 },
])("$what is drawn at a scale of $scale", ({ drawn, scale }) => expect(drawn).toBeCloseTo(scale, 9));
