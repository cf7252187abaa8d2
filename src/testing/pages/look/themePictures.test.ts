/*
 * Feeds picture files through the editor's file choosers and checks what comes out as intents. The
 * photo is painted in the page itself, and resulting pictures are decoded there again to compare
 * their size and two corner pixels. Other tests cover files that must be refused, and a slow
 * reading that a later choice overtakes.
 */
import { deflateSync } from "node:zlib";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { makeChunk } from "../../../core/quotePicture/pngChunks";
import { customizing } from "../../states/themeEditorStates";
import { PICTURES } from "../list/listFiles";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";

const pages = onePageForTests();

/**
 * Works above the declaration of `isNear` because function declarations are hoisted.
 */
const RED = isNear([255, 0, 0]);
const BLUE = isNear([0, 0, 255]);
const WHITE = isNear([255, 255, 255]);

function isNear(numbers: readonly number[]) {
  // Matchers are used instead of numbers because JPEG changes colors slightly. Each part may be
  // off by less than 8, so 250 passes for 255 and 240 doesn't.
  return numbers.map(part => expect.toSatisfy((is: number) => Math.abs(is - part) < 8));
}

async function openEditor(): Promise<OpenPage> {
  // The page's content security policy stays in force, so pictures have to be read and shown
  // within its rules.
  const editor = await pages.open("panel", customizing({ wallpaper: "picture" }), {
    kind: "appearance",
    bypassCSP: false,
  });
  return editor;
}

async function choose(page: Page, button: string, mimeType: string, content: Uint8Array): Promise<void> {
  // Listening starts before the click, or the event could pass unnoticed. The promise is awaited
  // only after the click, since nothing would open the chooser otherwise.
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: button }).click();
  await (await chooser).setFiles({ name: "Photo", mimeType, buffer: Buffer.from(content) });
}

const nextIntents = async ({ intents }: OpenPage, count = 1) => {
  // The count is the total since the editor was opened, so a second choice waits for 2.
  await expect.poll(async () => (await intents()).length).toBe(count);
  return intents();
};

/** Photo with a red left half and a blue right half. Its orientation note turns the red half up. */
async function turnedPhoto(page: Page): Promise<Uint8Array> {
  const photo = await page.evaluate(async () => {
    const surface = new OffscreenCanvas(3000, 1500);
    const pen = surface.getContext("2d") as OffscreenCanvasRenderingContext2D;
    for (const [place, color] of ["red", "blue"].entries()) {
      pen.fillStyle = color;
      pen.fillRect(1500 * place, 0, 1500, 1500);
    }
    // The bytes are spread into a plain array to be handed from the page to the test.
    return [...new Uint8Array(await (await surface.convertToBlob({ type: "image/jpeg" })).arrayBuffer())];
  });
  const note = Buffer.from(
    "ffe10022457869660000 49492a0008000000 0100 120103000100000006000000 00000000".replace(/ /g, ""),
    "hex",
  );
  // A JPEG begins with a marker of two bytes, and the note has to come directly after it.
  return Uint8Array.from([...photo.slice(0, 2), ...note, ...photo.slice(2)]);
}

function look(page: Page, address: unknown) {
  return page.evaluate(async src => {
    const image = Object.assign(new Image(), { src });
    await image.decode();
    const { width, height } = image;
    const pen = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true });
    pen?.drawImage(image, 0, 0);
    // One pixel in from the edges, at the top left and the bottom right.
    const corners = [
      [1, 1],
      [width - 2, height - 2],
    ] as const;
    return {
      size: [width, height],
      corners: corners.map(([x, y]) => [...(pen?.getImageData(x, y, 1, 1).data ?? [])].slice(0, 3)),
    };
  }, address);
}

