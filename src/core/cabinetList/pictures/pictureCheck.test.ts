import { expect, test } from "vitest";
import { LARGEST_PICTURE } from "./listPicture";
import { listPdfFrom, listPictureProblem } from "./pictureCheck";

test.each([
  { what: "a JPEG", data: "/9j/4AAQ", problem: null },
  { what: "a PNG", mediaType: "image/png", data: "iVBORw0KGgo=", problem: null },
  { what: "a WebP", mediaType: "image/webp", data: "UklGRg==", problem: /^Tessan reads PNG and JPEG/ },
  { what: "nothing", data: "", problem: /couldn't be opened/ },
  { what: "a whole data address", data: "data:image/jpeg;base64,/9j/", problem: /couldn't be opened/ },
  { what: "Base64 with line breaks", data: "/9j/\n4AAQ\n", problem: /couldn't be opened/ },
  { what: "the largest picture", data: "A".repeat(LARGEST_PICTURE), problem: null },
  { what: "a larger one", data: "A".repeat(LARGEST_PICTURE + 1), problem: /too large to send/ },
])("$what: $problem", ({ mediaType = "image/jpeg", data, problem }) => {
  expect(listPictureProblem({ mediaType, data })).toEqual(problem && expect.stringMatching(problem));
});

const image = { mediaType: "image/jpeg", data: "/9j/" };
const pages = (...numbers: readonly unknown[]) => numbers.map(page => ({ page, image }));
const PDF = { pages: pages(1, 3), pageCount: 4, blank: [2] };

test("a window's pages are taken without what doesn't belong to them", () => {
  const sent = {
    ...PDF,
    pages: PDF.pages.map(page => ({ ...page, image: { ...image, path: "x" }, more: 1 })),
    more: 1,
  };
  expect(listPdfFrom(sent)).toEqual(PDF);
  expect(listPdfFrom({ ...sent, arePictures: true })).toEqual({ ...PDF, arePictures: true });
});

test.each([
  ["no record", [PDF]],
  ["pages in no order", { ...PDF, pages: pages(1, 3, 3) }],
  ["11 pages", { ...PDF, pages: pages(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11), pageCount: 20 }],
  ["more pages than the PDF has", { ...PDF, pageCount: 2 }],
  ["a page beyond the last", { ...PDF, pages: pages(1, 5) }],
  ["a page between two", { ...PDF, pages: pages(1.5) }],
  ["a page without a picture", { ...PDF, pages: [{ page: 1, image: null }] }],
  ["a blank page that isn't a number", { ...PDF, blank: ["2"] }],
])("a window's %s are ignored", (_, sent) => expect(listPdfFrom(sent)).toBeNull());
