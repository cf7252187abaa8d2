import { type PdfDictionary, type PdfStream, unreadable, wholeNumber } from "./pdfValue";

/**
 * Decompresses zlib data, even if its end is missing. Null if the data is invalid or the result is longer than `limit`
 * bytes.
 */
export type Inflate = (data: Uint8Array, limit: number) => Uint8Array | null;

export type Decode = (stream: PdfStream) => Uint8Array;

/** Limit in bytes for all decompressed streams of a PDF together. A small file can expand a thousandfold. */
const MOST_DATA = 8 * 1024 * 1024;

/**
 * Creates a decoder for streams that contain PDF objects or cross-reference tables. Other streams, such as images, are
 * copied without decoding.
 */
export function streamDecoder(inflate: Inflate): Decode {
  let room = MOST_DATA;
  return ({ dictionary, data }) => {
    let decoded = data;
    for (const filter of [dictionary.get("/Filter") ?? []].flat()) {
      const inflated = filter === "/FlateDecode" ? inflate(decoded, room) : null;
      if (!inflated) throw unreadable();
      room -= inflated.length;
      decoded = inflated;
    }
    const parameters = [dictionary.get("/DecodeParms")].flat()[0];
    return parameters instanceof Map ? withoutPrediction(decoded, parameters) : decoded;
  };
}

function withoutPrediction(data: Uint8Array, parameters: PdfDictionary): Uint8Array {
  const parameter = (name: string, usual: number) => wholeNumber(parameters.get(name)) ?? usual;
  const predictor = parameter("/Predictor", 1);
  if (predictor === 1) return data;
  if (predictor < 10) throw unreadable();
  const pixel = parameter("/Colors", 1) * parameter("/BitsPerComponent", 8);
  return unfilteredRows(data, Math.ceil((parameter("/Columns", 1) * pixel) / 8), Math.max(1, Math.ceil(pixel / 8)));
}

/** Undoes PNG filtering. Each row begins with a byte that names its filter. */
function unfilteredRows(data: Uint8Array, width: number, pixel: number): Uint8Array {
  const rows = new Uint8Array(Math.floor(data.length / (width + 1)) * width);
  for (let at = 0; at < rows.length; at += 1) {
    const column = at % width;
    const filtered = at + Math.floor(at / width) + 1;
    const left = column < pixel ? 0 : (rows[at - pixel] ?? 0);
    const up = rows[at - width] ?? 0;
    const corner = column < pixel ? 0 : (rows[at - width - pixel] ?? 0);
    rows[at] = (data[filtered] ?? 0) + predicted(data[filtered - column - 1], left, up, corner);
  }
  return rows;
}

function predicted(filter: number | undefined, left: number, up: number, corner: number): number {
  switch (filter) {
    case 0:
      return 0;
    case 1:
      return left;
    case 2:
      return up;
    case 3:
      return (left + up) >> 1;
    case 4:
      return nearest(left + up - corner, left, up, corner);
    default:
      throw unreadable();
  }
}

/** Returns the value that is nearest to `to`. If two are equally near, the first is returned, as the PNG format requires. */
function nearest(to: number, ...values: readonly number[]): number {
  return values.reduce((best, value) => (Math.abs(to - value) < Math.abs(to - best) ? value : best));
}