test("a photo that was taken sideways is made small upright, with its own proportions", async () => {
  const editor = await openEditor();
  const { page } = editor;
  const photo = await turnedPhoto(page);
  await choose(page, "Choose picture…", "image/jpeg", photo);
  const [[name, session, picture] = []] = await nextIntents(editor);
  expect([name, session]).toEqual(["pictureFor", 1]);
  // Upright, the 3000 by 1500 photo is 1500 by 3000. At 800 by 1600 it keeps its ratio of 1 to 2,
  // with red at the top and blue at the bottom.
  expect(await look(page, picture)).toEqual({ size: isNear([800, 1600]), corners: [RED, BLUE] });
  await choose(page, "From a picture…", "image/jpeg", photo);
  const [, [wish, pixels, ...rest] = []] = await nextIntents(editor, 2);
  const sample = pixels as readonly number[];
  expect([wish, ...rest]).toEqual(["generateFromPicture", 0.35, 1]);
  // The sample has four numbers per pixel. For 32 by 64 pixels that is 8192 numbers, and 8192 / 4
  // / 64 is 32. The last slice takes the final pixel without its opacity.
  expect([[sample.length / 4 / 64], sample.slice(0, 3), sample.slice(-4, -1)]).toEqual([isNear([32]), RED, BLUE]);
});

test("what is clear in a picture becomes white", async () => {
  const editor = await openEditor();
  await choose(editor.page, "Choose picture…", "image/png", Buffer.from(PICTURES["image/png"], "base64"));
  const [[, , picture] = []] = await nextIntents(editor);
  // Clear pixels read from a canvas are zeros, which would look black here, so white shows that
  // the picture was given a background.
  expect(await look(editor.page, picture)).toEqual({ size: [16, 8], corners: [RED, WHITE] });
});

/** PNG picture with a small file, but too many pixels to decode. */
function hugePicture(width: number, height: number): Uint8Array {
  const head = new DataView(new ArrayBuffer(13));
  head.setUint32(0, width);
  head.setUint32(4, height);
  head.setUint8(8, 1); // 1 bit per pixel
  // Each row takes one filter byte plus its packed pixels: a width of 10,001 needs 1 + 1251 bytes.
  // Ten thousand such rows are about 12.5 million zeros, which compress to very little.
  const rows = deflateSync(new Uint8Array(height * (1 + Math.ceil(width / 8))));
  const chunks = [
    makeChunk("IHDR", new Uint8Array(head.buffer)),
    makeChunk("IDAT", rows),
    makeChunk("IEND", new Uint8Array()),
  ];
  return Buffer.concat([Buffer.from("89504e470d0a1a0a", "hex"), ...chunks]);
}

test.each([
  { what: "A GIF", type: "image/gif", content: Buffer.from(PICTURES["image/gif"], "base64") },
  { what: "A damaged picture", type: "image/png", content: Buffer.from("No picture") },
  { what: "One that would fill the memory", type: "image/png", content: hugePicture(10_001, 10_000) },
])("$what is refused", async ({ type, content }) => {
  const editor = await openEditor();
  // Both ways of choosing must refuse the file, hence two equal intents.
  for (const button of ["Choose picture…", "From a picture…"]) await choose(editor.page, button, type, content);
  expect(await nextIntents(editor, 2)).toEqual(Array(2).fill(["pictureProblem", "unreadable"]));
});

test("only the last choice counts, however long an earlier one takes", async () => {
  const editor = await openEditor();
  const { page, push } = editor;
  await page.evaluate(() => {
    const decode = createImageBitmap;
    const release = new Promise(done => addEventListener("release", done));
    globalThis.createImageBitmap = async (...picture: readonly unknown[]) => {
      // Only the first call is held back. The original is put back at once, so later calls decode
      // without delay.
      globalThis.createImageBitmap = decode;
      await release;
      return Reflect.apply(decode, globalThis, picture);
    };
  });
  const content = Buffer.from(PICTURES["image/png"], "base64");
  await choose(page, "Choose picture…", "image/png", content);
  // Makes sure that the first reading is under way before the picture is removed.
  await page.getByRole("progressbar", { name: "Reading the picture" }).waitFor();
  await push(customizing({ wallpaper: "picture", picture: `data:image/png;base64,${PICTURES["image/png"]}` }));
  await page.getByRole("button", { name: "Remove picture" }).click();
  // Lets the overtaken reading finish after the removal. Its result must be dropped, so the
  // removal stays the only intent.
  await page.evaluate(() => dispatchEvent(new Event("release")));
  await page.getByRole("progressbar", { name: "Reading the picture" }).waitFor({ state: "detached" });
  expect(await editor.intents()).toEqual([["edit", "picture", ""]]);
});
