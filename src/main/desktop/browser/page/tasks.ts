/*
 * Carries out the tasks that the server leaves to the browser page. `doTask` picks the function
 * from `work` by name, and the socket's message handler sends its result or error back. Pictures
 * arrive as PNG bytes and are decoded into bitmaps, which `encoded` redraws on a canvas for `jpeg`
 * and `scaled`.
 */
import { doWhenAllowed } from "./bar";
import { ask, askPath, openFile } from "./boxes";
import { make } from "./make";
import { openMenu } from "./menu";
import type { PageTasks } from "./protocol";
import { moveWindow } from "./windows";

/**
 * Mapped over `PageTasks`, so a task without a function in `work` doesn't compile.
 */
type Work = {
  readonly [Name in keyof PageTasks]: (
    ...args: Parameters<PageTasks[Name]>
  ) => ReturnType<PageTasks[Name]> | Promise<ReturnType<PageTasks[Name]>>;
};

const work: Work = {
  menu: openMenu,
  ask,
  askPath,
  openFile,
  moveWindow,
  // A refused read counts as null, not as a failed task.
  readText: () => navigator.clipboard.readText().catch(() => null),
  writeText: text => doWhenAllowed("Finish copying", () => navigator.clipboard.writeText(text)),
  writePicture: png =>
    doWhenAllowed("Finish copying", () => navigator.clipboard.write([new ClipboardItem({ "image/png": blob(png) })])),
  // An address without a host, such as a `mailto:` one, is shown whole. One that `URL` can't parse
  // throws here, and the task fails.
  openAddress: address =>
    doWhenAllowed(`Open ${new URL(address).host || address}`, async () => {
      const opened = open(address); // With "noopener", `open` returns null even if it succeeds.
      if (!opened) throw new Error("The browser refused.");
      // Does by hand what "noopener" would do, so that the new page has no reference to this one.
      opened.opener = null;
    }),
  print,
  pictureSize: async png => {
    const picture = await createImageBitmap(blob(png)).catch(() => null);
    return picture && { width: picture.width, height: picture.height };
  },
  jpeg: async (png, quality) => {
    const picture = await createImageBitmap(blob(png));
    // The task's quality is a percentage, but the canvas expects 0 to 1, so 80 becomes 0.8.
    return encoded(picture, picture.width, picture.height, { type: "image/jpeg", quality: quality / 100 });
  },
  scaled: async (png, width) => {
    const picture = await createImageBitmap(blob(png));
    // Keeps the proportions: 400 × 300 pixels at a width of 100 get a height of 300 * 100 / 400 =
    // 75.
    return encoded(picture, width, Math.round((picture.height * width) / picture.width), { type: "image/png" });
  },
};

export function doTask(name: keyof PageTasks, args: readonly unknown[]): unknown {
  return (work[name] as (...args: readonly unknown[]) => unknown)(...args);
}

const blob = (png: Uint8Array): Blob => new Blob([new Uint8Array(png)], { type: "image/png" });

async function encoded(
  picture: ImageBitmap,
  width: number,
  height: number,
  options: ImageEncodeOptions,
): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d");
  if (context) {
    context.imageSmoothingQuality = "high";
    context.drawImage(picture, 0, 0, width, height);
  }
  return new Uint8Array(await (await canvas.convertToBlob(options)).arrayBuffer());
}

/** Opens the browser's print dialog, and resolves when the user has closed it. */
function print(title: string, address: string): Promise<void> {
  return new Promise((done, failed) => {
    const frame = make("iframe", { className: "print", src: address });
    // Scripts of the printed page don't run. The two permissions let this page call the frame's
    // `print` and let the dialog open.
    frame.setAttribute("sandbox", "allow-same-origin allow-modals");
    frame.onload = () => {
      // Within the "load" event, the browser would postpone printing.
      setTimeout(() => {
        const before = document.title;
        document.title = title; // The browser names the print job after the main page.
        try {
          frame.contentWindow?.print();
          done();
        } catch (error) {
          failed(error);
        }
        // Comes after the `catch`, so the title is restored and the frame removed even if printing
        // fails.
        document.title = before;
        frame.remove();
      });
    };
    document.body.append(frame);
  });
}
