/*
 * Runs inside the test page: prepares files with the app's own sender and describes the outcome as
 * plain data that a test can fetch. On loading, it replaces the page's ways of creating canvases
 * and bitmaps with ones that note each result in `surfaces`, so that `held` can tell which weren't
 * freed. `read` collects what the sender delivers and `look` samples the colours. The tests reach
 * all this through the global `listPictures`.
 */
import type { ListPdf, ListPicture } from "../../../core/cabinetList/pictures/listPicture";
import { describe } from "../../../core/values/errors";
import { listFiles } from "../../../renderer/cabinetList/pictures/listFile";
import { ListPictureSender } from "../../../renderer/cabinetList/pictures/listPictureSender";

/** All canvases and decoded pictures that the page has created. Freed ones have a width of 0. */
const surfaces: { readonly width: number }[] = [];
/**
 * The originals, kept before they are replaced below. `look` uses them so that its own canvases
 * aren't counted as held.
 */
const plain = {
  createElement: document.createElement.bind(document),
  createImageBitmap: createImageBitmap.bind(globalThis),
  OffscreenCanvas,
};

function noted<Surface extends { readonly width: number }>(surface: Surface): Surface {
  surfaces.push(surface);
  return surface;
}

Object.assign(document, {
  createElement(name: string) {
    const element = plain.createElement(name);
    return element instanceof HTMLCanvasElement ? noted(element) : element;
  },
});
// The proxy notes canvases made with `new` and leaves everything else about the class as it was.
Object.assign(globalThis, {
  createImageBitmap: async (source: ImageBitmapSource) => noted(await plain.createImageBitmap(source)),
  OffscreenCanvas: new Proxy(OffscreenCanvas, { construct: (canvas, size) => noted(Reflect.construct(canvas, size)) }),
});

export type Place = readonly [x: number, y: number];

async function look({ mediaType, data }: ListPicture, places: readonly Place[]) {
  const image = Object.assign(new Image(), { src: `data:${mediaType};base64,${data}` });
  // Width and height are 0 until the picture is decoded.
  await image.decode();
  const context = new plain.OffscreenCanvas(image.width, image.height).getContext("2d", { willReadFrequently: true });
  context?.drawImage(image, 0, 0);
  // Opacity is cut off, so a transparent pixel reads as black and can't pass for white.
  const colours = places.map(([x, y]) => [...(context?.getImageData(x, y, 1, 1).data ?? [])].slice(0, 3));
  return { size: [image.width, image.height], colours };
}

/** Prepares a file as the list sheet does, and describes what would be sent. */
async function read(file: File | readonly File[], places: readonly Place[] = []) {
  const pictures: ListPicture[] = [];
  const lines: string[] = [];
  let pdf: object | null = null;
  const senders = {
    picture: (picture: ListPicture) => void pictures.push(picture),
    pdf({ pages, ...rest }: ListPdf) {
      pictures.push(...pages.map(({ image }) => image));
      pdf = { ...rest, pages: pages.map(({ page }) => page) };
    },
  };
  const reading = new ListPictureSender().readFiles([file].flat(), senders, line => lines.push(line));
  // Success gives null, and a failure its message, so the caller gets a result in both cases.
  const problem = await reading.then(() => null, describe);
  return { problem, lines, pdf, held: held(), pictures: await Promise.all(pictures.map(made => look(made, places))) };
}

function held(): number {
  return surfaces.filter(({ width }) => width > 0).length;
}

const listPictures = { listFiles, ListPictureSender, read, held };
export type ListPictures = typeof listPictures;
Object.assign(globalThis, { listPictures });
