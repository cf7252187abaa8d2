/*
 * Wraps the bytes of a PNG picture and decodes them again for each question about size or scaling.
 * Creating a picture checks only that it gets a Buffer, so other content is noticed by `isEmpty`
 * or when decoding fails.
 */
import type { NativeImage, nativeImage as NativeImages, ResizeOptions } from "electron";
import { decode, encode, hasPngSignature } from "fast-png";
import type { Named } from "../fit";
import { checkOptions, Known } from "./known";

/** Fake of Electron's `NativeImage`, for PNG pictures only. */
export class PictureDouble
  extends Known
  implements Pick<NativeImage, "getSize" | "isEmpty" | "toJPEG" | "toPNG">, Named<NativeImage, "resize">
{
  constructor(private readonly png: Buffer) {
    super();
  }

  isEmpty(): boolean {
    // Looks only at the signature at the start, so a PNG that is cut off later doesn't count as
    // empty.
    return !hasPngSignature(this.png);
  }

  getSize(): Electron.Size {
    const { width, height } = decode(this.png);
    return { width, height };
  }

  toPNG(): Buffer {
    return this.png;
  }

  toJPEG(): Buffer {
    throw new Error("The double of Electron can't write JPEG pictures.");
  }

  resize(options: ResizeOptions): PictureDouble {
    checkOptions(options, ["width"]);
    const { width, height, data, channels, depth } = decode(this.png);
    const { width: narrower = width } = options;
    // Keeps the proportions: 400 by 300 at width 100 becomes 75 high.
    const lower = Math.round((height * narrower) / width);
    // The copy provides an array of the same sample type, and the loop overwrites all its values.
    const scaled = data.slice(0, narrower * lower * channels);
    for (let place = 0; place < scaled.length; place += 1) {
      const [pixel, channel] = [Math.floor(place / channels), place % channels];
      // Takes the nearest source pixel without blending. From 4 by 4 to 2 by 2, pixel 3 lies at
      // column 1, row 1 and reads column 2, row 2.
      const x = Math.floor(((pixel % narrower) * width) / narrower);
      const y = Math.floor((Math.floor(pixel / narrower) * height) / lower);
      scaled[place] = data[(y * width + x) * channels + channel] ?? 0;
    }
    return new PictureDouble(Buffer.from(encode({ width: narrower, height: lower, data: scaled, channels, depth })));
  }
}

class NativeImageDouble extends Known {
  createFromBuffer(...[buffer]: Parameters<typeof NativeImages.createFromBuffer>): PictureDouble {
    if (!Buffer.isBuffer(buffer)) throw new TypeError("buffer must be a node Buffer");
    return new PictureDouble(buffer);
  }
}

export const nativeImage = new NativeImageDouble();
